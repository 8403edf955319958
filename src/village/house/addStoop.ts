/*
 * Builds the way up to a door that has no porch: boards, two posts, stairs, a walkable collider
 * and a canopy on brackets. All of it is placed from the door's middle, the floor height and the
 * plane of the front wall, in the house's own axes. The stairs must come before the collider,
 * which needs the ground height they return.
 */
import { addStairs } from './addStairs.ts';
import type { House } from './House.ts';
import { bareWood } from './OpeningStyle.ts';
import { addRoofSlab } from './roofParts.ts';

/** What a house without a porch has before its door: a metre of deck, stairs and a canopy. */
export function addStoop(house: House) {
  const { ctx, kit, rand, frame, style, floor } = house;
  const { doorX, d } = house.spec;
  const wallZ = d / 2;
  const top = floor - 0.04;
  for (let k = 0; k < 7; k++) {
    // Seven boards share one metre: each takes 1/7, about 0.143, less a gap of 0.012.
    kit.box('wood', doorX, top - 0.02, wallZ + 0.02 + (k + 0.5) / 7, 1.5, 0.04, 1 / 7 - 0.012, {
      grain: 0,
      ...bareWood(rand, 0.8),
    });
  }
  const ground = frame.gAt(doorX, wallZ + 1);
  const foot = ground - 0.3;
  const underBoards = top - 0.04;
  for (const side of [-1, 1]) {
    kit.box(
      'wood',
      doorX + side * 0.69,
      (foot + underBoards) / 2,
      wallZ + 0.94,
      0.12,
      underBoards - foot,
      0.12,
      {
        grain: 1,
        ...bareWood(rand, 0.85),
      },
    );
  }
  const stairs = addStairs(ctx, frame, doorX, wallZ + 1, top, 1.1, style);
  // The lower of the two ground heights counts, so that the collider still reaches into the soil
  // where the yard falls away.
  const bottom = Math.min(ground, stairs.g) - 0.4;
  frame.addBoxL(doorX, (bottom + top) / 2, wallZ + 0.5, 0.75, (top - bottom) / 2, 0.5, {
    walkable: true,
    tag: 'stoop',
  });
  addCanopy(house);
}

function addCanopy(house: House) {
  const { doorX, d } = house.spec;
  const wallZ = d / 2;
  const y = house.floor + 2.5;
  addRoofSlab(
    house,
    [
      [doorX - 0.85, y - 0.22, wallZ + 0.75],
      [doorX + 0.85, y - 0.22, wallZ + 0.75],
      [doorX + 0.85, y, wallZ],
      [doorX - 0.85, y, wallZ],
    ],
    [0, 0.22, -0.75],
    house.roof.thatch ? 0.14 : 0.04,
  );
  // The brackets start above the shutters.
  for (const side of [-1, 1]) {
    const x = doorX + side * 0.75;
    house.kit.beam(
      'wood',
      [x, y - 0.34, wallZ + 0.02],
      [x, y - 0.2, wallZ + 0.65],
      0.05,
      0.07,
      house.trimFinish(),
    );
  }
}
