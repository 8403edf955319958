import { type BufferGeometry, Vector3 } from 'three';
import { tubePart } from '../../render/parts/partShapes.ts';
import type { BoatBuilder } from '../boatParts.ts';
import { PATTERN } from '../partPatterns.ts';
import { trapFloor, trapSize } from './trapStack.ts';

interface RopeCoil {
  /** Where it lies. */
  x: number;
  y: number;
  z: number;
  turns: number;
  radius: number;
  /** Radius of the rope itself. */
  rope: number;
  phase: number;
  /** How far the loose end lies away, as a share of 40 cm. */
  loose?: number;
}

/** A coil as a hand lays it down: no turn lies quite on the one below. */
export function ropeCoil({ x, y, z, turns, radius, rope, phase, loose = 1 }: RopeCoil): BufferGeometry {
  const points = Array.from({ length: 12 * turns + 1 }, (_, k) => {
    const share = k / (12 * turns);
    const angle = (k / 12) * 2 * Math.PI + phase;
    const away = radius * (1 - 0.12 * share) + 0.012 * Math.sin(0.9 * k + 3 * phase);
    const height = rope + share * turns * rope * 1.35 + 0.004 * Math.sin(1.7 * k + phase);
    return new Vector3(x + Math.cos(angle) * away, y + height, z + Math.sin(angle) * away);
  });
  const last = points[points.length - 1];
  points.push(
    new Vector3(0.7 * last.x + 0.3 * x + 0.12 * loose, last.y - 0.01, last.z + 0.2 * loose),
    new Vector3(last.x + 0.35 * loose, y + rope, last.z + 0.4 * loose),
  );
  return tubePart(points, rope, 21 * turns + 10, 4);
}

/** One coil on the deck, and one on a trap. */
export const buildRopeCoils: BoatBuilder = (parts, { deckY }) => {
  const rope = { rough: 0.8, pattern: PATTERN.fittings.rope };
  const onDeck = { x: -0.5, y: deckY, z: -2.15, turns: 5, radius: 0.22, rope: 0.011, phase: 0.3 };
  parts.add('fittings', ropeCoil(onDeck), { color: 0xe4c235, ...rope });
  const y = deckY + trapFloor(0) + trapSize.height;
  const onTrap = { x: -0.68, y, z: -3.2, turns: 4, radius: 0.19, rope: 0.01, phase: 1.7, loose: 0.5 };
  parts.add('fittings', ropeCoil(onTrap), { color: 0x2f6f4f, ...rope });
};
