/*
 * Tests whole houses, their window places, the headroom under porches, the shelter around lamps,
 * and stairs on uneven ground. Most cases build from two small specs on a flat context, then read
 * back the returned measures, the colliders or the lights. The stairs get a terrain of their own,
 * given as a height function.
 */
import { describe, expect, it } from 'vitest';
import { hexColor } from '../../render/kit/propColors.ts';
import { flatContext } from '../flatContext.ts';
import { addStairs } from './addStairs.ts';
import { buildHouse } from './buildHouse.ts';
import { House } from './House.ts';
import type { HouseSpec } from './HouseSpec.ts';
import { houseFrame } from './houseFrame.ts';
import { planPorch } from './PorchPlan.ts';
import { wallsOf, windowPlaces } from './Wall.ts';

const white = hexColor(0xffffff);
const site = { name: 'test', x: 0, z: 0, yaw: 0, wall: white, trim: white, accent: white };
const cottage: HouseSpec = { ...site, w: 6.2, d: 5, porch: { depth: 2.1 } };
const thatched: HouseSpec = { ...site, w: 4, d: 4, roofMat: 'thatch', porch: { depth: 1.6 } };

/**
 * One list of x positions per wall: the front comes first, and the third is the wall at +x, where
 * chimney 1 stands. Rounding lets toEqual compare them despite float error.
 */
const windowsOf = (spec: HouseSpec) => {
  const house = new House(flatContext(2), spec);
  return wallsOf(house).map(wall => windowPlaces(house, wall, 0).map(x => Number(x.toFixed(3))));
};

describe('buildHouse', () => {
  it('stands on its posts above the ground, with porch, stairs and body in the way', () => {
    const ctx = flatContext(2);
    const { floorY, roofTop, footprint } = buildHouse(ctx, cottage);
    expect(floorY).toBeCloseTo(2.55);
    expect(roofTop).toBeCloseTo(6.997, 3);
    // Width 6.2 and depth 5 + 2 * 2.1 = 9.2 have a diagonal of 11.094; half of it plus 0.8 gives
    // 6.347.
    expect(footprint.r).toBeCloseTo(6.347, 3);
    const tags = ctx.colliders.boxes.map(box => box.tag).join(' ');
    // Tags appear in building order; the body's own collider is added last.
    expect(tags).toBe('porchRail porchRail porchRail porchRail stairs stairs porch bench house');
    // The house's transform must be popped again, or whatever is built next would land in its
    // frame.
    expect(ctx.B.stack).toHaveLength(0);
  });

  it.each([
    ['on all sides', cottage, [[-1.55, 1.55], [-1.55, 1.55], [0], [0]]],
    ['not behind the door', { ...site, w: 6, d: 5, doorX: -0.6 }, [[1.5], [-1.5, 1.5], [0], [0]]],
    ['not in a narrow front', { ...site, w: 4, d: 4.2 }, [[], [0], [0], [0]]],
    ['not behind the chimney', { ...site, w: 4, d: 4.2, chimney: 1 }, [[], [0], [], [0]]],
    ['where shutters miss the door', { ...site, w: 5.4, d: 4.6 }, [[-1.535, 1.535], [0], [0], [0]]],
  ] as const)('has windows %s', (_, spec, expected) => {
    expect(windowsOf(spec)).toEqual(expected);
  });

  it.each([
    ['metal', cottage],
    ['thatched', thatched],
    ['thatched front gable', { ...thatched, roof: 'gableFront' }],
  ] as const)('leaves room to walk below a %s porch roof', (_, spec) => {
    const house = new House(flatContext(2), spec);
    // The fallback only satisfies the types: the specs above all have a porch.
    const { postTop, deckY, roofWallY, roofThickness } = planPorch(house, spec.porch ?? { depth: 0 });
    expect(postTop - deckY).toBeGreaterThan(1.9);
    expect(roofWallY - 1.1 * roofThickness - house.floor).toBeGreaterThan(2.27);
  });
});

it('keeps the light before its door out of the house and off the gable', () => {
  const ctx = flatContext(2);
  // A quarter turn maps local z to world x, so the front wall stands at 40 + 2.5 = 42.5. The
  // shelter begins 0.12 behind it, at 42.38.
  const { roofTop } = buildHouse(ctx, { ...cottage, x: 40, yaw: Math.PI / 2, litChance: 1 });
  expect(ctx.lights.map(({ kind }) => kind)).toEqual(['window', 'lantern']);
  for (const { position, shelter } of ctx.lights) {
    if (!shelter) throw new Error('no shelter');
    // The front looks to the world's +x.
    const wall = shelter.x - shelter.half[1];
    expect(wall).toBeLessThan(42.5);
    expect(wall).toBeGreaterThan(42.3);
    expect(position.x).toBeLessThan(shelter.x + shelter.half[1]);
    // Only the fourth wall, the house front, blocks light; the other three lie far below ground.
    expect(shelter.walls.map(top => top > roofTop)).toEqual([false, false, false, true]);
    expect(shelter.roof).toBeGreaterThan(position.y);
    expect(shelter.roof).toBeLessThan(roofTop);
  }
});

describe('addStairs', () => {
  const build = (heightAt: (x: number, z: number) => number) => {
    const ctx = { ...flatContext(), terrain: { heightAt } };
    const { style } = new House(ctx, cottage);
    // The site is unturned at the origin, so local and world coordinates agree: the platform's
    // edge is z = 0, its top 1.
    const flight = addStairs(ctx, houseFrame(ctx, site), 0, 0, 1, 1.2, style);
    return { flight, steps: ctx.colliders.boxes.filter(({ tag }) => tag === 'stairs') };
  };

  it('needs no step on ground just below the platform', () => {
    const { flight, steps } = build(() => 0.85);
    expect(flight.n).toBe(1);
    expect(steps).toHaveLength(0);
  });

  it('reaches ground that falls away farther out, in steps that one can climb', () => {
    // The ground near the platform is 0.5 lower, but a flight made for that would end in the air
    // beyond z = 0.82.
    const { flight, steps } = build((_, z) => (z < 0.82 ? 0.5 : 0));
    expect(flight).toEqual({ g: 0, run: expect.closeTo(1.4), n: 5 });
    // Five rises of 0.2 make up the metre; the last leads onto the platform, which leaves four
    // steps.
    expect(steps.map(step => step.top.toFixed(1))).toEqual(['0.8', '0.6', '0.4', '0.2']);
    expect(steps.every(step => step.walkable && step.bottom < 0.2)).toBe(true);
  });
});
