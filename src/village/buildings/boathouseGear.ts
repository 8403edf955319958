/*
 * Furnishes the boathouse with a boat on chocks, oars, a workbench and a net. The functions work
 * in the building's local coordinates, so they must run while its frame is pushed on the kit. Boat
 * and bench add a collider and draw from the village's stream; oars and net do neither, so they
 * can change without moving anything built later.
 */
import { clamp } from '../../math/numbers.ts';
import { hexColor } from '../../render/kit/propColors.ts';
import { gridShape } from '../../render/kit/shapes/gridShape.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import { addRowboat } from '../boats/addRowboat.ts';
import { addDisplayFish } from '../props/fishDisplay.ts';
import { addBucket, addOar } from '../props/furniture.ts';
import type { Boathouse } from './buildBoathouse.ts';

const HULL = hexColor(0xd9d2bf);
const BOTTOM = hexColor(0x2f5f7a);
const OARS = hexColor(0xc23b2e);
const BUCKET = hexColor(0xd8d8d0);
const NET = hexColor(0x4f7a6a);

export function addBoatOnChocks({ kit, rand, frame }: Boathouse) {
  // Hull, chocks and collider share this one height, so the boat stays on its chocks where the
  // sand slopes.
  const ground = frame.gAt(0.3, 0);
  addRowboat(kit, 0.35, ground + 0.28, 0.1, 0, {
    seed: rand.next(),
    hull: HULL,
    bottom: BOTTOM,
    trim: BOTTOM,
    length: 4.2,
  });
  // The keel rises toward the bow.
  for (const [z, height] of [
    [-1.1, 0.25],
    [1.2, 0.285],
  ]) {
    // A box is placed by its centre, hence half the height: the tops end at 0.25 and 0.285 over
    // the ground.
    kit.box('wood', 0.35, ground + height / 2, z, 1.1, height, 0.14, {
      grain: 0,
      data: woodData(rand.next(), 0.9),
    });
  }
  // Collider sizes are half extents, unlike those of kit.box: 2.2 covers 4.4 along z, a little
  // more than the hull's 4.2.
  frame.addBoxL(0.35, ground + 0.5, 0.1, 0.8, 0.5, 2.2, { tag: 'boat' });
}

/** Oars lean against the left wall. */
export function addLeaningOars({ kit, frame, w }: Boathouse) {
  const x = -w / 2 + 0.12;
  for (const [from, to, groundZ] of [
    [-1.6, -1.35, -1.5],
    [-0.9, -0.7, -1],
  ]) {
    const ground = frame.gAt(-w / 2 + 0.2, groundZ);
    addOar(kit, [x, ground + 0.4, from], [x, ground + 2.55, to], 0.5, OARS);
  }
}

export function addWorkbench({ kit, rand, frame, w }: Boathouse) {
  const x = w / 2 - 0.45;
  const ground = frame.gAt(x, -1.5);
  for (const dx of [-0.2, 0, 0.2]) {
    kit.box('wood', x + dx, ground + 0.9, -1.5, 0.19, 0.05, 2, {
      grain: 2,
      data: woodData(rand.next(), 0.7),
    });
  }
  for (const dx of [-0.25, 0.25]) {
    for (const z of [-2.4, -0.6]) {
      kit.box('wood', x + dx, ground + 0.45, z, 0.07, 0.9, 0.07, {
        grain: 1,
        data: woodData(rand.next(), 0.8),
      });
    }
  }
  // The bench top: the boards' centre at 0.9 plus half their thickness of 0.05.
  addBucket(kit, x, ground + 0.925, -2.1, BUCKET);
  addDisplayFish(kit, x, ground + 0.925, -1.2, {
    species: 'mullet',
    len: 0.4,
    ry: 1.9,
    sag: 0.15,
    jaw: 0.2,
    wet: 0.6,
    cloudy: 0.6,
    seed: rand.next(),
  });
  frame.addBoxL(x, ground + 0.45, -1.5, 0.35, 0.45, 1, { tag: 'bench' });
}

/** A net hung up on the left wall, over its posts. */
export function addWallNet({ kit, w, wallTop }: Boathouse) {
  const top = wallTop - 0.35;
  // The ripple keeps x at least 0.2 from the wall line, just clear of the posts, whose inner faces
  // lie at 0.18. The top edge is straight; the lower one rises by up to 0.105 in its middle.
  const net = gridShape(10, 8, (i, j) => {
    const u = i / 10;
    const v = j / 8;
    return {
      p: [
        -w / 2 + 0.23 + 0.03 * Math.sin(12 * u + 3 * v),
        top - 1.6 * v + 0.3 * 0.35 * v * Math.sin(Math.PI * u),
        -0.2 + 2.4 * u + 0.05 * Math.sin(5 * v),
      ],
      n: [1, 0, 0],
      uv: [2.4 * u, 1.6 * v],
    };
  });
  kit.part('net', net, 0, 0, 0, {
    tint: NET,
    // The second value grows from 0 at the top edge to 0.4 at 1.6 below it.
    data: (_x, y) => [0.3, 0.4 * clamp((top - y) / 1.6, 0, 1), 0.04, 0],
  });
}
