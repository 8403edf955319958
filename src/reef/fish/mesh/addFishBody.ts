/*
 * Builds the skin as a row of rings from head to tail and closes both ends. Each station becomes a
 * ring whose vertices `addStrips` writes and whose indices it keeps in `upper` and `lower`; the
 * rows are then joined from those indices. The two strips share no vertices, which lets the lower
 * one swing with the jaw. The finished rings go back to the caller.
 */
import { smoothstep } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import { addSnout, mouthLineAt } from './addSnout.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import type { FishRing } from './FishRing.ts';
import { type FishBuildOptions, fishDetail } from './fishDetail.ts';
import {
  type FishSection,
  fishSection,
  sectionAngleAtHeight,
  sectionArcLengths,
  sectionPoint,
} from './fishSection.ts';
import { fishStations } from './fishStations.ts';

type BodyOptions = Required<Pick<FishBuildOptions, 'lod' | 'mouth' | 'u0' | 'u1'>>;

/** Adds the skin from `u0` to `u1`, with snout and tail or with the flesh where it ends. */
export function addFishBody(
  builder: FishMeshBuilder,
  shape: FishShape,
  { lod, mouth, u0, u1 }: BodyOptions,
): FishRing[] {
  // A fish cut in front has lost its snout, so its jaw weights stay 0 even if a mouth was asked
  // for.
  const hasMouth = mouth && u0 === 0;
  const { around } = fishDetail[lod];
  const splitAt = splitLine(shape);
  // Both strips keep at least 3 quads when `around` is 6 or more. With 16 around and a split at
  // 1.7 radians, 16 × 1.7 / π rounds to 9 above, leaving 7 below. The split is taken once, at the
  // corner of the mouth, because `rows` needs equal counts in all rings.
  const over = Math.max(
    3,
    Math.min(around - 3, Math.round((around * splitAt(shape.mouth.corner)) / Math.PI)),
  );
  const rings = fishStations(shape, lod, u0, u1).map(u => {
    const ring: FishRing = {
      u,
      z: 0.5 - u * shape.body,
      along: u * shape.body,
      section: fishSection(shape, u),
      split: splitAt(u),
      jaw: hasMouth ? 1 - smoothstep(0.8 * shape.mouth.corner, 1.3 * shape.mouth.corner, u) : 0,
      upper: [],
      lower: [],
    };
    addStrips(builder, ring, over, around - over, u < shape.mouth.corner);
    return ring;
  });
  builder.rows(rings.map(ring => ring.upper));
  builder.rows(rings.map(ring => ring.lower));

  const last = rings[rings.length - 1];
  if (u0 === 0) addSnout(builder, shape, rings, hasMouth);
  else addFleshCap(builder, rings[0], 'front');
  if (u1 >= 1) {
    // The tail end closes in a point 0.004 behind the last ring, with one fan for each strip.
    const end = builder.v(0, 0, last.z - 0.004, shape.body, FishPart.BODY, 0, 0);
    builder.fan(end, last.upper);
    builder.fan(end, last.lower);
  } else {
    addFleshCap(builder, last, 'back');
  }
  return rings;
}

/** Closes a cut end: the outline again, filled from the middle. */
export function addFleshCap(builder: FishMeshBuilder, ring: FishRing, facing: 'front' | 'back') {
  const { section, z, along, upper, lower } = ring;
  // The lower strip begins and ends where the upper one does, so its two end vertices are left
  // out. New vertices are needed because the flesh has its own part and a flat normal.
  const outline = [...upper, ...lower.slice(1, -1)];
  const rim = outline.map(vertex => {
    const [x, y] = builder.positions.subarray(3 * vertex, 3 * vertex + 2);
    return builder.v(x, y, z, along, FishPart.FLESH, x, y);
  });
  const middle = 0.3 * (section.upperHeight - section.lowerHeight);
  const center = builder.v(0, middle, z, along, FishPart.FLESH, 0, middle);
  // The first vertex again closes the circle. Reversing the rim turns the front cap to face
  // forward.
  rim.push(rim[0]);
  builder.fan(center, facing === 'front' ? rim.reverse() : rim);
}

/** The angle at which the strips meet, by `u`. Behind the mouth the line keeps its share of the height. */
function splitLine(shape: FishShape): (u: number) => number {
  const { corner, y } = shape.mouth;
  const heightOf = ({ upperHeight, lowerHeight }: FishSection) => upperHeight + lowerHeight;
  // A mouth at −0.01 where the body is 0.1 high gives −0.1, so the line lies at −0.02 where the
  // body is 0.2 high.
  const share = y / heightOf(fishSection(shape, corner));
  return u => {
    const section = fishSection(shape, u);
    const height = u < corner ? mouthLineAt(shape, u) : share * heightOf(section);
    return sectionAngleAtHeight(section, height);
  };
}

function addStrips(builder: FishMeshBuilder, ring: FishRing, over: number, under: number, opens: boolean) {
  const { section, split, z, along, jaw } = ring;
  const lengthAt = sectionArcLengths(section);
  const add = (angle: number, weight: number) => {
    const [x, y] = sectionPoint(section, angle);
    // Folds both flanks onto 0 to π from the back, so left and right get equal arc lengths: 3π/2
    // becomes π/2.
    const fromBack = angle > Math.PI ? 2 * Math.PI - angle : Math.abs(angle);
    const height = y / (y >= 0 ? section.upperHeight : section.lowerHeight);
    return builder.v(x, y, z, along, FishPart.BODY + 0.9 * weight, lengthAt(fromBack), height);
  };
  for (let j = 0; j <= over; j++) ring.upper.push(add(-split + (2 * split * j) / over, 0));
  for (let j = 0; j <= under; j++) {
    // From the corner of the mouth on the strips stay together.
    const weight = opens || (j > 0 && j < under) ? jaw : 0;
    ring.lower.push(add(split + ((2 * Math.PI - 2 * split) * j) / under, weight));
  }
  // These pairs lie at the same angles, split and −split. Without the seams, the separate vertices
  // would get separate normals and show a crease along the flank.
  builder.seam(ring.upper[over], ring.lower[0]);
  builder.seam(ring.upper[0], ring.lower[under]);
}
