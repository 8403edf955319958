/*
 * Says where things lie on the beach, as plain data that addBeachProps turns into meshes and
 * colliders. Positions are world x and z; heights are given over the ground, so they follow the
 * terrain. Stock near the pier is written from `px` and moves with it, the rest is fixed. `as
 * const` keeps the exact shape of each `look`, which lets the reader tell boats with `rz` from
 * those without.
 */
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { GroundProp } from './groundProps.ts';

const { orange, white, red, yellow, black, blue } = propPalette;
const px = WorldLayout.pier.x;

/** Rowboats drawn up on the sand; `lift` is their height over it. */
export const rowboats = [
  {
    x: 20.8,
    z: -57.2,
    yaw: 0.35,
    lift: 0,
    look: { upsideDown: true, hull: hexColor(0x2f8f9a), bottom: hexColor(0xa0402e), trim: white },
  },
  {
    x: 17.9,
    z: -59.8,
    yaw: 0.55,
    lift: 0,
    look: { upsideDown: true, hull: hexColor(0xe9e4d6), bottom: hexColor(0x2e5f86), trim: white },
  },
  {
    x: 63.5,
    z: -55.6,
    yaw: -0.35,
    lift: 0.05,
    look: { rz: 0.14, hull: hexColor(0xd8c35a), bottom: hexColor(0x3e6f5a), trim: white },
  },
  {
    x: 84.6,
    z: -53.2,
    yaw: 0.45,
    lift: 0.03,
    look: {
      rz: -0.16,
      oars: false,
      hull: hexColor(0xd0e4ea),
      bottom: hexColor(0xb04a30),
      trim: hexColor(0x2f5f7a),
    },
  },
] as const;

/**
 * Just the place; its size, collider and footprint are set where it is built.
 */
export const wreck = { x: 102.5, z: -49.8, yaw: 0.95 } as const;

/** Two oars left beside the boats: each from one point to another, with its heights over the ground. */
export const oars = [
  { from: [22.1, 0.03, -55.7], to: [23.6, 0.05, -57.9] },
  { from: [22.4, 0.03, -55.4], to: [23.9, 0.06, -57.6] },
] as const;

export const netRacks = [
  { x: 41.8, z: -64.2, yaw: 0.25, color: hexColor(0x3f6f5f) },
  { x: 74.6, z: -58.6, yaw: -0.12, color: hexColor(0x2f5f8a) },
  { x: 86.4, z: -64, yaw: 0.3, color: hexColor(0xb0553a) },
] as const;

/**
 * An entry with a stack needs others under it, since it gets no collider of its own: the trap at
 * 0.62 lies on one at 0.31, which lies on two on the ground.
 */
export const beachStock: readonly GroundProp[] = [
  ['barrel', px + 2.4, -62.4, 0.4],
  ['barrel', px + 3.05, -62.9, 1.9],
  ['crate', px + 2.6, -61.2, 0.1],
  ['crate', px + 2.65, -61.25, 0.4, 0.4],
  ['trap', px - 2.6, -61, 0.05],
  ['trap', px - 2.65, -61.6, 0.08],
  ['trap', px - 2.6, -61.3, 0.2, 0.31],
  ['crate', px - 3.4, -62.4, 0.6],
  ['trap', 64.5, -61.6, 0.3],
  ['trap', 65.3, -61.2, 0.15],
  ['trap', 64.9, -61.4, 0.5, 0.31],
  ['trap', 64.6, -61.5, 1.9, 0.62],
  ['barrel', 71.3, -62.3, 0.1],
  ['crate', 71.1, -61.2, 0.3],
  ['crate', 71.9, -61.4, 1.3],
  ['trap', 83.2, -67.4, 0.4],
  ['trap', 83.9, -67.9, 0.2],
  ['barrel', 82.6, -68.9, 0.7],
  ['crate', 88, -53, 0.2],
  ['crate', 88.1, -53, 0.6, 0.4],
  ['barrel', 89, -52.2, 0.3],
  ['trap', 34.6, -68.6, 0.3],
  ['trap', 35.3, -68.2, 0.1],
  ['crate', 39.6, -68.9, 0.5],
];

/** Buoys washed onto the sand. */
export const strandedBuoys = [
  [60.8, -60.3],
  [61.3, -60.9],
  [66.2, -58.4],
  [89.6, -51.2],
  [45.2, -62.3],
] as const;

/**
 * A pair is picked whole, so yellow comes with black and never with white.
 */
export const buoyColors = [
  [orange, white],
  [red, white],
  [yellow, black],
  [white, blue],
] as const;
