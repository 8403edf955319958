/*
 * Builds a fresh list of boxes, aligned with the boat's own axes, from the hull's lines and the
 * fixed measures of wheelhouse and gear. Curved parts are cut along z into spans, and each span
 * becomes a box sized from the hull at its ends. All boxes pass through one helper that takes two
 * opposite corners. The result holds plain numbers, so it doesn't follow a later change of the
 * lines.
 */
import { Vector3 } from 'three';
import { houseSideX, innerHalfBreadth, sheerHeight } from './deckShapes.ts';
import { trapFloor, trapSize, trapStack } from './gear/trapStack.ts';
import type { HullLines } from './HullLines.ts';
import { wheelhouseDims, windshieldZ } from './wheelhouse.ts';

/** A box in the boat's frame. */
export interface BoatCollider {
  /**
   * Not unique: the six bulwark boxes, for one, share a tag.
   */
  tag: string;
  center: Vector3;
  /** Half of its size. */
  half: Vector3;
  /** One can stand on it. */
  walkable: boolean;
  /** It stops whoever walks into it. */
  solid: boolean;
}

type Corner = readonly [x: number, y: number, z: number];

const { wallT, wsBottomY, roofUnderY, roofZ0, roofZ1, dash } = wheelhouseDims;

/**
 * Takes any two opposite corners, so callers may mirror a part by flipping the sign of x.
 */
function box(tag: string, a: Corner, b: Corner, { walkable = false, solid = true } = {}): BoatCollider {
  const from = new Vector3(...a);
  const to = new Vector3(...b);
  const half = to.clone().sub(from).multiplyScalar(0.5);
  // Needs the signed half, so it comes before the absolute values: x from -1 to -1.2 gives half
  // -0.1 and centre -1.1; with 0.1 the centre would land at -0.9.
  const center = from.add(half);
  half.set(Math.abs(half.x), Math.abs(half.y), Math.abs(half.z));
  return { tag, center, half, walkable, solid };
}

/**
 * Solid stays at its default of true, so these boxes also stop whoever comes from the side.
 */
const WALKABLE = { walkable: true } as const;

/** What one walks on aboard, and into. */
export function boatColliders(lines: HullLines): BoatCollider[] {
  const { deckY, shell, zAft, houseBack } = lines;
  // One breadth, taken at z = -1.5, serves the whole length of the deck.
  const deck = innerHalfBreadth(lines, lines.tAtSheerZ(-1.5), deckY);
  const house = houseSideX(lines, houseBack);
  const wallFoot = sheerHeight(lines, houseBack);
  const { zFace, yTop, halfW } = dash;
  return [
    box('deck', [-deck, deckY - 0.1, zAft + shell], [deck, deckY, zFace], { walkable: true, solid: false }),
    ...bulwarks(lines),
    box('transom', [-lines.sheerX(0), deckY, zAft], [lines.sheerX(0), lines.sheerY(0) + 0.045, zAft + shell]),
    ...[1, -1].map(side =>
      box(
        'houseWall',
        [side * (house - wallT), wallFoot, houseBack],
        [side * house, roofUnderY, lines.houseFront],
      ),
    ),
    box('console', [-halfW, deckY, zFace], [halfW, yTop, lines.houseFront]),
    box(
      'windshield',
      [-house, wsBottomY, windshieldZ(lines, roofUnderY)],
      [house, roofUnderY, lines.houseFront],
    ),
    box('helmSeat', [-0.78, deckY, -0.02], [-0.32, 1.05, 0.43]),
    box('bench', [0.65, deckY, 0.075], [1.07, deckY + 0.47, 0.825], WALKABLE),
    box('roof', [-1.25, roofUnderY, roofZ0], [1.25, 2.41, roofZ1], WALKABLE),
    ...trapStack.map(({ x, tier, z }) => {
      // Traps stack up from the deck, while x and z give the middle of each.
      const floor = deckY + trapFloor(tier);
      const { width, height, length } = trapSize;
      return box(
        'trap',
        [x - width / 2, floor, z - length / 2],
        [x + width / 2, floor + height, z + length / 2],
        WALKABLE,
      );
    }),
    box('hauler', [-1.2, deckY, -0.7], [-0.8, 1.54, -0.37]),
    box('baitBarrel', [0.6, deckY, -1.06], [1.12, deckY + 0.8, -0.54]),
    box('baitTub', [-1.02, deckY, -1.64], [-0.42, deckY + 0.35, -1.26], WALKABLE),
    ...foredecks(lines),
  ];
}

/** Steps along the boat, each as wide as the hull is there. */
function bulwarks(lines: HullLines): BoatCollider[] {
  const { deckY } = lines;
  return spans([lines.zAft, -2.3, -0.7, lines.houseFront]).flatMap(ends => {
    const ts = ends.map(z => lines.tAtSheerZ(z));
    // The narrowest inside and the widest outside of the two ends, so that the straight box covers
    // the bulwark at both.
    const inner = Math.min(...ts.map(t => innerHalfBreadth(lines, t, deckY)));
    const outer = Math.max(...ts.map(t => lines.sheerX(t)));
    const top = Math.max(...ts.map(t => lines.sheerY(t))) + 0.045;
    return [1, -1].map(side => box('bulwark', [side * inner, deckY, ends[0]], [side * outer, top, ends[1]]));
  });
}

function foredecks(lines: HullLines): BoatCollider[] {
  return spans([lines.houseFront, 2.4, 3.3, 4.15]).map(([from, to]) => {
    // The breadth at the after end holds for the whole step, and its flat top lies 0.06 above the
    // mean sheer of both ends.
    const width = lines.sheerX(lines.tAtSheerZ(from)) - lines.shell;
    const top = (sheerHeight(lines, from) + sheerHeight(lines, to)) / 2 + 0.06;
    return box('foredeck', [-width, lines.deckY, from], [width, top, to], WALKABLE);
  });
}

function spans(places: readonly number[]): [from: number, to: number][] {
  // Slicing off the first place shifts the index, so places[i] is the one before `to`: [1, 2, 4]
  // gives [1, 2] and [2, 4]. Neighbouring spans share an end and leave no gap.
  return places.slice(1).map((to, i) => [places[i], to]);
}
