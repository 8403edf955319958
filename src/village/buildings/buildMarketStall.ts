/*
 * Builds a fish stall: posts and beams, a thatched roof, a counter with goods, a lantern and three
 * crates behind it. Beam and counter heights start from the ground at the centre, while posts and
 * crates look up the ground at their own places. The stall's shapes are local between pushAt and
 * pop; the crates follow in world coordinates. The goods use a separate stream, and the rest draws
 * from the village's in a fixed order.
 */
import { Vector3 } from 'three';
import { seededRandom } from '../../math/numbers.ts';
import { hexColor } from '../../render/kit/propColors.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import { addRoofLantern } from '../burningLamps.ts';
import { houseFrame } from '../house/houseFrame.ts';
import { addStockCollider } from '../layout/groundProps.ts';
import { RandomStream } from '../RandomStream.ts';
import type { VillageBuildContext, VillageFootprint } from '../VillageBuildContext.ts';
import { addFishDisplay } from './stallDisplay.ts';

export interface MarketStallSpec {
  x: number;
  z: number;
  yaw: number;
}

const PANEL = hexColor(0x5aa7a0);
const ROOF_SLOPE = Math.tan(0.62);

/** How many numbers the fish display takes from the village's stream, whatever lies on it. */
const DISPLAY_DRAWS = 58;

/** The fish stall: a counter under a thatched roof on four posts. The counter looks to +z. */
export function buildMarketStall(
  ctx: VillageBuildContext,
  spec: MarketStallSpec,
  addDisplay = addFishDisplay,
): { footprint: VillageFootprint } {
  const { B: kit, rand, terrain } = ctx;
  const { x, z, yaw } = spec;
  const frame = houseFrame(ctx, spec);
  const ground = frame.gAt(0, 0);
  const beam = ground + 2.55;

  kit.pushAt(x, 0, z, yaw);
  addPosts(ctx, spec, beam);
  addThatch(ctx, beam);
  addCounter(ctx, ground);
  // In half extents: from the ground to 1 above it, and in z from 0.3 to 1, around the legs and
  // the front panel.
  frame.addBoxL(0, ground + 0.5, 0.65, 1.65, 0.5, 0.35, { tag: 'stall' });
  // The 0.92 repeats the height of the top boards in addCounter; change both together, or the
  // goods float or sink.
  addDisplay(kit, displayStream(rand), ground + 0.92, beam);
  // The first draw after the display, so it would be the first to shift if the display took a
  // varying number.
  addRoofLantern(ctx, 0, beam - 0.02, -1.2, { seed: rand.next() });
  kit.pop();

  for (const [lx, lz] of [
    [-1.3, -0.4],
    [-0.7, -0.6],
    [1.2, -0.5],
  ]) {
    const place = frame.toW(lx, lz);
    // The turn is drawn before the tint; swapping the two lines would change all three crates.
    const turn = yaw + rand.range(-0.3, 0.3);
    const tint = [rand.range(0.85, 1.05), 0.95, 0.9] as const;
    ctx.inst.add('crate', place.x, terrain.heightAt(place.x, place.z), place.z, turn, tint);
    addStockCollider(ctx, 'crate', place.x, place.z, turn);
  }
  // The posts stand 3.4 by 2.4 apart, which gives a radius of about 2.08 + 1.2 = 3.28.
  return { footprint: { x, z, r: Math.hypot(3.4, 2.4) / 2 + 1.2, kind: 'building' } };
}

/** A stream of the display's own: another fish on the counter must not move the village behind it. */
function displayStream(rand: RandomStream): RandomStream {
  // One draw from 0 up to 1 is spread over the 32-bit whole numbers: 0.5 becomes the seed
  // 2147483648.
  const stream = new RandomStream(seededRandom(Math.floor(rand.next() * 2 ** 32)));
  // Counts from 1 because the seed above was the first draw; 57 more make up the 58.
  for (let k = 1; k < DISPLAY_DRAWS; k++) rand.next();
  return stream;
}

function addPosts(
  { B: kit, rand, colliders, terrain }: VillageBuildContext,
  spec: MarketStallSpec,
  beam: number,
) {
  // Colliders and ground heights need world coordinates, while the kit, whose frame is pushed,
  // takes the local x and z.
  const { toW } = houseFrame({ terrain, colliders }, spec);
  for (const x of [-1.7, 1.7]) {
    for (const z of [-1.2, 1.2]) {
      const place = toW(x, z);
      // Sunk by 0.4; the post's length is reckoned from here, so all four end at the same height
      // on uneven ground.
      const foot = terrain.heightAt(place.x, place.z) - 0.4;
      kit.cyl('wood', x, foot, z, 0.065, 0.075, beam + 0.05 - foot, {
        segs: 7,
        data: woodData(rand.next(), 0.9),
      });
      colliders.addCylinder(place.x, place.z, 0.1, foot, beam, { tag: 'stall' });
    }
  }
  for (const z of [-1.2, 1.2]) {
    kit.rod('wood', [-1.9, beam, z], [1.9, beam, z], 0.06, 0.06, {
      capBot: true,
      data: woodData(rand.next(), 0.85),
    });
  }
}

function addThatch({ B: kit, rand }: VillageBuildContext, beam: number) {
  const eave = beam + 0.08;
  // The rise over half the depth: 1.7 * 0.714, about 1.21 above the eave.
  const ridge = eave + 1.7 * ROOF_SLOPE;
  const slope = (corners: readonly Point[], upSlope: Point) =>
    kit.slab(
      'thatch',
      corners.map(corner => new Vector3(...corner)),
      0.2,
      {
        uDir: new Vector3(...upSlope).normalize(),
        up: new Vector3(0, 1, 0),
        data: [rand.next(), 0.5, 0, 0],
      },
    );
  for (const side of [1, -1]) {
    const corners: Point[] = [
      [-2.2, eave, side * 1.7],
      [2.2, eave, side * 1.7],
      [0.5, ridge, 0],
      [-0.5, ridge, 0],
    ];
    slope(corners, [0, ROOF_SLOPE, -side]);
  }
  // The end slopes run from 2.2 in to 0.5, also 1.7, so they are as steep as the long ones. Moving
  // an eave or the ridge's ends breaks this match.
  for (const side of [1, -1]) {
    const corners: Point[] = [
      [side * 2.2, eave, 1.7],
      [side * 2.2, eave, -1.7],
      [side * 0.5, ridge, 0],
    ];
    slope(corners, [-side, ROOF_SLOPE, 0]);
  }
  // Drawn once and shared by the ridge roll and the four below.
  const roll = { segs: 7, capBot: true, data: [rand.next(), 0.7, 0, 0] } as const;
  kit.rod('thatch', [-0.55, ridge - 0.04, 0], [0.55, ridge - 0.04, 0], 0.15, 0.15, roll);
  // Rolls of straw cover the joints of the four slopes.
  for (const sx of [-1, 1]) {
    for (const sz of [-1, 1]) {
      kit.rod('thatch', [sx * 2.2, eave - 0.06, sz * 1.7], [sx * 0.5, ridge - 0.04, 0], 0.12, 0.13, roll);
    }
  }
}

function addCounter({ B: kit, rand }: VillageBuildContext, ground: number) {
  const top = ground + 0.92;
  // Boards 0.12 wide at steps of 0.13 leave gaps of 0.01.
  for (const z of [0.45, 0.58, 0.71, 0.84]) {
    kit.box('wood', 0, top, z, 3.2, 0.045, 0.12, { grain: 0, data: woodData(rand.next(), 0.75) });
  }
  for (const x of [-1.45, 1.45]) {
    for (const z of [0.9, 0.35]) {
      kit.box('wood', x, ground + 0.45, z, 0.07, 0.9, 0.07, { grain: 1, data: woodData(rand.next(), 0.8) });
    }
  }
  // Hangs across the front legs, from 0.2 to 0.8 above the ground.
  kit.box('wood', 0, ground + 0.5, 0.94, 3.1, 0.6, 0.03, {
    grain: 0,
    tint: PANEL,
    data: woodData(rand.next(), 0.7, 0.55, WOOD.tongueAndGroove),
  });
}
