/*
 * Builds a boardwalk from a list of ground points. The curve is first sampled into evenly spaced
 * stations and a deck height is found for each; planks, timbers, posts, edge boards, colliders and
 * lamps are then all placed from those two parallel arrays. Random variation comes from the one
 * stream in the context, so adding a draw or changing the order of the steps alters whatever is
 * built afterwards. The path is returned so that callers can join on to the deck.
 */
import { Vector3 } from 'three';
import type { Rgb } from '../../render/kit/propColors.ts';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import { addWalkLight } from '../burningLamps.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { type BoardwalkSample, deckProfile, STEP, sampleWalk } from './walkProfile.ts';

/**
 * Thickness of a plank in metres.
 */
const PLANK = 0.042;

export interface BoardwalkOptions {
  width?: number;
  /** Height of the deck above the ground. */
  lift?: number;
  /** Height of the deck at its first plank. */
  startY?: number;
  /** Samples between path lights. */
  lightEvery?: number;
}

/**
 * `samples` and `deck` run in parallel: the same index means the same place.
 */
export interface BoardwalkPath {
  samples: BoardwalkSample[];
  /** Top of the deck at each sample. */
  deck: number[];
  /**
   * Length of the curve in metres, not the number of samples.
   */
  length: number;
  width: number;
}

type ControlPoints = readonly (readonly [x: number, z: number])[];

/** A raised walk of planks along a curve through the points. */
export function buildBoardwalk(
  ctx: VillageBuildContext,
  points: ControlPoints,
  { width = 1.8, lift = 0.26, startY, lightEvery = 60 }: BoardwalkOptions = {},
): BoardwalkPath {
  // Throws when the curve is shorter than one step, so there are at least two samples from here
  // on.
  const { samples, length } = sampleWalk(ctx.terrain, points, width);
  const path = { samples, deck: deckProfile(samples, lift, startY), length, width };
  for (let i = 0; i < samples.length; i++) addPlank(ctx, path, i);
  addStringers(ctx, path);
  addPosts(ctx, path);
  addEdgeBoards(ctx, path);
  addColliders(ctx, path);
  addPathLights(ctx, path, lightEvery);
  return path;
}

function addPlank({ B, rand }: VillageBuildContext, { samples, deck, width }: BoardwalkPath, i: number) {
  // At either end the plank stands in for its missing neighbour, and the slope is taken over one
  // step instead of two. With two samples or more the divisor below can't be 0.
  const before = Math.max(0, i - 1);
  const after = Math.min(samples.length - 1, i + 1);
  // Rise per metre. The plank is pitched by the negative angle, because a positive turn about x
  // would lower its forward end.
  const slope = (deck[after] - deck[before]) / (STEP * (after - before));
  const { p, nx, nz, yaw } = samples[i];

  const isFresh = rand.chance(0.05);
  const w = width + rand.range(-0.04, 0.03);
  const x = p.x + nx * rand.range(-0.02, 0.02);
  const z = p.z + nz * rand.range(-0.02, 0.02);
  // Planks sink by up to 5 mm but don't rise, so none stands above the deck height that the
  // colliders use.
  const y = deck[i] - PLANK / 2 - rand.range(0, 0.005);
  const ry = yaw + rand.range(-0.01, 0.01);
  let tint: Rgb = [1.06, 1, 0.93];
  if (!isFresh) {
    const b = rand.range(0.86, 1.08);
    const warmth = rand.range(-0.01, 0.04);
    // Warmth shifts red and blue in opposite directions: with b = 1 and warmth 0.04 the tint is
    // [1.04, 1, 0.96].
    tint = [b * (1 + warmth), b, b * (1 - warmth)];
  }
  const seed = rand.next();
  const weather = isFresh ? 0.35 : rand.range(0.6, 1);
  // Bit 3: nobody sees the underside.
  B.box('wood', x, y, z, w, PLANK, 0.182, {
    grain: 0,
    skip: 8,
    ry,
    rx: -Math.atan(slope),
    tint,
    data: woodData(seed, weather, 0, WOOD.deck),
  });
}

/** A point beside the centre line. */
function beside(
  { p, nx, nz }: BoardwalkSample,
  offset: number,
  y: number,
): [x: number, y: number, z: number] {
  return [p.x + offset * nx, y, p.z + offset * nz];
}

/** Timbers under the planks. */
function addStringers({ B, rand }: VillageBuildContext, { samples, deck, width }: BoardwalkPath) {
  const last = samples.length - 1;
  for (let i = 0; i < last; i += 6) {
    // The last timber is shorter when the samples don't divide by 6.
    const j = Math.min(last, i + 6);
    for (const offset of [-(width / 2 - 0.18), width / 2 - 0.18]) {
      // The plank's 0.042 plus half the timber's height of 0.14 makes 0.112, so the timber's top
      // touches the planks' underside.
      const from = beside(samples[i], offset, deck[i] - 0.112);
      const to = beside(samples[j], offset, deck[j] - 0.112);
      B.beam('wood', from, to, 0.08, 0.14, { extend: 0.06, data: woodData(rand.next(), 0.85) });
    }
  }
}

function addPosts({ B, rand, terrain }: VillageBuildContext, { samples, deck, width }: BoardwalkPath) {
  for (let i = 0; i < samples.length; i += 9) {
    for (const offset of [-(width / 2 - 0.18), width / 2 - 0.18]) {
      // The timbers reach down to 0.182 below the deck, so a post at the same offset ends just
      // inside them.
      const top = deck[i] - 0.18;
      const [x, , z] = beside(samples[i], offset, top);
      const ground = terrain.heightAt(x, z);
      // Where the ground stands 5 cm or more above the post's top, nothing of it would show.
      if (top - ground <= -0.05) continue;
      // The extra 0.3 goes into the ground. With the top at 0.12 over ground at 0, the post is
      // 0.42 high and ends at -0.3.
      const height = top - ground + 0.3;
      B.box('wood', x, top - height / 2, z, 0.11, height, 0.11, {
        grain: 1,
        ry: samples[i].yaw,
        data: woodData(rand.next(), 0.9),
      });
    }
  }
}

function addEdgeBoards({ B, rand }: VillageBuildContext, { samples, deck, width }: BoardwalkPath) {
  const last = samples.length - 1;
  for (let i = 0; i < last; i += 6) {
    const j = Math.min(last, i + 6);
    // Neighbours overlap a little: every other board stands out by 2 mm, so that their faces don't share a plane.
    const edge = width / 2 + 0.01 + (i % 12 ? 0.002 : 0);
    for (const side of [-1, 1]) {
      const from = beside(samples[i], side * edge, deck[i] - 0.1);
      const to = beside(samples[j], side * edge, deck[j] - 0.1);
      B.beam('wood', from, to, 0.03, 0.12, { extend: 0.03, data: woodData(rand.next(), 0.8) });
    }
  }
}

/** One box for each metre of walk. */
function addColliders({ colliders }: VillageBuildContext, { samples, deck, width }: BoardwalkPath) {
  const last = samples.length - 1;
  for (let i = 0; i < last; i += 5) {
    const j = Math.min(last, i + 5);
    // The box has a level top, so it takes the highest deck along its span, both end samples
    // included.
    const top = Math.max(...deck.slice(i, j + 1));
    const bottom = Math.min(...samples.slice(i, j + 1).map(({ gLow }) => gLow)) - 0.3;
    const a = samples[i].p;
    const b = samples[j].p;
    // The centre line lies at height 0, so the distance between its points is level. The 0.02
    // makes neighbouring boxes overlap instead of leaving a gap at the joint.
    colliders.addBox(
      new Vector3((a.x + b.x) / 2, (top + bottom) / 2, (a.z + b.z) / 2),
      new Vector3(width / 2, (top - bottom) / 2, a.distanceTo(b) / 2 + 0.02),
      Math.atan2(b.x - a.x, b.z - a.z),
      { walkable: true, tag: 'boardwalk' },
    );
  }
}

/** Small lamps, now on one side, now on the other. */
function addPathLights(ctx: VillageBuildContext, { samples, width }: BoardwalkPath, every: number) {
  // From the other side on, the second would stand in the middle of a side walk.
  let side = -1;
  // With 60 the first lamp stands at sample 24, about 4.8 m in; the last 11 samples stay free.
  // `every` has to be a positive whole number, as 0 would never move on.
  for (let i = Math.floor(0.4 * every); i < samples.length - 11; i += every) {
    const [x, , z] = beside(samples[i], side * (width / 2 + 0.2), 0);
    addWalkLight(ctx, x, z);
    side = -side;
  }
}
