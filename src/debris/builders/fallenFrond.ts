/*
 * Builds a palm frond on the ground from a midrib tube, a flat sheath behind its base and two rows
 * of leaflets. The midrib is laid first, because leaflets take their roots and directions from its
 * points and headings. Each piece samples the ground for itself, so the frond follows uneven
 * terrain. All pieces share one seed, shifted for each leaflet pair, and draw from the same `rand`
 * in a fixed order.
 */
import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { loftRings, orientUpward, taperedTube } from './loftRings.ts';

interface FrondOptions {
  /** Drawn if left out. */
  dry?: number;
  /**
   * Scales how far the midrib rises off the ground; at 1 the rise peaks near 0.06 m, at 0 it lies
   * flat.
   */
  arch?: number;
  /** On each side. */
  leaflets?: number;
  /** The share of leaflets that it has lost. */
  broken?: number;
}

/** Points of the midrib, with the way that it heads from each. */
interface Rachis {
  points: Vector3[];
  headings: number[];
}

/**
 * Counts segments, so the midrib has one point more than this.
 */
const JOINTS = 9;
/** Widths of a leaflet from its foot to its tip. */
const LEAFLET = [0.55, 1, 0.7, 0.1] as const;
const SHEATH_TINT: Rgb = [0.85, 0.8, 0.75];

/** A dry palm frond that lies on the ground, from its torn base at the given point along the yaw. */
export function addFallenFrond(
  site: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  length: number,
  { dry, arch = 1, leaflets = 26, broken = 0.25 }: FrondOptions = {},
) {
  const { kit, rand } = site;
  const seed = rand();
  const dryness = dry ?? 0.5 + 0.5 * rand();
  const bend = (rand() - 0.5) * 0.5;
  const radii = Array.from({ length: JOINTS + 1 }, (_, i) => 0.035 * (1 - (0.85 * i) / JOINTS) + 0.004);
  const rachis = layRachis(site, x, z, yaw, length, { radii, bend, arch });
  const frondData = (size: number, shift = 0, dried = dryness) =>
    debrisData(seed + shift, DebrisKind.FROND, dried, size);
  kit.part('nature', taperedTube(rachis.points, radii, 4), 0, 0, 0, { data: frondData(0.3) });
  addSheath(site, x, z, yaw, frondData(0.4));

  for (let leaf = 0; leaf < leaflets; leaf++) {
    for (const side of [-1, 1]) {
      // A lost leaflet spends only this one draw, so changing `broken` also alters the leaflets
      // after it.
      if (rand() < broken) continue;
      const shape = layLeaflet(site, rachis, length, 0.12 + (0.86 * leaf) / leaflets, side, leaf);
      const dried = Math.min(1, dryness + (rand() - 0.5) * 0.3);
      kit.part('nature', shape, 0, 0, 0, { data: frondData(0.4, 0.07 * leaf, dried) });
    }
  }
}

function layRachis(
  { ground, rand }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  length: number,
  { radii, bend, arch }: { radii: readonly number[]; bend: number; arch: number },
): Rachis {
  const headings: number[] = [];
  let heading = yaw;
  let px = x;
  let pz = z;
  const points = radii.map((radius, i) => {
    // The rise is zero at the base, greatest around joints 3 and 4, and gone from joint 7 on,
    // where 1.3 * 7 / 9 passes 1; the tip therefore rests on the ground.
    const rise = 0.06 * Math.sin(Math.PI * Math.min(1, (1.3 * i) / JOINTS)) * arch;
    const point = new Vector3(px, ground(px, pz) + 0.8 * radius + rise, pz);
    headings.push(heading);
    heading += bend / JOINTS + (rand() - 0.5) * 0.12;
    px += (length / JOINTS) * Math.cos(heading);
    pz -= (length / JOINTS) * Math.sin(heading);
    return point;
  });
  return { points, headings };
}

/** The broad foot with which the frond held on to its palm. */
function addSheath(
  { kit, ground }: DebrisSite,
  x: number,
  z: number,
  yaw: number,
  data: ReturnType<typeof debrisData>,
) {
  const cos = Math.cos(yaw);
  const sin = Math.sin(yaw);
  // Rows run from 0.25 m behind the base, 0.16 m to each side, up to the base itself, where the
  // half width narrows to 0.048 m.
  const rows = [0, 0.5, 1].map(f => {
    const back = 0.25 * (f - 1);
    return [-1, 0, 1].map(side => {
      const across = side * 0.16 * (1 - 0.7 * f);
      const px = x + back * cos + across * sin;
      const pz = z - back * sin + across * cos;
      return new Vector3(px, ground(px, pz) + (side ? 0.012 : 0.03), pz);
    });
  });
  const uvOf = (column: number, row: number) => [0.12 * row, 0.08 * column] as const;
  const shape = orientUpward(loftRings(rows, { closed: false, uvOf }));
  kit.part('nature', shape, 0, 0, 0, { tint: SHEATH_TINT, data });
}

/** One leaflet: it drops from the midrib to the ground and lies there. */
function layLeaflet(
  { ground, rand }: DebrisSite,
  { points, headings }: Rachis,
  frond: number,
  at: number,
  side: number,
  leaf: number,
) {
  // The cap keeps `joint + 1` a valid index even at the very tip. For example, 0.5 gives 4.5, so
  // the root lies halfway between points 4 and 5.
  const joint = Math.min(JOINTS - 1, Math.floor(at * JOINTS));
  const root = points[joint].clone().lerp(points[joint + 1], at * JOINTS - joint);
  // Leaflets are longest at 0.4 of the way along and shorten toward both ends.
  const fullLength = frond * (0.34 - 0.2 * Math.abs(at - 0.4)) * (0.6 + 0.5 * rand());
  const length = fullLength * (rand() < 0.15 ? 0.4 : 1);
  let heading = headings[joint] + side * (0.6 + 0.35 * rand());
  const width = 0.036 + 0.014 * rand();
  let px = root.x;
  let pz = root.z;
  const rows = [0, 1, 2, 3].map(row => {
    const f = row / 3;
    const rowWidth = width * LEAFLET[row];
    // Three heights, 2 mm apart, keep neighbouring leaflets that overlap from lying in the same
    // plane.
    const lying = ground(px, pz) + 0.006 + 0.002 * (leaf % 3);
    // Most of the drop happens by row 1, where 2.5 / 3 is about 0.83, and row 2 is fully down. The
    // maximum keeps a leaflet above ground that rises higher than its root.
    const dropped = row
      ? Math.max(lying, lerp(root.y, lying, Math.min(1, 2.5 * f)))
      : Math.max(root.y, lying);
    const y = dropped + 0.15 * rowWidth;
    const acrossX = (Math.sin(heading) * rowWidth) / 2;
    const acrossZ = (Math.cos(heading) * rowWidth) / 2;
    const pair = [new Vector3(px - acrossX, y, pz - acrossZ), new Vector3(px + acrossX, y, pz + acrossZ)];
    // Subtracting 0.3 rather than 0.5 biases the curl, so leaflets tend to bend further away from
    // the midrib.
    heading += side * (rand() - 0.3) * 0.2;
    px += (length / 3) * Math.cos(heading);
    pz -= (length / 3) * Math.sin(heading);
    return pair;
  });
  const uvOf = (column: number, row: number) => [(length * row) / 3, width * column] as const;
  return orientUpward(loftRings(rows, { closed: false, uvOf }));
}
