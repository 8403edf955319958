/*
 * Holds the measurements that the body, head and clothes are built from, so a change here reshapes
 * all of them together. Limbs are given for the side of positive x only, and users mirror them.
 */
import type { Features } from '../anatomy/head.ts';
import type { Physique } from '../anatomy/Physique.ts';

/** A wiry woman who is always on her feet. */
export const PHYSIQUE: Physique = {
  shoulder: [14.6, 134.5, -2.2],
  elbow: [27.6, 113.2, -3],
  wrist: [37.6, 93.6, 1.4],
  thigh: [8.3, 88.5, -0.5],
  knee: [9, 49, 0.6],
  ankle: [9.8, 9, -2],
  chest: { centre: [0, 125, -1.2], radii: [14, 15, 10.4] },
  belly: { centre: [0, 106, 0.6], radii: [12.6, 14, 10.6] },
  hips: { centre: [0, 92.5, -0.8], radii: [16.2, 12.5, 12.6] },
  arm: [5, 4.4, 3.9],
  leg: [9.6, 7.3, 6.2],
  neck: 5.5,
  trapezius: 3.6,
  bust: { centre: [6.2, 123, 7.6], radii: [6, 6.2, 5.2] },
  head: { origin: [0, 156, 1.8], scale: 1.13 },
  hand: 0.98,
};

/**
 * Sizes in the head's own space, before its scale: the plan multiplies the eye radius 2.04 by
 * 1.13.
 */
export const FEATURES: Features = {
  jawWidth: 5.75,
  chinLift: 1.9,
  chinRadius: 2.1,
  browRadius: 0.75,
  nose: 0.72,
  noseReach: 0.62,
  mouthWidth: 2.3,
  smile: 0.1,
  lipFullness: 0.7,
  mouthGap: 1.35,
  eyeRadius: 2.04,
  upperLid: 0.98,
  lowerLid: 0.62,
  ear: 0.82,
  neck: 3.8,
  age: 0.2,
};
