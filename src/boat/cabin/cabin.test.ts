/*
 * Checks the finished cabin through its vertices and attributes. The dash, the seat and the props
 * are built once into shared parts when the module loads, and the tests only read them and the
 * rig. The positions are compared directly with the boat's frame.
 */
import { Color, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { BoatPartBuckets } from '../../render/parts/partKit.ts';
import type { BoatBucket, BoatRig } from '../boatParts.ts';
import { innerHalfBreadth, sheerHeight } from '../deckShapes.ts';
import { HullLines } from '../HullLines.ts';
import { houseWallX, wheelhouseDims, windshieldZ } from '../wheelhouse.ts';
import { buildCabinProps } from './buildCabinProps.ts';
import { buildDash } from './buildDash.ts';
import { buildHelmSeat } from './buildHelmSeat.ts';

const lines = new HullLines();
const parts = new BoatPartBuckets<BoatBucket>();
/**
 * Starts empty; buildDash alone receives it, so the wheel's values below come from there.
 */
const rig: Partial<BoatRig> = {};
buildDash(parts, lines, rig);
buildHelmSeat(parts, lines);
buildCabinProps(parts, lines);

test('nothing in the cabin sticks out through its walls, the deck or the roof', () => {
  const p = new Vector3();
  const outside: string[] = [];
  const { wallT, roofUnderY } = wheelhouseDims;
  // Mirrored by the absolute x. Below the sheer the hull's inner breadth counts, above it the wall
  // of the house. Small allowances let pieces sink a little into lining, deck and roof; along z
  // only the forward end is limited.
  const isInside = ({ x, y, z }: Vector3) => {
    const isBelowDeckEdge = y < sheerHeight(lines, z);
    const wall = isBelowDeckEdge
      ? innerHalfBreadth(lines, lines.tAtSheerZ(z), y) + 0.1 * lines.shell
      : houseWallX(lines, z, y) - 0.1 * wallT;
    const front = Math.min(lines.houseFront, windshieldZ(lines, y)) - 0.01;
    return Math.abs(x) < wall && y > lines.deckY - 0.001 && y < roofUnderY + 0.03 && z < front;
  };
  for (const [bucket, pieces] of parts.buckets) {
    for (const [i, { attributes }] of pieces.entries()) {
      for (let k = 0; k < attributes.position.count; k++) {
        p.set(attributes.position.getX(k), attributes.position.getY(k), attributes.position.getZ(k));
        if (isInside(p)) continue;
        outside.push(`${bucket} ${i}: ${p.toArray().map(v => v.toFixed(3))}`);
        // One vertex is enough to report a piece, so the list names it once.
        break;
      }
    }
  }
  expect(outside).toEqual([]);
});

test('the wheel hangs 14 cm off the instruments, before the helm seat', () => {
  expect(rig.wheelCenter?.toArray().map(v => v.toFixed(4))).toEqual(['-0.5500', '1.2926', '0.9390']);
  // The axis is the negated normal of the instrument face, hence a positive z: it points forward,
  // away from the helmsman.
  expect(rig.wheelAxis?.z).toBeCloseTo(0.8716, 4);
});

test('screens read from left to right for the helmsman', () => {
  const flat = (parts.buckets.get('glow') ?? []).filter(part => {
    const pattern = part.getAttribute('aux').getZ(0);
    return pattern >= 1 && pattern <= 3;
  });
  // Two screens and five gauges; the filter leaves out the lamps and the radio's display.
  expect(flat).toHaveLength(7);
  for (const { attributes } of flat) {
    // He looks forward, so that starboard (−x) is on his right.
    const { position, uv } = attributes;
    let slope = 0;
    for (let i = 0; i < uv.count; i++) {
      // Negative when x falls as u grows. A screen 0.31 m wide adds 0.5 × −0.31 at its two
      // right-hand corners and nothing at the left, which makes −0.31.
      slope += (uv.getX(i) - 0.5) * (position.getX(i) - position.getX(0));
    }
    expect(slope).toBeLessThan(0);
  }
});

test('four breakers are off, and show red', () => {
  const red = new Color(0xb02a22);
  const places = (parts.buckets.get('fittings') ?? []).flatMap(part => {
    const { color, position } = part.attributes;
    if (Math.abs(color.getX(0) - red.r) > 1e-5) return [];
    // The panel's centre at z 0.56 less 0.135 puts breaker 0 at 0.425. A vertex lies 4 mm off its
    // toggle's centre, about a tenth of a step, so rounding still finds the breaker.
    return [
      `${Math.round((position.getZ(0) - 0.425) / 0.0386)} ${position.getY(0) > 1.3 ? 'above' : 'below'}`,
    ];
  });
  expect(places).toEqual(['0 above', '5 above', '1 below', '6 below']);
});
