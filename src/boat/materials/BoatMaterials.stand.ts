/*
 * Lays out a row of sample shapes that between them use each of the boat's materials. Each
 * sample's look and place go into its bucket, and every bucket that yields geometry becomes one
 * mesh with the material of the same name. The shapes stay in the boat's frame, because surface
 * patterns follow local position; only the group around them is lifted and turned.
 */
import { type BufferGeometry, Group, PlaneGeometry, Vector3 } from 'three';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { alongPole, mapUV } from '../../render/parts/mapUV.ts';
import { BoatPartBuckets, composeMatrix, type PartOptions } from '../../render/parts/partKit.ts';
import { boxPart, cylinderPart, spherePart, torusPart } from '../../render/parts/partShapes.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { Stand } from '../../testing/Stand.ts';
import { boatPalette } from '../boatPalette.ts';
import { BOAT_BUCKETS, type BoatBucket, FINISH } from '../boatParts.ts';
import { HullLines } from '../HullLines.ts';
import { PATTERN } from '../partPatterns.ts';
import { BoatMaterials } from './BoatMaterials.ts';

/** A board that looks toward +x, where the patterns of the hull and the lining lie. */
const board = (y: number, height: number) => boxPart(0.04, height, 0.5).translate(0, y, 0);
/**
 * A plane faces +z by default; the quarter turn makes it look toward +x like the boards, with its
 * width along z.
 */
const sheet = (width: number, height: number) => new PlaneGeometry(width, height).rotateY(Math.PI / 2);
/**
 * The argument is taken off the ring and not off the strand: `rope(0)` is a ring of radius 0.12
 * with a strand of radius 0.011.
 */
const rope = (radius: number) => torusPart(0.12 - radius, 0.011, 6, 28).rotateY(Math.PI / 2);

/** Bucket, shape, look, and where it stands along the row; all in the boat's frame. */
const SAMPLES: readonly [BoatBucket, BufferGeometry, PartOptions, z: number, y?: number][] = [
  ['hull', board(0.35, 1.5), {}, 1.9],
  ['gelcoat', board(0.8, 0.9), { ...FINISH.gelcoat }, 1.35],
  [
    'gelcoat',
    boxPart(0.5, 0.04, 0.5),
    { color: boatPalette.deck, pattern: PATTERN.gelcoat.nonSkid },
    1.35,
    0.3,
  ],
  ['gelcoat', board(1.2, 1.7), { ...FINISH.gelcoat, rough: 0.5, pattern: PATTERN.gelcoat.panels }, 0.8],
  ['wood', alongPole(cylinderPart(0.03, 0.03, 0.5, 16)).rotateX(Math.PI / 2), { rough: 0.32 }, 0.25, 1.2],
  ['wood', boxPart(0.5, 0.02, 0.5), { pattern: PATTERN.wood.sole }, 0.25, 0.3],
  [
    'trap',
    mapUV(sheet(0.55, 0.37), (u, v) => [0.55 * u, 0.37 * v]),
    { rough: 0.55, metal: 0.37, color: 0xd8b21c },
    0.25,
    0.8,
  ],
  ['fittings', spherePart(0.1, 32, 16), { ...FINISH.stainless }, -0.3, 0.45],
  ['fittings', spherePart(0.1, 32, 16), { color: 0xe0a81c, pattern: PATTERN.fittings.fabric }, -0.3, 0.7],
  ['fittings', rope(0), { color: 0x2c5a8c, rough: 0.8, pattern: PATTERN.fittings.rope }, -0.3, 0.95],
  ['fittings', boxPart(0.02, 0.2, 0.3), { color: 0x3a3d42, pattern: PATTERN.fittings.wrinkled }, -0.3, 1.25],
  ['fittings', sheet(0.19, 0.25), { rough: 0.9, pattern: PATTERN.fittings.page }, -0.65, 0.5],
  ['fittings', sheet(0.3, 0.22), { pattern: PATTERN.fittings.chart }, -0.65, 0.8],
  ['fittings', sheet(0.12, 0.09), { pattern: PATTERN.fittings.photo, anim: 0.7 }, -0.65, 1],
  ['fittings', sheet(0.3, 0.03), { pattern: PATTERN.fittings.label }, -0.65, 1.1],
  ['fittings', sheet(0.5, 0.33), { rough: 0.7, pattern: PATTERN.fittings.ensign }, -0.65, 1.4],
  ['glow', sheet(0.31, 0.21), { rough: 0.15, pattern: PATTERN.glow.radar }, -1.05, 0.45],
  ['glow', sheet(0.31, 0.21), { rough: 0.15, pattern: PATTERN.glow.plotter }, -1.05, 0.7],
  ['glow', sheet(0.086, 0.086), { rough: 0.2, pattern: PATTERN.glow.gauge }, -1.05, 0.9],
  ['glow', sheet(0.09, 0.03), { color: 0x7dff9a, pattern: PATTERN.glow.display }, -1.05, 1],
  ['glow', spherePart(0.04), { color: 0xff1a0e, rough: 0.2 }, -1, 1.1],
  ['glow', spherePart(0.04), { color: 0xfff1d6, rough: 0.2, pattern: PATTERN.glow.floodlight }, -1.12, 1.1],
  ['glass', spherePart(0.12, 32, 16), {}, -1.05, 1.35],
];

/** A piece of everything that the boat is made of. */
export default {
  place({ scene }) {
    const materials = new BoatMaterials(new HullLines());
    const parts = new BoatPartBuckets<BoatBucket>();
    for (const [bucket, shape, look, z, y = 0] of SAMPLES) {
      // The matrix comes last, so a look cannot override the sample's place in the row.
      parts.add(bucket, shape, { ...look, matrix: composeMatrix(0, y, z) });
    }
    const samples = new Group();
    // The hull board reaches down to y = −0.4, which is 0.35 less half of 1.5, so this lift leaves
    // its lower edge at 0.02.
    samples.position.y = 0.42;
    // The half turn swings the faces from +x to −x and reverses the row along z.
    samples.rotation.y = Math.PI;
    for (const bucket of BOAT_BUCKETS) {
      const geometry = parts.merged(bucket);
      if (!geometry) continue;
      const mesh = new SceneMesh(geometry, materials[bucket]);
      mesh.castShadow = bucket !== 'glass';
      // `set` replaces the default layer instead of adding to it, so a camera that sees only layer
      // 0 skips the glass.
      if (bucket === 'glass') mesh.layers.set(RenderLayer.TRANSPARENT);
      samples.add(mesh);
    }
    scene.add(samples);
    // The ensign's sheet is 0.5 wide about z = −0.65, so one edge lies at −0.4, and the pivot
    // there makes that edge the hoist. The group's turn does not enter into it, as the pivot is
    // given in the boat's frame.
    materials.flagPivot.value = new Vector3(0, 0, -0.4);
  },
} satisfies Stand;
