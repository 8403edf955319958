/*
 * Scatters seagrass over a disc as flat strips in one mesh. All 140 shoots are drawn first, at
 * each level alike, and the level then decides how many of them are built, with how many blades
 * and how wide. A shoot therefore keeps its place and lean from level to level, and coarser levels
 * make up for missing blades with broader ones.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import type { Random } from '../kit/random.ts';
import { addReefStrip } from './addReefStrip.ts';

interface Shoot {
  x: number;
  z: number;
  /** Manatee grass; the rest is turtle grass. */
  manatee: boolean;
  count: number;
  yaw: number;
  /**
   * Four draws per blade, used in order for length, width, lean and bend; the third also goes to
   * the strip as its rnd.
   */
  blades: readonly (readonly [number, number, number, number])[];
}

const SHOOTS = 140;
const LEVELS = [
  { shoots: 140, segments: 2, wider: 1, blades: 4 },
  { shoots: 46, segments: 1, wider: 1.45, blades: 2 },
  { shoots: 16, segments: 1, wider: 2.3, blades: 1 },
] as const;

/** A patch of seagrass two metres across. Every level shows the first of the same shoots. */
export function buildReefMeadow(rng: Random, lod: number): BufferGeometry {
  const shoots = Array.from({ length: SHOOTS }, () => drawShoot(rng));
  const builder = new ReefMeshBuilder();
  for (const shoot of shoots.slice(0, LEVELS[lod].shoots)) addShoot(builder, lod, shoot);
  return builder.build();
}

function drawShoot(rng: Random): Shoot {
  const azimuth = 2 * Math.PI * rng();
  // The square root spreads the shoots evenly over the area; without it they would crowd at the
  // centre.
  const distance = Math.sqrt(rng()) * 0.97;
  return {
    x: distance * Math.cos(azimuth),
    z: distance * Math.sin(azimuth),
    manatee: rng() < 0.2,
    count: 2 + Math.floor(3 * rng()),
    yaw: Math.PI * rng(),
    blades: Array.from({ length: 4 }, () => [rng(), rng(), rng(), rng()] as const),
  };
}

function addShoot(builder: ReefMeshBuilder, lod: number, { x, z, manatee, count, yaw, blades }: Shoot) {
  const level = LEVELS[lod];
  const shown = Math.min(count, level.blades);
  const side = new Vector3(Math.cos(yaw), 0, Math.sin(yaw));
  for (let blade = 0; blade < shown; blade++) {
    const [q1, q2, q3, q4] = blades[blade];
    // Centres the blades on the shoot: four stand at −1.5, −0.5, 0.5 and 1.5, a single one at 0.
    const place = blade - (shown - 1) / 2;
    const length = (manatee ? 0.22 : 0.1) + 0.26 * q1;
    const direction = new Vector3(0, 1, 0).addScaledVector(side, 0.14 * place + 0.1 * (q3 - 0.5)).normalize();
    addReefStrip(
      builder,
      new Vector3(x + 0.003 * place * side.x, -0.01, z + 0.003 * place * side.z),
      direction,
      side,
      {
        length,
        width: (manatee ? 0.0035 : 0.008 + 0.005 * q2) * level.wider,
        bend: (q4 - 0.3) * 0.35 * length * (place < 0 ? -1 : 1),
        segments: level.segments,
        rnd: q3,
      },
    );
  }
}
