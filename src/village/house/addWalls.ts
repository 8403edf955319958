/*
 * Closes the body of a house with boxes: boards around the floor's edge, four walls, corner posts
 * and trim bands. Sizes come from the spec's width and depth, heights from the floor and wall top
 * that the house has worked out. Front and back pieces come before the side pieces, and each takes
 * its own finish from the house.
 */
import type { House } from './House.ts';

const WALL_THICKNESS = 0.14;
const RIM_HEIGHT = 0.24;

/** The boards that close the floor's edge. */
export function addRimJoists(house: House) {
  const { w, d } = house.spec;
  const y = house.floor - RIM_HEIGHT / 2;
  for (const side of [1, -1]) {
    // Ends 2 mm short of the side boards' outer faces; those lie 2 mm lower, so that no two faces
    // share a plane at the corners.
    house.kit.box('wood', 0, y, side * (d / 2 + 0.01), w + 0.076, RIM_HEIGHT, 0.06, {
      grain: 0,
      ...house.rimFinish(),
    });
  }
  for (const side of [1, -1]) {
    house.kit.box('wood', side * (w / 2 + 0.01), y - 0.002, 0, 0.06, RIM_HEIGHT, d + 0.02, {
      grain: 2,
      ...house.rimFinish(),
    });
  }
}

export function addWalls(house: House) {
  const { kit, floor, wallTop, storyHeight } = house;
  const { w, d, stories } = house.spec;
  const height = wallTop - floor;
  const middle = floor + height / 2;
  // Puts the walls' outer faces exactly on w / 2 and d / 2.
  const inset = WALL_THICKNESS / 2;
  for (const side of [1, -1]) {
    kit.box('wood', 0, middle, side * (d / 2 - inset), w, height, WALL_THICKNESS, {
      grain: 0,
      ...house.wallFinish(),
    });
  }
  for (const side of [1, -1]) {
    // Fits between front and back wall: a depth of 5 leaves 4.72.
    kit.box('wood', side * (w / 2 - inset), middle, 0, WALL_THICKNESS, height, d - 2 * WALL_THICKNESS, {
      grain: 2,
      ...house.wallFinish(),
    });
  }
  for (const x of [-w / 2 + 0.05, w / 2 - 0.05]) {
    for (const z of [-d / 2 + 0.05, d / 2 - 0.05]) {
      // Stands 0.0175 proud of both walls; the bands are deeper and cover it.
      kit.box('wood', x, middle, z, 0.135, height + 0.01, 0.135, { grain: 1, ...house.trimFinish() });
    }
  }
  addFrieze(house);
  if (stories === 2) addBand(house, floor + storyHeight, 0.16, 0.03);
}

/** The band below the roof. Under an eave it reaches up to the sheets, which rest on the rafters above the wall. */
function addFrieze(house: House) {
  const { form } = house.roof;
  addBand(house, house.wallTop - 0.1, 0.2, 0.025, {
    front: form === 'gableFront' ? 0 : 0.06,
    sides: form === 'gable' ? 0 : 0.06,
  });
}

/** Trim boards that run around the house just outside its walls. */
function addBand(
  house: House,
  y: number,
  height: number,
  depth: number,
  raised: { front: number; sides: number } = { front: 0, sides: 0 },
) {
  const { kit } = house;
  const { w, d } = house.spec;
  for (const side of [1, -1]) {
    // Raising adds to the height and moves the middle up by half as much, so the lower edge stays
    // put.
    kit.box(
      'wood',
      0,
      y + raised.front / 2,
      side * (d / 2 + depth / 2),
      w + 0.02,
      height + raised.front,
      depth,
      {
        grain: 0,
        ...house.trimFinish(),
      },
    );
  }
  for (const side of [1, -1]) {
    kit.box(
      'wood',
      side * (w / 2 + depth / 2),
      y + raised.sides / 2,
      0,
      depth,
      height + raised.sides,
      d + 0.02,
      {
        grain: 2,
        ...house.trimFinish(),
      },
    );
  }
}
