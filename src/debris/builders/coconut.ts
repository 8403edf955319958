/*
 * Builds coconuts and split husks from rings of points lofted into a skin, and lays them on the
 * ground. A few variants of each shape are made from hashes alone, while place, turn and size come
 * from the site's random stream. The order of those draws matters: one more or one less shifts all
 * the clutter that follows.
 */
import { Vector3 } from 'three';
import { cachedShape, type MeshData } from '../../render/kit/shapes/MeshData.ts';
import { valueNoise3 } from '../rocks/rockNoise.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { hash1, hash4 } from './hashes.ts';
import { loftRings } from './loftRings.ts';

const LENGTH = 0.25;
const RADIUS = 0.098;
const NUTS = 6;
const COLUMNS = 14;
const ROWS = 9;

/** Radius, depth and wall of half a husk. */
const HUSK = { radius: 0.085, depth: 0.075, wall: 0.022 } as const;
const HUSKS = 4;

const columnAngles = Array.from({ length: COLUMNS }, (_, j) => (2 * Math.PI * j) / COLUMNS);

/** A nut along y with the three ribs of its husk. */
export function coconutGeometry(variant: number): MeshData {
  return cachedShape(`coconut${variant}`, () => {
    const phase = 2 * Math.PI * hash1(3.3 * variant);
    const rings = Array.from({ length: ROWS + 1 }, (_, k) => {
      const t = k / ROWS;
      // The end rings shrink to 12%, and the sine below stays just above 0, so the tips nearly
      // close: about 1.9 mm of radius at the lower end.
      const end = k === 0 || k === ROWS ? 0.12 : 1;
      const radius = RADIUS * Math.sin(Math.PI * (0.015 + 0.97 * t)) ** 0.62 * (1.06 - 0.22 * t) * end;
      return columnAngles.map(angle => {
        // Three ridges of 7.5% that fade out toward both ends.
        const rib = 1 + 0.075 * Math.cos(3 * (angle + phase)) * Math.sin(Math.PI * t);
        // Sampling the noise on a circle lets the dents meet where the last column joins the
        // first.
        const dent = 1 + 0.03 * valueNoise3(2 * Math.cos(angle), 2 * Math.sin(angle), 3 * t, variant, hash4);
        const r = radius * rib * dent;
        return new Vector3(r * Math.cos(angle), LENGTH * (t - 0.5), r * Math.sin(angle));
      });
    });
    return loftRings(rings, {
      closed: true,
      uvOf: (j, k) => [(LENGTH * k) / ROWS, (2 * Math.PI * RADIUS * j) / COLUMNS],
    });
  });
}

interface CoconutOptions {
  scale?: number;
  /** 0 green to 1 grey; drawn if left out. */
  age?: number;
}

/** A coconut on its side, a little sunk in. */
export function addCoconut(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  { scale = 1, age }: CoconutOptions = {},
) {
  const size = scale * (0.85 + 0.3 * rand());
  // A given age skips this draw.
  const ripeness = age ?? rand();
  // A quarter turn lays the long axis flat, give or take 0.25 rad.
  const rz = Math.PI / 2 + (rand() - 0.5) * 0.5;
  const shape = coconutGeometry(Math.floor(NUTS * rand()));
  const ry = 2 * Math.PI * rand();
  const rx = (rand() - 0.5) * 0.3;
  const data = debrisData(rand(), DebrisKind.COCONUT, ripeness, 0.2 * size);
  // At size 1 the centre is 7.1 cm up, less than the radius of 9.8 cm, which sinks the nut.
  const y = ground(x, z) + RADIUS * size * 0.72;
  kit.part('nature', shape, x, y, z, { ry, rx, rz, sx: size, sy: size, sz: size, data });
}

/** Half a split husk: a cup that opens upward, its rim torn. */
export function huskGeometry(variant: number): MeshData {
  return cachedShape(`husk${variant}`, () => {
    const { radius, depth, wall } = HUSK;
    const floor = 0.8 * wall;
    const rings = Array.from({ length: 10 }, (_, k) => {
      const isOuter = k < 5;
      // Rings 0 to 4 climb the outside from the bottom to the rim, and 5 to 9 go back down the
      // inside: t runs 0 to 1, then 1 to 0.
      const t = isOuter ? k / 4 : 1 - (k - 5) / 4;
      const rise = 1 - Math.cos((t * Math.PI) / 2);
      const height = isOuter ? depth * rise : floor + (depth - floor) * rise;
      const isRim = k === 4 || k === 5;
      return columnAngles.map((angle, j) => {
        const reach = (isOuter ? radius : radius - wall) * Math.sin((t * Math.PI) / 2);
        const r = Math.max(0.002, reach * (1 + 0.04 * Math.cos(3 * angle)));
        // Both rim rings take the same hash for a column, so the edge tears by up to 6 mm without
        // changing its thickness.
        const torn = isRim ? 0.012 * (hash1(13 * variant + j) - 0.5) : 0;
        return new Vector3(r * Math.cos(angle), height + torn, r * Math.sin(angle));
      });
    });
    return loftRings(rings, {
      closed: true,
      uvOf: (j, k) => [0.02 * k, (2 * Math.PI * radius * j) / COLUMNS],
      // The outer rings face away from the axis, the inner ones toward it and a little up.
      outwardOf: (k, _j, { x, z }, out) => (k < 5 ? out.set(x, 0, z) : out.set(-x, 0.3, -z)),
    });
  });
}

export function addHusk({ kit, ground, rand }: DebrisSite, x: number, z: number) {
  const size = 0.85 + 0.35 * rand();
  const isOpen = rand() < 0.5;
  const shape = huskGeometry(Math.floor(HUSKS * rand()));
  const ry = 2 * Math.PI * rand();
  const rx = (isOpen ? 0 : Math.PI) + (rand() - 0.5) * 0.5;
  const rz = (rand() - 0.5) * 0.5;
  const sy = size * (0.8 + 0.3 * rand());
  const seed = rand();
  // Husks share the kind of the nuts but use 1.5 to 2, above a nut's 0 to 1.
  const data = debrisData(seed, DebrisKind.COCONUT, 1.5 + 0.5 * rand(), 0.17 * size);
  // An upturned husk has its bottom on top, so it is raised by nearly its depth of 0.075, and the
  // rim still digs in a little.
  const y = ground(x, z) + (isOpen ? -0.012 : 0.072 * size);
  kit.part('nature', shape, x, y, z, { ry, rx, rz, sx: size, sy, sz: size, data });
}
