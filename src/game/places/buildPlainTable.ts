/*
 * Builds the geometry of a market table: slanted legs, three boards, gear on top, goods on the
 * ground and a slate leaning at the front. The helpers add to the same PropParts, and merged()
 * comes last because it turns the collected parts into the result. The table top lies near y =
 * 0.92, which the heights in addGear depend on.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { boxPart, cylinderPart, rodBetween, spherePart, torusPart } from '../../render/parts/partShapes.ts';
import { gamePropPatterns } from '../props/gamePropPatterns.ts';
import { StallRandom } from '../stall/StallRandom.ts';
import { PropParts } from './PropParts.ts';
import { across, plain, rusty, slate, upright } from './plainLooks.ts';

/**
 * A quarter turn about x: it lays a spool's axis along z and a ring of rope flat on the ground.
 */
const FLAT = Math.PI / 2;
const BOARDS = [0x8e7e68, 0x7d6d5a, 0x958670];
const SPOOLS = [0xd8d4c8, 0x3aa0c8, 0xe0c040, 0xd8d4c8];
const BUOYS = [0xe2552a, 0xe8e2d0, 0xf2c230];
const GREEN = 0x2f6a4a;

/** Marta's market table with her gear. It faces +z. */
export function buildPlainTable(): BufferGeometry {
  const parts = new PropParts();
  const random = new StallRandom(11);
  for (const x of [-0.75, 0.75]) {
    for (const s of [-1, 1]) {
      // Offset and lean both change sign with s, so each pair is mirrored: feet near z = ±0.09,
      // upper ends near ±0.35.
      parts.add(boxPart(0.06, 0.95, 0.06), upright(0x7a6b58), x, 0.43, 0.22 * s, 0.28 * s);
    }
  }
  BOARDS.forEach((color, i) => {
    const board = boxPart(2, 0.035, 0.26);
    parts.add(board, across(color), random.jit(0.02), 0.9, -0.27 + 0.27 * i, 0, random.jit(0.02));
  });
  addGear(parts);
  addGoodsOnTheGround(parts, random);
  // The wooden back is 6 cm larger each way and sits just behind the slate, which leaves a rim of
  // 3 cm.
  return parts
    .add(boxPart(0.7, 0.5, 0.025), slate, 0, 0.5, 0.33, -0.2)
    .add(boxPart(0.76, 0.56, 0.02), across(0x7a6b58), 0, 0.5, 0.315, -0.2)
    .merged();
}

function addGear(parts: PropParts) {
  parts
    .add(boxPart(0.5, 0.18, 0.3), rusty(GREEN, 0.5), -0.55, 1.01, 0.02)
    .add(boxPart(0.5, 0.02, 0.3), plain(GREEN, 0.5), -0.55, 1.2, -0.16, -1.2);
  SPOOLS.forEach((color, i) => {
    parts.add(cylinderPart(0.045, 0.045, 0.05, 14), plain(color, 0.5), 0.05 + 0.11 * i, 0.945, 0.12, FLAT);
  });
  for (const x of [0.6, 0.8]) {
    const handle = rodBetween(new Vector3(x, 0.99, -0.1), new Vector3(x + 0.04, 0.99, -0.14), 0.004, 5);
    parts
      .add(cylinderPart(0.04, 0.04, 0.05, 16), { color: 0x7d8a90, rough: 0.3, metal: 1 }, x, 0.96, -0.1)
      .add(handle, { color: 0x333333, rough: 0.4, metal: 1 });
  }
}

function addGoodsOnTheGround(parts: PropParts, random: StallRandom) {
  for (let i = 0; i < 3; i++) {
    const look = rusty(i === 1 ? 0x1f5a2a : 0xb2261c, 0.55);
    const x = 1.25 + random.jit(0.05);
    parts.add(boxPart(0.18, 0.34, 0.3), look, x, 0.17, -0.2 + 0.22 * i, 0, random.jit(0.4));
  }
  const rope = { color: 0xc9b48a, rough: 0.9, pattern: gamePropPatterns.cloth };
  for (let i = 0; i < 4; i++) {
    // Each ring is 12 mm narrower and 35 mm higher than the last; at 36 mm thick they just touch.
    parts.add(torusPart(0.2 - 0.012 * i, 0.018, 6, 20), rope, -1.3, 0.02 + 0.035 * i, 0.2, FLAT);
  }
  BUOYS.forEach((color, i) => {
    parts.add(spherePart(0.09, 10, 8), plain(color, 0.5), -1.1 + 0.12 * i, 0.09, -0.3);
  });
}
