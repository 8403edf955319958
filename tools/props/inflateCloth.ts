import { seededRandom } from '../../src/math/numbers.ts';

/** Cloth of four-cornered cells; every corner is a vertex, and the cells give its sizes at rest. */
export interface Cloth {
  /** Three numbers a vertex: the cloth as cut and sewn, before it is filled. */
  readonly positions: Float64Array;
  /** Four vertices a cell, counter-clockwise from outside. */
  readonly cells: readonly (readonly [number, number, number, number])[];
}

export interface Filling {
  /** How hard the filling presses outwards. */
  readonly pressure: number;
  /** The filling is a slab of foam, which keeps the cloth from coming nearer than this to z = ±thickness. */
  readonly halfThickness: number;
  readonly steps: number;
}

const STEP = 1 / 240;
const ROUNDS = 6;
const DRAG = 0.985;
/** Kilograms of a vertex for each square metre of cloth. */
const WEIGHT = 0.4;
/** How much of its error a thread corrects in one round: along the weave, across it, and against folding. */
const STIFFNESS = { weave: 1, bias: 0.35, fold: 0.02 } as const;

/** Fills a sewn cover: the cloth keeps its lengths, so it wrinkles along its seams as real covers do. */
export function inflateCloth(cloth: Cloth, filling: Filling): Float64Array {
  const position = cloth.positions.slice();
  const previous = position.slice();
  const velocity = new Float64Array(position.length);
  const push = new Float64Array(position.length);
  const threads = weave(cloth);
  const area = cellArea(cloth);
  for (let step = 0; step < filling.steps; step++) {
    const pressure = filling.pressure * Math.min(1, (4 * step) / filling.steps);
    push.fill(0);
    for (const cell of cloth.cells) addPressure(position, cell, pressure, push);
    previous.set(position);
    for (let i = 0; i < position.length; i++) {
      velocity[i] = (velocity[i] + (push[i] / (WEIGHT * area)) * STEP) * DRAG;
      position[i] += velocity[i] * STEP;
    }
    for (let round = 0; round < ROUNDS; round++) {
      pull(position, threads);
      flatten(position, filling.halfThickness);
    }
    for (let i = 0; i < position.length; i++) velocity[i] = (position[i] - previous[i]) / STEP;
  }
  return position;
}

interface Threads {
  readonly from: Int32Array;
  readonly to: Int32Array;
  readonly length: Float64Array;
  readonly stiffness: Float64Array;
}

function pull(position: Float64Array, { from, to, length, stiffness }: Threads) {
  for (let i = 0; i < from.length; i++) {
    const a = from[i];
    const b = to[i];
    const dx = position[b] - position[a];
    const dy = position[b + 1] - position[a + 1];
    const dz = position[b + 2] - position[a + 2];
    const distance = Math.sqrt(dx * dx + dy * dy + dz * dz) + 1e-12;
    const share = (stiffness[i] * 0.5 * (distance - length[i])) / distance;
    position[a] += dx * share;
    position[a + 1] += dy * share;
    position[a + 2] += dz * share;
    position[b] -= dx * share;
    position[b + 1] -= dy * share;
    position[b + 2] -= dz * share;
  }
}

function flatten(position: Float64Array, halfThickness: number) {
  for (let i = 2; i < position.length; i += 3) {
    const beyond = Math.abs(position[i]) - halfThickness;
    if (beyond > 0) position[i] -= Math.sign(position[i]) * beyond * 0.5;
  }
}

/** A quarter of the cell's pressure on each of its corners. */
function addPressure(
  position: Float64Array,
  [a, b, c, d]: readonly [number, number, number, number],
  pressure: number,
  push: Float64Array,
) {
  const ux = position[c * 3] - position[a * 3];
  const uy = position[c * 3 + 1] - position[a * 3 + 1];
  const uz = position[c * 3 + 2] - position[a * 3 + 2];
  const vx = position[d * 3] - position[b * 3];
  const vy = position[d * 3 + 1] - position[b * 3 + 1];
  const vz = position[d * 3 + 2] - position[b * 3 + 2];
  const x = ((uy * vz - uz * vy) * pressure) / 8;
  const y = ((uz * vx - ux * vz) * pressure) / 8;
  const z = ((ux * vy - uy * vx) * pressure) / 8;
  for (const corner of [a, b, c, d]) {
    push[corner * 3] += x;
    push[corner * 3 + 1] += y;
    push[corner * 3 + 2] += z;
  }
}

function cellArea({ positions, cells }: Cloth): number {
  const [a, b] = cells[0];
  return (positions[a * 3] - positions[b * 3]) ** 2 + (positions[a * 3 + 1] - positions[b * 3 + 1]) ** 2;
}

/** The threads of the cloth, in a random order that favours no direction. */
function weave({ positions, cells }: Cloth): Threads {
  const vertices = positions.length / 3;
  const found = new Map<number, number>();
  const add = (a: number, b: number, stiffness: number) => {
    const key = Math.min(a, b) * vertices + Math.max(a, b);
    if (a !== b && !found.has(key)) found.set(key, stiffness);
  };
  // Each side of a cell, with the corners that lie beyond it: the cell across it folds against them.
  const beyond = new Map<number, { readonly start: number; readonly corners: [number, number] }[]>();
  for (const cell of cells) {
    for (let i = 0; i < 4; i++) {
      const a = cell[i];
      const b = cell[(i + 1) % 4];
      add(a, b, STIFFNESS.weave);
      const key = Math.min(a, b) * vertices + Math.max(a, b);
      const sides = beyond.get(key) ?? [];
      sides.push({ start: a, corners: [cell[(i + 3) % 4], cell[(i + 2) % 4]] });
      beyond.set(key, sides);
    }
  }
  for (const cell of cells) {
    add(cell[0], cell[2], STIFFNESS.bias);
    add(cell[1], cell[3], STIFFNESS.bias);
  }
  for (const sides of beyond.values()) {
    if (sides.length !== 2) continue;
    const [one, other] = sides;
    const across = one.start === other.start ? other.corners : [other.corners[1], other.corners[0]];
    add(one.corners[0], across[0], STIFFNESS.fold);
    add(one.corners[1], across[1], STIFFNESS.fold);
  }
  const threads = [...found];
  const random = seededRandom(7);
  for (let i = threads.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1));
    [threads[i], threads[j]] = [threads[j], threads[i]];
  }
  const from = Int32Array.from(threads, ([key]) => Math.floor(key / vertices) * 3);
  const to = Int32Array.from(threads, ([key]) => (key % vertices) * 3);
  return {
    from,
    to,
    // Sheets are cut flat: the small gap between front and back is no length of cloth.
    length: Float64Array.from(from, (a, i) =>
      Math.hypot(positions[a] - positions[to[i]], positions[a + 1] - positions[to[i] + 1]),
    ),
    stiffness: Float64Array.from(threads, ([, stiffness]) => stiffness),
  };
}
