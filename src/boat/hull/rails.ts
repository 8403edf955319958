import { type BufferGeometry, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { tubePart } from '../../render/parts/partShapes.ts';
import { type BoatBuilder, type BoatParts, FINISH } from '../boatParts.ts';
import type { HullLines } from '../HullLines.ts';
import { orientOutward } from '../partFaces.ts';
import { fanCap, ringStrip } from '../partSurfaces.ts';

const UP = new Vector3(0, 1, 0);
const CAP_RAIL = { rough: 0.32 } as const;
const RUB_RAIL = { rough: 0.35 } as const;

/**
 * Section of the cap rail between two breadths, as (breadth, height over the sheer): crowned, and with a lip on the
 * outside from which the water drips.
 */
function railProfile(inboard: number, outboard: number): [breadth: number, height: number][] {
  return [
    [inboard, -0.012],
    [inboard, 0.033],
    [inboard + 0.01, 0.043],
    [(inboard + outboard) / 2, 0.049],
    [outboard - 0.01, 0.043],
    [outboard, 0.033],
    [outboard, -0.026],
    [outboard - 0.018, -0.03],
  ];
}

/** The wood's grain runs along the rail, measured at its crown. */
function railStrip(profiles: readonly Vector3[][], closed: boolean): BufferGeometry {
  let length = 0;
  const along = profiles.map((profile, i) => {
    if (i) length += profile[3].distanceTo(profiles[i - 1][3]);
    return length;
  });
  return ringStrip(profiles, { closed, uvFn: (_point, i, _j, _u, v) => [along[i], v] });
}

function capEnds(parts: BoatParts, profiles: readonly Vector3[][], along: Vector3, options: object) {
  parts.add('wood', fanCap(profiles[0], along.clone().negate()), options);
  parts.add('wood', fanCap(profiles[profiles.length - 1], along), options);
}

/** Varnished rails on top of the hull's sides, which meet at the stem, and across the transom. */
export const buildCapRails: BoatBuilder = (parts, lines) => {
  const ahead = new Vector3(0, 0, 1);
  const overhang = 0.022;
  const inset = lines.shell + 0.03;
  for (const side of [1, -1]) {
    const profiles = Array.from({ length: 61 }, (_, k) => {
      const t = lerp(inset / lines.length, 1, 1 - (1 - k / 60) ** 1.25);
      const sheer = lines.sheerX(t);
      const atBow = k === 60;
      const profile = railProfile(Math.max(0, sheer - inset), atBow ? 0 : sheer + overhang);
      const z = lines.sheerZ(t) + (atBow ? 0.03 : 0);
      return profile.map(([x, y]) => new Vector3(side * Math.max(0, x), lines.sheerY(t) + y, z));
    });
    const fromCore = ({ x, y, z }: Vector3) => {
      const t = lines.tAtSheerZ(z);
      return new Vector3(x - side * (lines.sheerX(t) - 0.03), y - lines.sheerY(t) - 0.01, 0);
    };
    parts.add('wood', orientOutward(railStrip(profiles, true), fromCore, UP), CAP_RAIL);
    parts.add('wood', fanCap(profiles[0], ahead.clone().negate()), CAP_RAIL);
  }

  const width = lines.sheerX(0) + overhang;
  const sheer = lines.sheerY(0);
  const inner = lines.zAft + inset;
  const outer = lines.zAft - overhang;
  const profiles = Array.from({ length: 9 }, (_, k) =>
    railProfile(0, inner - outer).map(
      ([breadth, y]) => new Vector3(lerp(-width, width, k / 8), sheer + y, inner - breadth),
    ),
  );
  const fromCore = ({ y, z }: Vector3) => new Vector3(0, y - sheer - 0.01, z - (inner + outer) / 2);
  parts.add('wood', orientOutward(railStrip(profiles, true), fromCore, UP), CAP_RAIL);
  capEnds(parts, profiles, new Vector3(1, 0, 0), CAP_RAIL);
};

/** Depth under the sheer, half height, and how far the rub rail stands out from the hull and sinks into it. */
const RUB = { below: 0.07, height: 0.03, depth: 0.036, sunk: 0.006 } as const;
const HALF_ROUND = Array.from({ length: 7 }, (_, j) => ((j - 3) * Math.PI) / 6);

/** Half-round rails along the hull's sides, faced with steel, and across the transom. */
export const buildRubRails: BoatBuilder = (parts, lines) => {
  for (const side of [1, -1]) {
    const path = rubRailPath(lines, side);
    const rings = path.map(({ at, out }) =>
      HALF_ROUND.map(angle => {
        const point = at.clone().addScaledVector(out, RUB.depth * Math.cos(angle) - RUB.sunk);
        return point.setY(at.y + RUB.height * Math.sin(angle));
      }),
    );
    const outward = new Vector3(side, 0, 0);
    parts.add(
      'wood',
      orientOutward(railStrip(rings, false), () => outward, outward),
      RUB_RAIL,
    );
    capEnds(parts, rings, new Vector3(0, 0, 1), RUB_RAIL);
    // The strip's ends are let into the wood.
    const face = path.map(({ at, out }, k) => at.clone().addScaledVector(out, k % 50 ? 0.034 : 0.01));
    parts.add('fittings', tubePart(face, 0.0065, 64, 4), FINISH.stainless);
  }

  const width = lines.sheerX(0) + 0.015;
  const y = lines.sheerY(0) - RUB.below;
  const rings = Array.from({ length: 7 }, (_, k) =>
    HALF_ROUND.map(
      angle =>
        new Vector3(
          lerp(-width, width, k / 6),
          y + RUB.height * Math.sin(angle),
          lines.zAft - (RUB.depth * Math.cos(angle) - RUB.sunk),
        ),
    ),
  );
  const fromHull = ({ z }: Vector3) => new Vector3(0, 0, z - lines.zAft + 0.001);
  parts.add('wood', orientOutward(railStrip(rings, false), fromHull, new Vector3(0, 0, -1)), RUB_RAIL);
  capEnds(parts, rings, new Vector3(1, 0, 0), RUB_RAIL);
};

/** Points on the hull, with the level direction away from it. */
function rubRailPath(lines: HullLines, side: number): { at: Vector3; out: Vector3 }[] {
  const points = Array.from({ length: 51 }, (_, k) => {
    const t = lerp(0, 0.9995, 1 - (1 - k / 50) ** 1.25);
    const y = lines.sheerY(t) - RUB.below;
    return new Vector3(side * lines.halfBreadth(t, y), y, lines.zOnStation(t, y));
  });
  return points.map((at, k) => {
    const along = points[Math.min(50, k + 1)].clone().sub(points[Math.max(0, k - 1)]);
    return { at, out: new Vector3(side * along.z, 0, -side * along.x).normalize() };
  });
}
