/*
 * Holds the measures from which the body, the clothes and the head are built. Joints are given for
 * the side with positive x; users mirror them or take |x|.
 */
import type { Features } from '../anatomy/head.ts';
import type { Physique } from '../anatomy/Physique.ts';

/** A stout man who has lifted crates all his life. */
export const PHYSIQUE: Physique = {
  shoulder: [17, 136, -2.5],
  elbow: [31, 114.5, -3.4],
  wrist: [41, 92.3, 2],
  thigh: [8.8, 90, -0.5],
  knee: [10.8, 50, 0.6],
  ankle: [12, 9, -2],
  chest: { centre: [0, 127, -1.5], radii: [17, 17, 12.2] },
  belly: { centre: [0, 106, 3.6], radii: [17.6, 16.5, 16] },
  hips: { centre: [0, 93, -0.5], radii: [16.6, 12, 13] },
  arm: [6.5, 5.7, 4.7],
  leg: [9.8, 8, 7.2],
  neck: 7,
  trapezius: 5.2,
  head: { origin: [0, 158.5, 2.6], scale: 1.17 },
  hand: 1.12,
};

/**
 * In the head's own space, which PHYSIQUE.head scales: an eyeRadius of 1.98 becomes 1.98 × 1.17 ≈
 * 2.32 cm on the body.
 */
export const FEATURES: Features = {
  jawWidth: 6.5,
  chinLift: 0,
  chinRadius: 2.5,
  browRadius: 1.3,
  nose: 1.28,
  noseReach: 1,
  mouthWidth: 2.6,
  smile: 0.06,
  lipFullness: 0.7,
  mouthGap: 0.45,
  eyeRadius: 1.98,
  upperLid: 0.86,
  lowerLid: 0.6,
  ear: 0.98,
  neck: 5.6,
  age: 1,
};
