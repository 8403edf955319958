import type { BufferGeometry } from 'three';
import { stallShapes } from './stallShapes.ts';

interface FloatShape {
  length: number;
  /** Of the hole's rim at both ends. */
  stub: number;
  /** By how much the middle is wider. */
  bulge: number;
  /** Share of the length over which each end is rounded. */
  shoulder: number;
  points: number;
  segments: number;
}

export const netFloatGeometry = () =>
  floatGeometry({ length: 0.19, stub: 0.014, bulge: 0.05, shoulder: 0.25, points: 13, segments: 14 });

export const smallFloatGeometry = () =>
  floatGeometry({ length: 0.15, stub: 0.012, bulge: 0.04, shoulder: 0.25, points: 13, segments: 12 });

export const fenderGeometry = () =>
  floatGeometry({ length: 0.5, stub: 0.01, bulge: 0.075, shoulder: 0.18, points: 15, segments: 16 });

/** Straight in its middle, round at its ends; along y. */
function floatGeometry({ length, stub, bulge, shoulder, points, segments }: FloatShape): BufferGeometry {
  const profile = Array.from({ length: points }, (_, i) => {
    const n = i / (points - 1);
    const end = Math.min(1, Math.min(n, 1 - n) / shoulder);
    return [stub + bulge * Math.sqrt(end * (2 - end)), (n - 0.5) * length] as const;
  });
  return stallShapes.lathe(profile, segments);
}
