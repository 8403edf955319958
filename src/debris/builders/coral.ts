/*
 * Lays down pieces of dead coral, either a squashed stone shape as a head or a tapered tube with
 * one to three twigs. Seed and bleach are drawn before that choice, so both forms use the stream
 * alike up to there.
 */
import { Vector3 } from 'three';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { taperedTube } from './loftRings.ts';
import { stoneGeometry } from './stone.ts';

interface CoralOptions {
  /** A rounded head in place of a branch. */
  head?: boolean;
  /** Drawn if left out. */
  bleach?: number;
}

/** A piece of dead coral: mostly a broken branch, now and then a head. */
export function addCoralPiece(
  site: DebrisSite,
  x: number,
  z: number,
  size: number,
  { head, bleach }: CoralOptions = {},
) {
  const { kit, ground, rand } = site;
  const seed = rand();
  const bleached = bleach ?? 0.6 + 0.4 * rand();
  // Asking for a head skips the draw.
  if (!(head || rand() < 0.15)) {
    addBranch(site, x, z, size, seed, bleached);
    return;
  }
  const shape = stoneGeometry(Math.floor(12 * rand()));
  // The added 2 marks a head. `castsShadow` in assembleDebris.ts wants at least 2, so a head of
  // 0.15 m or more casts a shadow, while a branch with a drawn bleach of at most 1 doesn't.
  kit.part('nature', shape, x, ground(x, z) + 0.25 * size, z, {
    ry: 2 * Math.PI * rand(),
    sx: 0.5 * size,
    sy: 0.38 * size,
    sz: 0.45 * size,
    data: debrisData(seed, DebrisKind.CORAL, bleached + 2, size),
  });
}

function addBranch(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  size: number,
  seed: number,
  bleach: number,
) {
  const data = debrisData(seed, DebrisKind.CORAL, bleach, size);
  const azimuth = 2 * Math.PI * rand();
  const radius = size * (0.07 + 0.04 * rand());
  // The axis lies lower than one radius, which beds the tube in by a fifth of it.
  const y = ground(x, z) + 0.8 * radius;
  const path = [-1 / 2, -1 / 6, 1 / 6, 1 / 2].map(
    (share, k) =>
      new Vector3(
        x + share * size * Math.cos(azimuth),
        k === 1 ? y + 0.3 * radius : y,
        z + share * size * Math.sin(azimuth),
      ),
  );
  const radii = [radius, 1.05 * radius, 0.95 * radius, 0.7 * radius];
  // The path is already in world coordinates, hence no offset.
  kit.part('nature', taperedTube(path, radii, 8), 0, 0, 0, { data });

  const branches = 1 + Math.floor(3 * rand());
  for (let branch = 0; branch < branches; branch++) {
    // Picks one of the two inner points, so twigs never sprout from the broken ends.
    const { x: fx, y: fy, z: fz } = path[1 + Math.floor(2 * rand())];
    const spread = 0.5 + 0.6 * rand();
    const away = azimuth + (rand() < 0.5 ? spread : -spread);
    const length = size * (0.25 + 0.3 * rand());
    // From −0.12 to 0.28 of the length, so most twigs bend upward; the squared share below lets
    // them start level.
    const rise = (rand() - 0.3) * 0.4 * length;
    const twig = [0, 0.5, 1].map(
      share =>
        new Vector3(
          fx + share * length * Math.cos(away),
          fy + share * share * rise,
          fz + share * length * Math.sin(away),
        ),
    );
    kit.part('nature', taperedTube(twig, [0.8 * radius, 0.72 * radius, 0.5 * radius], 7), 0, 0, 0, { data });
  }
}
