import type { Quaternion } from 'three';
import type { ReefVariant } from '../organisms/buildReefVariants.ts';
import type { ReefKindName } from './kinds/reefKinds.ts';

/** One coral, rock or weed in its place. */
export interface ReefItem {
  name: ReefKindName;
  model: ReefVariant;
  /** The foot. */
  x: number;
  y: number;
  z: number;
  /** Uniform scale, and further factors along its own axes. */
  s: number;
  sx: number;
  sy: number;
  sz: number;
  q: Quaternion;
  /** 24-bit sRGB colours. */
  c1: number;
  c2: number;
  /** 0 to 1. */
  seed: number;
  /** Positive: how far it sways. Negative: how much its shape is warped. */
  flex: number;
  radius: number;
}
