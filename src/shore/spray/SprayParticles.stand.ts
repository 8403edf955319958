import { Vector3 } from 'three';
import type { Stand } from '../../testing/Stand.ts';
import { SprayKind } from './SprayParticles.ts';

/** Drops, strands, a white cloud, a clear sheet and mist, from left to right. */
const FOUNTAINS = [
  { kind: SprayKind.DROPLET, size: 0.004, speed: 5, count: 40, spread: 0.8 },
  { kind: SprayKind.LIGAMENT, size: 0.012, speed: 5, count: 15, spread: 0.8 },
  { kind: SprayKind.SPRAY, size: 0.16, speed: 5, count: 3, spread: 0.8 },
  { kind: SprayKind.SHEET, size: 0.22, speed: 4, count: 3, spread: 0.5 },
  { kind: SprayKind.MIST, size: 0.5, speed: 2, count: 1, spread: 0.4 },
];

const from = new Vector3();
const velocity = new Vector3();

/** A fountain of each kind on the open sea. */
export default {
  water: true,
  size: 7,
  lookAt: [0, 1, 0],
  place({ need }) {
    const spray = need('spray');
    return {
      update() {
        FOUNTAINS.forEach(({ kind, size, speed, count, spread }, i) => {
          spray.emit(from.set(2 * i - 4, 0.3, 0), velocity.set(0, speed, 0), count, size, kind, { spread });
        });
      },
    };
  },
} satisfies Stand;
