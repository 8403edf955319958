/*
 * Builds a table with a cut fish, a knife, a pool of blood, a second fish and a bucket. The
 * table's frame is pushed first and popped last, so the coordinates in between, and those in the
 * helpers, count from the table's foot. Heights are stacked by hand: what lies on the planks or
 * the board starts at their upper face, so a change of thickness has to be carried through to
 * them. The fish show only if the kit has a fish display; the rest is drawn regardless.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';
import { addDisplayFish } from './fishDisplay.ts';
import { addBucket } from './furniture.ts';

const steel = hexColor(0xc8ccd0);
const rivet = hexColor(0xb08d3a);
const blood = hexColor(0x4a0808);

const UP = new Vector3(0, 1, 0);

/** Outline of the knife's blade, from its heel to the point and back along the edge. */
const BLADE = [
  [0, 0.011],
  [0.13, 0.009],
  [0.175, 0.002],
  [0.19, -0.004],
  [0.12, -0.009],
  [0, -0.01],
].map(([x, z]) => new Vector3(x, 0, z));

/** Where fish are gutted: one cut in two on the board, the next beside it, a bucket below for the rest. */
export function addCleaningTable(kit: MeshKit, x: number, y: number, z: number, yaw = 0, seed = 0.5) {
  kit.pushAt(x, y, z, yaw);
  addTable(kit, seed);
  // Trunk and head share species, length and seed, so they read as one fish; only kind, place and
  // turn set them apart.
  const cut = { species: 'redSnapper', len: 0.44, sag: 0.08, blood: 1, cloudy: 0.5, jaw: 0.25, seed };
  addDisplayFish(kit, 0.17, 0.928, 0.02, { ...cut, kind: 'trunk', ry: 0.12 });
  addDisplayFish(kit, 0.21, 0.928, 0.035, { ...cut, kind: 'head', ry: 0.4 });
  addKnife(kit, seed);
  // An ellipse with a three-lobed wobble: reach varies between 0.0375 and 0.0625 along x, while
  // the half width along z stays 0.028. Its height of 0.9285 is 0.001 above the board, whose top
  // is 0.915 + 0.0125 = 0.9275.
  const pool = Array.from({ length: 9 }, (_, i) => {
    const angle = (2 * Math.PI * i) / 9;
    const reach = 0.05 * (1 + 0.25 * Math.sin(3 * angle + 9 * seed));
    return new Vector3(0.215 + reach * Math.cos(angle), 0.9285, 0.04 + 0.028 * Math.sin(angle));
  });
  kit.slab('hard', pool, 0.0008, { up: UP, tint: blood, data: hardData(seed, 0, 0, 0.15) });
  // This fish lies on the bare planks left of the board, hence 0.9025: their centre at 0.88 plus
  // half of 0.045.
  addDisplayFish(kit, -0.33, 0.9025, -0.06, {
    species: 'tuna',
    len: 0.52,
    ry: 2.75,
    sag: -0.12,
    curl: 0.05,
    jaw: 0.3,
    seed: seed + 0.3,
  });
  // 0.265 is the top of the lower shelf, 0.25 + 0.015.
  addBucket(kit, -0.3, 0.265, 0.05, propPalette.white, seed);
  kit.pop();
}

function addTable(kit: MeshKit, seed: number) {
  const look = (offset: number) => ({ data: woodData(seed + offset, 0.75) });
  for (let i = 0; i < 5; i++) {
    // A step of 0.13 with planks 0.12 wide leaves gaps of 0.01.
    kit.box('wood', 0, 0.88, -0.26 + 0.13 * i, 1.35, 0.045, 0.12, { ...look(0.13 * i), grain: 0 });
  }
  for (const x of [-0.6, 0.6]) {
    for (const z of [-0.27, 0.27]) {
      kit.box('wood', x, 0.43, z, 0.07, 0.86, 0.07, { ...look(x + z), grain: 1 });
    }
  }
  kit.box('wood', 0, 0.25, 0, 1.25, 0.03, 0.5, { ...look(0.9), grain: 0 });
  kit.box('wood', 0, 0.8, -0.28, 1.25, 0.1, 0.03, { ...look(0.4), grain: 0 });
  kit.box('wood', 0.2, 0.915, 0.02, 0.56, 0.025, 0.34, {
    grain: 0,
    tint: [1.25, 1.2, 1.1],
    data: woodData(seed + 0.2, 0.25),
  });
}

function addKnife(kit: MeshKit, seed: number) {
  // A frame within the table's: the knife is modelled flat around its heel, then turned and laid
  // just above the board.
  kit.pushAt(0.26, 0.93, 0.13, -0.45);
  kit.slab('hard', BLADE, 0.0016, { up: UP, tint: steel, data: hardData(seed, 0.05, 0.95, 0.18) });
  kit.box('wood', -0.055, 0.009, 0, 0.11, 0.018, 0.024, {
    grain: 0,
    tint: propPalette.black,
    data: woodData(seed, 0.2, 0.8),
  });
  for (const x of [-0.085, -0.03]) {
    kit.cyl('hard', x, 0.0175, 0, 0.0035, 0.0035, 0.002, {
      segs: 5,
      tint: rivet,
      data: hardData(seed, 0.1, 0.9, 0.3),
    });
  }
  kit.pop();
}
