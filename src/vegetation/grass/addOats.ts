/*
 * Builds a clump of oats from bent stalks with spikelets along their upper part, plus a few blades
 * at the foot when near. The simple look has one stalk and fewer but larger spikelets. Both looks
 * take the same random numbers for the stalks, so the order and number of draws must not depend on
 * the look.
 */
import { GrassBladeKind, type GrassMeshBuilder } from './GrassMeshBuilder.ts';
import type { BladeShape } from './grassSlots.ts';

type Slot = Parameters<GrassMeshBuilder['blade']>[0];

const STALKS = 3;
/** Random turns that the spikelets of a stalk share. */
const TURNS = 8;
/**
 * Shared by the stalks and `addSpikelet`; with different values the spikelets would float off
 * their stalk.
 */
const CURVE = 0.2;

/** What a clump of oats shows from near and from farther away. */
const NEAR = {
  stalks: STALKS,
  spikelets: 14,
  profile: [0, 0.3, 0.6, 0.85, 1],
  width: 0.0075,
  length: 0.05,
  halfWidth: 0.0075,
};
const SIMPLE = { stalks: 1, spikelets: 3, profile: [0, 0.6, 1], width: 0.014, length: 0.13, halfWidth: 0.02 };

const FOOT_BLADES = 4;
const FOOT_PROFILE = [0, 0.45, 0.8, 1];

/** Oats with hanging spikelets. Every level draws the same numbers, so that stalks keep their places. */
export function addOats(mesh: GrassMeshBuilder, x: number, z: number, random: () => number, isNear: boolean) {
  const look = isNear ? NEAR : SIMPLE;
  const slot: Slot = [x, z, random(), 1];
  for (let e = 0; e < STALKS; e++) {
    const azimuth = random() * 2 * Math.PI;
    const stalk: BladeShape = {
      dx: Math.cos(azimuth),
      dz: Math.sin(azimuth),
      lean: 0.06 + 0.14 * random(),
      h: 0.8 + 0.3 * random(),
      curve: CURVE,
      rnd: random(),
      base: e > 0 ? [(random() - 0.5) * 0.22, (random() - 0.5) * 0.22] : [0, 0],
      tier: e > 0 ? 2 : 0,
    };
    // Always eight draws, however many spikelets follow; the ninth spikelet reuses the first turn.
    const turns = Array.from({ length: TURNS }, random);
    // Skips a stalk only after its numbers are drawn.
    if (e >= look.stalks) continue;
    mesh.blade(slot, GrassBladeKind.OAT_STALK, look.profile, look.width, stalk);
    for (let k = 0; k < look.spikelets; k++) {
      // Spreads spikelets from 0.7 of the height to the top: three of them sit at 0.7, 0.85 and 1.
      // A look needs at least two, or this divides by zero.
      const fraction = 0.7 + (0.3 * k) / (look.spikelets - 1);
      const side = k % 2 ? 1 : -1;
      addSpikelet(mesh, slot, stalk, fraction, azimuth + side * (0.45 + 0.6 * turns[k % TURNS]), look);
    }
  }
  if (!isNear) return;
  // These extra draws come after the stalks, so they cannot shift them.
  for (let k = 0; k < FOOT_BLADES; k++) {
    // Quarter turns plus less than one radian keep the four blades from coinciding.
    const azimuth = (k * Math.PI) / 2 + random();
    mesh.blade(slot, GrassBladeKind.GRASS, FOOT_PROFILE, 0.01, {
      dx: Math.cos(azimuth),
      dz: Math.sin(azimuth),
      lean: 0.55 + 0.4 * random(),
      h: 0.45,
      curve: 0.35,
      rnd: random(),
      base: [0, 0],
      tier: 2,
    });
  }
}

/** A drooping diamond that hangs beside the stalk. */
function addSpikelet(
  mesh: GrassMeshBuilder,
  slot: Slot,
  { dx, dz, lean, h, rnd, base, tier }: BladeShape,
  fraction: number,
  azimuth: number,
  { length, halfWidth }: typeof NEAR,
) {
  const ca = Math.cos(azimuth);
  const sa = Math.sin(azimuth);
  // The same curve as in `GrassMeshBuilder.blade`, evaluated at `fraction`; a change there has to
  // be made here as well.
  const away = (Math.sin(lean) * fraction + CURVE * fraction ** 2) * h;
  const y = (Math.cos(lean) * fraction - 0.35 * CURVE * fraction ** 2) * h;
  const x = base[0] + dx * away + 0.005 * ca;
  const z = base[1] + dz * away + 0.005 * sa;
  // `along` leads away from the stalk, `across` to the side and `drop` downwards; `way` tells the
  // shader how far the vertex is from top to tip.
  const at = (along: number, across: number, drop: number, way: number) =>
    mesh.v(
      [x + ca * along - sa * across, y - drop, z + sa * along + ca * across],
      [0, 1, 0],
      [0, 0, 0, way],
      slot,
      [fraction, GrassBladeKind.OAT_HEAD, rnd, tier],
    );
  const top = at(0, 0, -0.01, 0);
  const left = at(0.45 * length, -halfWidth, 0.4 * length, 0.45);
  const right = at(0.45 * length, halfWidth, 0.4 * length, 0.45);
  // With a length of 0.05 the tip lies 0.04 m out and 0.0475 m down, which makes the diamond
  // droop.
  const tip = at(0.8 * length, 0, 0.95 * length, 1);
  // Both triangles share the edge from top to tip and wind the same way.
  mesh.tri(top, right, tip);
  mesh.tri(top, tip, left);
}
