import type { BufferGeometry } from 'three';
import { FishPart } from '../FishPart.ts';
import { addLimb, type LimbPoint } from './addLimb.ts';
import { FishMeshBuilder } from './FishMeshBuilder.ts';

type Outline = readonly (readonly [x: number, z: number])[];

interface RayBody {
  /** From the nose past the tip of a wing to the tail. */
  outline: Outline;
  /** Place of the disc's middle along z. */
  center: number;
  thickness: number;
  /** How far the thick middle spreads to the sides (squared). */
  spread: number;
  /** The eyes: off the midline, and ahead of the middle. */
  eyes: readonly [x: number, z: number];
  tail: { start: number; length: number; halfWidth: number };
}

const eagleRay: RayBody = {
  outline: [
    [0, 0.27],
    [0.05, 0.25],
    [0.07, 0.19],
    [0.2, 0.12],
    [0.36, 0.04],
    [0.5, -0.07],
    [0.42, -0.09],
    [0.26, -0.11],
    [0.13, -0.17],
    [0.04, -0.2],
    [0, -0.2],
  ],
  center: 0.23,
  thickness: 0.07,
  spread: 0.012,
  eyes: [0.09, 0.13],
  tail: { start: 0.19, length: 1, halfWidth: 0.014 },
};

const stingray: RayBody = {
  outline: [
    [0, 0.43],
    [0.08, 0.37],
    [0.3, 0.17],
    [0.47, 0.02],
    [0.5, -0.03],
    [0.44, -0.12],
    [0.26, -0.3],
    [0.12, -0.4],
    [0, -0.42],
  ],
  center: 0.07,
  thickness: 0.06,
  spread: 0.02,
  eyes: [0.06, 0.16],
  tail: { start: 0.4, length: 0.62, halfWidth: 0.026 },
};

const DETAIL = [
  { around: 44, rings: 9, tailParts: 10, tailSides: 5 },
  { around: 20, rings: 4, tailParts: 4, tailSides: 3 },
] as const;

/** A stingray, or with `eagle` an eagle ray, at the fine level 0 or a coarse one for all others. */
export function buildRayGeometry({ lod = 0, eagle = false } = {}): BufferGeometry {
  const ray = eagle ? eagleRay : stingray;
  const detail = DETAIL[lod ? 1 : 0];
  const builder = new FishMeshBuilder();
  const upperRim = addSheet(builder, ray, detail, 1);
  const [first, ...others] = addSheet(builder, ray, detail, -1);
  const lowerRim = [first, ...others.reverse()];
  builder.rows([
    [...lowerRim, first],
    [...upperRim, upperRim[0]],
  ]);
  if (!lod) addEyes(builder, ray);

  const { start, length, halfWidth } = ray.tail;
  const tail = Array.from({ length: detail.tailParts + 1 }, (_, k): LimbPoint => {
    const t = k / detail.tailParts;
    return [0, 0.01 - 0.01 * t, ray.center - start - t * length, halfWidth * (1 - t) + 0.002, 0.8];
  });
  addLimb(builder, tail, { sides: detail.tailSides, part: FishPart.WHIP, data: () => [0, 1] });
  return builder.build();
}

/** Adds the upper (`side` 1) or lower half of the disc and returns its rim, from the nose on. */
function addSheet(
  builder: FishMeshBuilder,
  { outline, center, thickness, spread }: RayBody,
  { around, rings }: (typeof DETAIL)[number],
  side: 1 | -1,
): number[] {
  const middle = builder.v(
    0,
    side * thickness * (side > 0 ? 1 : 0.4),
    center,
    0.5 - center,
    FishPart.DISC,
    0,
    side,
  );
  const bulge = thickness * (side > 0 ? 1 : 0.45);
  const circles = Array.from({ length: rings }, (_, i) => {
    const share = (i + 1) / rings;
    return Array.from({ length: around }, (_, j) => {
      const angle = (side * 2 * Math.PI * j) / around;
      const radius = outlineRadius(outline, angle) * share;
      const x = radius * Math.sin(angle);
      const ahead = radius * Math.cos(angle);
      const height = bulge * Math.exp(-(x * x) / spread - (ahead / 0.28) ** 2) + 0.004 * (1 - share);
      const z = center + ahead;
      return builder.v(x, side * height, z, 0.5 - z, FishPart.DISC, Math.abs(x) / 0.5, side);
    });
  });
  builder.dome(middle, circles);
  return circles[rings - 1];
}

/** Distance from the middle to the disc's rim; the angle starts at the nose. */
export function outlineRadius(half: Outline, angle: number): number {
  const outline = [
    ...half,
    ...half
      .slice(1, -1)
      .map(([x, z]) => [-x, z] as const)
      .reverse(),
  ];
  const dx = Math.sin(angle);
  const dz = Math.cos(angle);
  let radius = 0;
  outline.forEach(([ax, az], k) => {
    const [bx, bz] = outline[(k + 1) % outline.length];
    const ex = bx - ax;
    const ez = bz - az;
    const across = dx * ez - dz * ex;
    if (Math.abs(across) < 1e-9) return;
    const along = (ax * dz - az * dx) / across;
    if (along < -1e-9 || along > 1 + 1e-9) return;
    radius = Math.max(radius, (ax * ez - az * ex) / across);
  });
  return radius;
}

function addEyes(builder: FishMeshBuilder, { center, thickness, eyes: [out, ahead] }: RayBody) {
  const z = center + ahead;
  for (const x of [out, -out]) {
    const bead: LimbPoint[] = [
      [x, 0.7 * thickness, z + 0.012, 0.004],
      [x, 0.85 * thickness, z, 0.013],
      [x, 0.9 * thickness, z - 0.012, 0.004],
    ];
    addLimb(builder, bead, { sides: 6, part: FishPart.EYE, data: () => [0, 0] });
  }
}
