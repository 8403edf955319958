import type { BufferGeometry } from 'three';
import type { PartOptions } from '../../render/parts/partKit.ts';
import { cylinderPart, spherePart } from '../../render/parts/partShapes.ts';
import type { ForageKind } from '../GameWorld.ts';
import { gamePropPatterns } from '../props/gamePropPatterns.ts';
import { PropParts } from './PropParts.ts';

interface ForageEntry {
  /** How often it is found, next to the others. */
  weight: number;
  energy: number;
  /** Dollars. */
  value: number;
  /** Metres. */
  size: number;
  look: PartOptions;
  build(size: number, look: PartOptions): BufferGeometry;
}

/** What the sea leaves on the beach. */
export const forageTable: Readonly<Record<ForageKind, ForageEntry>> = {
  coconut: {
    weight: 3,
    energy: 25,
    value: 5,
    size: 0.18,
    look: { color: 0x6a4a26, rough: 0.65 },
    build: (size, look) =>
      new PropParts().add(spherePart(size, 8, 6), look, 0, 0, 0, 0, 0, 0, 1, 1.1, 0.95).merged(),
  },
  shell: {
    weight: 4,
    energy: 6,
    value: 3,
    size: 0.07,
    look: { color: 0xe8d6b8, rough: 0.4 },
    build: (size, look) =>
      new PropParts()
        .add(spherePart(size, 8, 5, 0, 2 * Math.PI, 0, 0.55 * Math.PI), look, 0, 0, 0, 0, 0, 0, 1, 0.5, 1)
        .merged(),
  },
  coral: {
    weight: 2,
    energy: 10,
    value: 8,
    size: 0.12,
    look: { color: 0xcc7050, rough: 0.85 },
    build(size, look) {
      const parts = new PropParts();
      for (let k = 0; k < 4; k++) {
        const angle = (k * Math.PI) / 2;
        const [x, z] = [0.6 * size * Math.cos(angle), 0.6 * size * Math.sin(angle)];
        parts.add(spherePart(0.55 * size, 6, 5), look, x, 0.35 * size, z, 0, angle);
      }
      return parts.merged();
    },
  },
  driftwood: {
    weight: 2,
    energy: 0,
    value: 12,
    size: 0.55,
    look: { color: 0x7a6244, rough: 0.88, pattern: gamePropPatterns.woodX },
    // Washed up, it lies.
    build: (size, look) =>
      new PropParts()
        .add(cylinderPart(0.5 * size, 0.6 * size, 1.6 * size, 8), look, 0, 0, 0, 0, 0, Math.PI / 2)
        .merged(),
  },
};
