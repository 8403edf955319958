/*
 * Closes the first ring with a fan from each half to its own tip vertex, one above and one below
 * the mouth's line. A closed mouth adds two triangles between the tips and the sides of the ring.
 * An open one gets a roof and a floor instead, which run back to the corner and start from the
 * same tips.
 */
import { lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import type { FishRing } from './FishRing.ts';

/** Closes the front of the body: with lips, or around a mouth that opens. */
export function addSnout(
  builder: FishMeshBuilder,
  shape: FishShape,
  rings: readonly FishRing[],
  opens: boolean,
) {
  const [{ section, upper, lower }] = rings;
  const { tip, protrude } = shape.mouth;
  const half = 0.15 * Math.min(section.upperHeight, section.lowerHeight);
  const upperTip = builder.v(0, tip + half, 0.5, 0, FishPart.BODY, 0, 0);
  // When the mouth opens, the part carries an extra 0.9, as much as the floor gets for a jaw of 1,
  // which stays under the next whole number.
  const lowerTip = builder.v(
    0,
    tip - half,
    opens ? 0.5 + protrude : 0.5,
    0,
    FishPart.BODY + (opens ? 0.9 : 0),
    0,
    0,
  );
  builder.fan(upperTip, upper.toReversed());
  builder.fan(lowerTip, lower.toReversed());
  if (opens) {
    addCavity(builder, shape, rings, upperTip, lowerTip);
  } else {
    builder.tri(upperTip, upper[0], lowerTip);
    builder.tri(upperTip, lowerTip, upper[upper.length - 1]);
  }
}

/** Height of the mouth's line, from the snout to its corner. */
export function mouthLineAt({ mouth }: FishShape, u: number): number {
  return lerp(mouth.tip, mouth.y, Math.min(1, u / mouth.corner));
}

/** The inside of the mouth: deepest at the snout, closed at the corner. */
function addCavity(
  builder: FishMeshBuilder,
  shape: FishShape,
  rings: readonly FishRing[],
  upperTip: number,
  lowerTip: number,
) {
  const { corner } = shape.mouth;
  const roof: number[][] = [];
  const floor: number[][] = [];
  for (const { u, z, along, section, jaw, upper } of rings) {
    // Rings must come in order from the snout, with at least one at or before the corner, or the
    // tips find no first row. The tolerance keeps a ring that stands on the corner itself.
    if (u > corner + 1e-6) break;
    // At u 0 the roof's middle rises 0.8 × 0.45 = 0.36 of the way from the mouth's line to the
    // back, halfway to the corner 0.18, and at the corner it meets the floor.
    const depth = 0.45 * (1 - u / corner);
    const middle = mouthLineAt(shape, u);
    const [left, right] = [upper[upper.length - 1], upper[0]].map(
      vertex => 0.97 * builder.positions[3 * vertex],
    );
    const edge = builder.positions[3 * upper[0] + 1];
    const addRow = (height: number, part: number) => [
      builder.v(left, edge, z, along, part, u / corner, 0),
      builder.v(0, height, z - 0.004, along, part, u / corner, 0),
      builder.v(right, edge, z, along, part, u / corner, 0),
    ];
    roof.push(addRow(middle + 0.8 * depth * (section.upperHeight - middle), FishPart.MOUTH));
    const bottom = middle - 0.8 * depth * (middle + section.lowerHeight);
    // Reversed, so that the floor faces the roof.
    floor.push(addRow(bottom, FishPart.MOUTH + 0.9 * jaw).reverse());
  }
  builder.rows(roof);
  builder.rows(floor);
  for (const [tip, [a, b, c]] of [
    [upperTip, roof[0]],
    [lowerTip, floor[0]],
  ] as const) {
    // The tip belongs to the skin, so it comes last.
    builder.tri(b, a, tip);
    builder.tri(c, b, tip);
  }
}
