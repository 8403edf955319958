/*
 * Builds a tree: a buttressed trunk, limbs that reach for the lobes, then leaf cards in clumps
 * with twigs in the first lobes. Limbs and crown both follow `treeLobes`, so moving a lobe moves
 * its branch and its leaves together. All wood shares one height scale and sway function, which
 * the cards use too, so leaves stay on their twigs in the wind. Limbs draw from the random stream
 * before the crown does, so a new draw there reshapes the leaves as well.
 */
import { Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { addCardsBackToFront, clumpCards, type LeafCard, type Lobe } from './leafCards.ts';
import type { PlantMeshBuilder } from './PlantMeshBuilder.ts';
import { plantSpecies } from './plantSpecies.ts';
import { addBezierTube, addTube, bezierPoint } from './tubes.ts';

export const TREE_HEIGHT_SCALE = 12.5;
/** Where the main limbs part. */
export const TREE_TRUNK_TOP = new Vector3(0.15, 3.7, -0.05);

/**
 * Each lobe is x, y, z and radius. The order matters: the first five get limbs from the trunk, the
 * first two get twigs, and the index is passed on to the cards.
 */
export const treeLobes: readonly Lobe[] = [
  [0.4, 9.8, -0.3, 3],
  [-2.1, 8.5, 1.7, 2.7],
  [2.7, 8.1, 1.3, 2.6],
  [1.7, 7.3, -2.8, 2.6],
  [-3, 7, -1.7, 2.5],
  [0.4, 6.4, 3.1, 2.4],
  [-1.1, 10.9, -1.5, 2],
  [3.5, 6.1, -0.9, 2.2],
];

/** Lobes that a limb reaches from the trunk; the others hang on branches of those limbs. */
const MAIN_LIMBS = 5;
/** Lobes low enough for their twigs to be seen. */
const TWIG_LOBES = 2;
const CROWN_CENTRE = new Vector3(0, 7.8, 0);

const WOOD = {
  aMat: [0, 0, 0, 0],
  hScale: TREE_HEIGHT_SCALE,
  /** The trunk stands still, the outer crown moves most. */
  flex: ({ x, y, z }: Vector3) => Math.min(1, Math.hypot(x, z) / 5) * smoothstep(3.2, 6.5, y),
} as const;

export const buildTree = plantSpecies({ seed: 21, radius: 14, centre: [0, 6.5, 0] }, (builder, random) => {
  addTube(builder, new Vector3(0, -0.5, 0), TREE_TRUNK_TOP, {
    ...WOOD,
    r0: 0.34,
    r1: 0.24,
    radial: 10,
    rows: 7,
    // Replaces the plain taper with the same one, swollen at the foot.
    radius: (m, angle, { y }) => (0.34 - 0.1 * m) * (1 + buttresses(angle, y)),
  });
  addLimbs(builder, random);
  addCrown(builder, random);
});

/** Four ridges and a flare at the foot. */
function buttresses(angle: number, y: number): number {
  // The cosine peaks four times a turn, and the fourth power narrows the peaks to ridges. They
  // fade by a factor of e for every 0.8 of height; at y = 0 a ridge adds 0.9 of the radius and the
  // flare about 0.14.
  const ridges = Math.max(0, Math.cos(4 * angle + 0.4)) ** 4 * Math.exp(-Math.max(y, 0) / 0.8);
  return 0.9 * ridges + 0.25 * Math.exp(-Math.max(y + 0.3, 0) / 0.5);
}

function addLimbs(builder: PlantMeshBuilder, random: () => number) {
  // Midpoints of the main limbs, from which the other branches start. The main lobes must come
  // first in the list, since `reduce` throws on an empty array.
  const forks: Vector3[] = [];
  for (const [index, [x, y, z, radius]] of treeLobes.entries()) {
    // Stops the limb short of the lobe's centre, 0.2 of the radius inward and 0.25 below. The lobe
    // at (-2.1, 8.5, 1.7) with radius 2.7 gives roughly (-1.68, 7.83, 1.36). A lobe right on the
    // axis would divide by zero.
    const inward = (0.2 * radius) / Math.hypot(x, z);
    const end = new Vector3(x * (1 - inward), y - 0.25 * radius, z * (1 - inward));
    if (index < MAIN_LIMBS) {
      const shift = new Vector3(0.2 * (random() - 0.5), -0.2 - 0.3 * random(), 0.2 * (random() - 0.5));
      // `add` changes `shift`, not the shared trunk top. The limb starts 0.2 to 0.5 below that
      // top, so its root is hidden in the trunk.
      const start = shift.add(TREE_TRUNK_TOP);
      const bow = bowPoint(start, end, 1, random);
      addBezierTube(builder, start, bow, end, { ...WOOD, r0: 0.18, r1: 0.05, radial: 6, segs: 5 });
      forks.push(bezierPoint(start, bow, end, 0.5));
    } else {
      const lobe = new Vector3(x, y, z);
      const start = forks.reduce((a, b) => (b.distanceTo(lobe) < a.distanceTo(lobe) ? b : a));
      const bow = bowPoint(start, end, 0.6, random);
      addBezierTube(builder, start, bow, end, { ...WOOD, r0: 0.085, r1: 0.03, radial: 4, segs: 3 });
    }
  }
}

/** Limbs climb first and reach out later. */
function bowPoint(start: Vector3, end: Vector3, k: number, random: () => number): Vector3 {
  const way = new Vector3().subVectors(end, start);
  const length = way.length();
  const stray = new Vector3(0.5 * (random() - 0.5), 0.3 * (random() - 0.5), 0.5 * (random() - 0.5));
  // The middle of the way, drawn back toward the start and raised. For k = 1 the control point
  // lies 0.5 - 0.28 = 0.22 of the way out, before the random stray.
  return new Vector3()
    .lerpVectors(start, end, 0.5)
    .add(new Vector3(-0.28 * k * way.x, 0.16 * k * length, -0.28 * k * way.z))
    .addScaledVector(stray, 0.25 * length);
}

function addCrown(builder: PlantMeshBuilder, random: () => number) {
  const allCards: LeafCard[] = [];
  for (const [index, lobe] of treeLobes.entries()) {
    const [x, y, z, radius] = lobe;
    const { cards, tips } = clumpCards(lobe, index, {
      clumps: Math.round(4.5 * radius),
      clumpR: 0.85,
      cardsPer: 3,
      size: 1.9,
      crownC: CROWN_CENTRE,
      crownR: new Vector3(5.2, 3.7, 5.2),
      rand: random,
      flexFn: WOOD.flex,
      hScale: TREE_HEIGHT_SCALE,
      part: 1,
      flatten: 0.72,
    });
    allCards.push(...cards);
    if (index >= TWIG_LOBES) continue;
    const base = new Vector3(x, y - 0.3 * radius, z);
    for (const { center } of tips) {
      // Twigs start 0.4 to 0.65 of the way from the lobe's base to a clump and cover 0.7 of what
      // remains, so they end among its leaves.
      const start = new Vector3().lerpVectors(base, center, 0.4 + 0.25 * random());
      const stray = new Vector3(random() - 0.5, 0.4 * (random() - 0.5), random() - 0.5);
      start.addScaledVector(stray, 0.5);
      const end = start.clone().lerp(center, 0.7);
      addTube(builder, start, end, { ...WOOD, r0: 0.035, r1: 0.014, radial: 3, rows: 1 });
    }
  }
  // Cards of all lobes go in together, because an order from back to front has to hold across the
  // whole crown.
  addCardsBackToFront(builder, allCards, CROWN_CENTRE);
}
