import { CatmullRomCurve3, Vector3 } from 'three';
import type { TerrainData } from '../../terrain/TerrainData.ts';

export type Ground = Pick<TerrainData, 'heightAt'>;

/** Metres between samples; a plank lies on each. */
export const STEP = 0.2;

export interface BoardwalkSample {
  /** On the centre line, at height 0. */
  p: Vector3;
  /** Level direction of the walk. */
  tan: Vector3;
  /** Its side, turned to the right. */
  nx: number;
  nz: number;
  /** Highest and lowest ground across the walk. */
  g: number;
  gLow: number;
  yaw: number;
}

/** Points every 20 cm along a smooth curve, with the ground beneath them. */
export function sampleWalk(
  ground: Ground,
  points: readonly (readonly [x: number, z: number])[],
  width: number,
) {
  const curve = new CatmullRomCurve3(points.map(([x, z]) => new Vector3(x, 0, z)));
  const length = curve.getLength();
  const steps = Math.floor(length / STEP);
  if (steps < 1) throw new Error(`boardwalk: ${length.toFixed(2)} m is too short for a plank`);
  const across = [-(width / 2 + 0.1), -width / 4, 0, width / 4, width / 2 + 0.1];
  const samples = Array.from({ length: steps + 1 }, (_, i): BoardwalkSample => {
    const p = curve.getPointAt(i / steps);
    const tan = curve
      .getTangentAt(i / steps)
      .setY(0)
      .normalize();
    const nx = -tan.z;
    const nz = tan.x;
    const heights = across.map(offset => ground.heightAt(p.x + offset * nx, p.z + offset * nz));
    return {
      p,
      tan,
      nx,
      nz,
      g: Math.max(...heights),
      gLow: Math.min(...heights),
      yaw: Math.atan2(tan.x, tan.z),
    };
  });
  return { samples, length };
}

/** Heights of the deck: over the ground's bumps, not into its hollows, and level with the steps it starts from. */
export function deckProfile(samples: readonly BoardwalkSample[], lift: number, startY?: number): number[] {
  const around = (i: number, reach: number): [from: number, end: number] => [
    Math.max(0, i - reach),
    Math.min(samples.length, i + reach + 1),
  ];
  let deck = samples.map((_, i) => Math.max(...samples.slice(...around(i, 4)).map(({ g }) => g)) + lift);
  for (let pass = 0; pass < 3; pass++) {
    const last = deck;
    deck = samples.map(({ g }, i) => {
      const near = last.slice(...around(i, 6));
      return Math.max(g + 0.12, near.reduce((sum, y) => sum + y, 0) / near.length);
    });
  }
  if (startY === undefined) return deck;
  return deck.map((y, i) => {
    const t = i / 12;
    return t > 1 ? y : Math.max(samples[i].g + 0.1, startY * (1 - t) + y * t);
  });
}
