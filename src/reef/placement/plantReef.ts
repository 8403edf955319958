/*
 * Plants the reef zone in two ways. The framework goes over a jittered grid and lays slabs where
 * cover is strong. Each layer then throws random candidates, drops those on bare ground or refused
 * by its mode, and draws one kind from weights that blend the layer's table with the local
 * habitat. The framework should come first, because most modes favour places that are already
 * built up.
 */
import { smoothstep } from '../../math/numbers.ts';
import { emptyHabitat, type HabitatMap, type HabitatWeights } from './HabitatMap.ts';
import { type Commonness, commonnessOf, suits } from './kindRules.ts';
import type { ReefKindName } from './kinds/reefKinds.ts';
import type { ReefSite } from './ReefSite.ts';
import type { ReefLayer } from './reefLayers.ts';
import { REEF_ZONE } from './reefZones.ts';

const { x0, x1, z0, z1 } = REEF_ZONE;
const FRAMEWORK_STEP = 1.9;
/** Less cover than this counts as none. */
const BARE = 0.02;
const here = emptyHabitat();

/** The slabs of dead coral that everything else grows on. */
export function plantFramework(site: ReefSite) {
  const { rng, habitats, placer } = site;
  for (let row = z0; row < z1; row += FRAMEWORK_STEP) {
    for (let column = x0; column < x1; column += FRAMEWORK_STEP) {
      const x = column + (rng() - 0.5) * FRAMEWORK_STEP;
      const z = row + (rng() - 0.5) * FRAMEWORK_STEP;
      const { f } = habitats.habitat(x, z, here);
      // Slabs thin out towards the edge: none below a cover of 0.3, half the candidates at 0.5,
      // all from 0.7.
      if (f < 0.3 || rng() > smoothstep(0.3, 0.7, f)) continue;
      if (placer.place('slab', x, z, rng, { layer: 0, allow: 0.72, onGround: true })) site.count('framework');
    }
  }
}

/** Tries a layer's kinds all over the reef, each where its habitat is. */
export function plantLayer(site: ReefSite, { mode, occ, spacing, allow, types }: ReefLayer) {
  const { rng, habitats, placer } = site;
  const width = x1 - x0;
  const depth = z1 - z0;
  const kinds = Object.keys(types) as ReefKindName[];
  const tables = Object.values(types);
  // `kinds`, `tables`, `rules` and `weights` share one index, so they must keep the same order and
  // length.
  const rules = kinds.map(commonnessOf);
  const options = { layer: occ, allow };
  const slabOptions = { layer: occ, allow: 0.6 };
  const weights = new Float64Array(kinds.length);
  for (let k = candidatesOf(spacing); k > 0; k--) {
    const x = x0 + rng() * width;
    const z = z0 + rng() * depth;
    if (habitats.skipAt(x, z) <= BARE) continue;
    const habitat = habitats.habitatCached(x, z, here);
    if (habitat.f <= BARE) continue;
    // Structure makes the base itself, so it does not ask what is already there.
    const onTop = mode !== 'structure' && site.isBuiltUp(x, z);
    if (rng() > acceptance(mode, habitat.f, habitat.weights, onTop)) continue;

    let total = 0;
    for (let i = 0; i < kinds.length; i++) {
      const suited = blend(tables[i], habitat.weights);
      const rule = rules[i];
      // A kind with no share in this habitat stays at 0 and skips the field lookup.
      weights[i] = suited && rule ? suited * commonAt(habitats, rule, habitat.depth, x, z) : suited;
      total += weights[i];
    }
    if (total <= 0) continue;
    const kind = kinds[draw(weights, rng() * total)];
    // Checked after the draw, so an unsuited kind leaves the place empty instead of passing its
    // share to the others.
    if (!suits(kind, habitat.depth)) continue;
    if (placer.place(kind, x, z, rng, kind === 'slab' ? slabOptions : options)) site.count(kind);
  }
}

/** How many places a layer tries. One more would change all that is drawn after it. */
export function candidatesOf(spacing: number): number {
  return Math.floor((((x1 - x0) * (z1 - z0)) / (spacing * spacing)) * 1.6);
}

/** Chance that a candidate is tried at all. */
function acceptance(mode: ReefLayer['mode'], f: number, weights: HabitatWeights, onTop: boolean): number {
  const [top, body, lee, outside, deep] = weights;
  switch (mode) {
    case 'structure':
      return f ** 0.8;
    case 'colony':
      return f ** 0.6 * (onTop ? 1 : 0.7);
    case 'cover':
      // Cover grows on what is already built up, not on open floor.
      return onTop ? f ** 0.5 : 0;
    case 'forest':
      return f ** 0.7 * Math.min(1, top + body + 0.8 * deep + 0.6 * outside + 0.25 * lee);
    case 'small':
      return f ** 0.5 * 0.9 * (onTop ? 1 : 0.7);
  }
}

function commonAt(habitats: HabitatMap, rule: Commonness, depth: number, x: number, z: number): number {
  const { field, from, to, gain, least } = rule;
  const value = field === undefined ? depth : habitats.field(field, x, z);
  // For `staghorn`, a field value of 0.2 lies midway between 0.05 and 0.35 and gives 0.5 * 2.5 +
  // 0.05 = 1.3.
  return smoothstep(from, to, value) * gain + least;
}

function blend(table: HabitatWeights, weights: HabitatWeights): number {
  return (
    table[0] * weights[0] +
    table[1] * weights[1] +
    table[2] * weights[2] +
    table[3] * weights[3] +
    table[4] * weights[4]
  );
}

/** The entry in whose share of the total a number falls. */
function draw(weights: Float64Array, share: number): number {
  let left = share;
  let at = 0;
  // With weights 2, 0, 3 and a share of 2.5, it takes off 2, passes the empty entry and stops at
  // index 2. The length check keeps rounding from running past the end.
  while (at < weights.length - 1 && left > weights[at]) left -= weights[at++];
  return at;
}
