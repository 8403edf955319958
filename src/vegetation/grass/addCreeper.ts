/*
 * Lays a creeping vine through a slot of the grass patch. A heading that wanders at random yields
 * the points, which become a thin ribbon; leaves are then set along them, and a flower near the
 * middle. Positions are relative to the slot, whose x and z travel separately with each vertex.
 */
import { GrassBladeKind, type GrassMeshBuilder } from './GrassMeshBuilder.ts';

type Point = readonly [x: number, y: number, z: number];

const POINTS = 12;
const STEP = 0.19;
/** Where the outlines have their corners, from the tip on: a leaf's lie close about its notch. */
const LEAF_ANGLES = [0, 0.42, 1.4, 2.7, 3.58, 4.88, 5.86];
const FLOWER_ANGLES = Array.from({ length: 10 }, (_, k) => (2 * Math.PI * k) / 10);

/** A vine on the ground with leaves on both sides and one flower. */
export function addCreeper(mesh: GrassMeshBuilder, x: number, z: number, random: () => number) {
  const slot = [x, z, random(), 2] as const;
  let heading = random() * 2 * Math.PI;
  // Eleven steps of 0.19 m make 2.09 m, so a start 1.1 m back leads the vine roughly through the
  // slot's middle.
  let px = -1.1 * Math.cos(heading);
  let pz = -1.1 * Math.sin(heading);
  const vine: Point[] = [];
  for (let k = 0; k < POINTS; k++) {
    vine.push([px, 0.01, pz]);
    heading += (random() - 0.5) * 0.5;
    px += Math.cos(heading) * STEP;
    pz += Math.sin(heading) * STEP;
  }
  mesh.ribbon(slot, GrassBladeKind.CREEPER, vine, 0.005, random());

  for (let k = 1; k < POINTS; k++) {
    const [lx, , lz] = vine[k];
    const along = Math.atan2(lz - vine[k - 1][2], lx - vine[k - 1][0]);
    // Leaves alternate between the sides and point 0.7 to 1.2 radians away from the vine's
    // direction.
    const azimuth = along + (k % 2 ? 1 : -1) * (0.7 + 0.5 * random());
    // Leaves shrink toward both ends: the second factor is 1 at k = 6 and about 0.7 at k = 1 and k
    // = 11.
    const size = (0.05 + 0.03 * random()) * (0.6 + 0.4 * Math.sin((Math.PI * k) / POINTS));
    const direction = [Math.cos(azimuth), Math.sin(azimuth)] as const;
    mesh.fan(slot, GrassBladeKind.CREEPER, {
      center: [lx + direction[0] * 0.9 * size, lz + direction[1] * 0.9 * size],
      radius: size,
      direction,
      lift: 0.3 + 0.3 * random(),
      angles: LEAF_ANGLES,
      outline: leafOutline,
      rnd: random(),
      y: 0.015,
    });
  }

  const [fx, , fz] = vine[3 + Math.floor(4 * random())];
  mesh.fan(slot, GrassBladeKind.FLOWER, {
    center: [fx + 0.03, fz + 0.03],
    radius: 0.036,
    direction: [1, 0],
    lift: 1.4,
    angles: FLOWER_ANGLES,
    // The ten corners are 36° apart, so the cosine alternates between 1 and −1 and the radius
    // between 1 and 0.64: five petals.
    outline: angle => 0.82 + 0.18 * Math.cos(5 * angle),
    rnd: random(),
    y: 0.07,
    heightFraction: 0.2,
  });
}

/** Notched at its tip. */
function leafOutline(angle: number): number {
  // The angle from the tip, whichever way round, makes the notch symmetrical. The share is 0.62 at
  // the tip and already 0.91 at 0.42 radians.
  const t = Math.min(angle, 2 * Math.PI - angle);
  return 1 - 0.38 * Math.exp(-(t * t) / 0.12) - 0.15 * Math.sin(angle / 2) ** 8;
}
