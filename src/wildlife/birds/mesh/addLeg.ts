import { BirdPart } from '../BirdPart.ts';
import type { BirdShape, Point } from '../BirdShape.ts';
import type { BirdMeshBuilder } from './BirdMeshBuilder.ts';

/** Radii at hip, knee and ankle, in those of the leg. */
const RINGS = [1.25, 1.1, 0.9];
const AROUND = 4;
const TOES = [-0.5, 0, 0.5];

/**
 * A tube without places: the shader draws it between the joints of the bird's pose. Its vertices hold their side
 * and joint, and in place of the normal the direction from the bone and the radius.
 */
export function addLeg(builder: BirdMeshBuilder, { legs }: BirdShape, side: 1 | -1) {
  const rings = RINGS.map((radius, joint) =>
    Array.from({ length: AROUND }, (_, j) => {
      const angle = Math.PI * (0.25 + j / 2);
      return builder.add({
        at: [side, joint, 0],
        folded: [0, 0, 0],
        part: BirdPart.LEG,
        normal: [Math.cos(angle), Math.sin(angle), radius],
        u: joint / 2,
        v: j / AROUND,
      });
    }),
  );
  const foot = footOutline(legs, side).map(folded =>
    builder.add({ at: [side, 3, 0], folded, part: BirdPart.LEG, normal: [0, 0, 0], u: 1, v: 0 }),
  );
  for (let k = 1; k < rings.length; k++) builder.tube(rings[k - 1], rings[k], true);
  for (let k = 2; k < foot.length; k++) builder.triangle(foot[0], foot[k - 1], foot[k], side < 0);
}

/** Heel and toes from the ankle, with the web's edge between them. */
function footOutline({ toe, web }: BirdShape['legs'], side: number): Point[] {
  const point = (angle: number, reach: number): Point => [
    Math.sin(side * angle) * reach,
    0,
    Math.cos(angle) * reach,
  ];
  const toes = TOES.flatMap(angle => {
    const tip = point(angle, toe * (angle === 0 ? 1.08 : 0.92));
    return [tip, point(angle + 0.25, toe * (0.22 + 0.55 * web))];
  });
  return [[0, 0, -0.12 * toe], ...toes.slice(0, -1)];
}
