/*
 * Builds a standing trader as one merged geometry, with the feet at y = 0 and the face toward +z.
 * The given colours are laid over the usual ones and turned into looks for cloth, skin, apron and
 * hair. A loop then adds the paired parts for both sides, and a final chain adds what sits in the
 * middle before merging.
 */
import { type BufferGeometry, Vector3 } from 'three';
import type { PartOptions } from '../../render/parts/partKit.ts';
import {
  boxPart,
  cylinderPart,
  rodBetween,
  roundedBoxPart,
  spherePart,
} from '../../render/parts/partShapes.ts';
import { gamePropPatterns } from '../props/gamePropPatterns.ts';
import { PropParts } from './PropParts.ts';

/** Colours as typed, in sRGB. */
export interface VendorLook {
  skin: number;
  shirt: number;
  trousers: number;
  apron: number;
  hat: number;
  hair: number;
}

const USUAL_LOOK: VendorLook = {
  skin: 0x9a6a4a,
  shirt: 0x5d7a8c,
  trousers: 0x3f4a3c,
  apron: 0xd8b24a,
  hat: 0xc9a86a,
  hair: 0xb8b2a6,
};

const { cloth: clothPattern, skin: skinPattern } = gamePropPatterns;
/**
 * Boots, eyes and hat band keep these colours whatever look is passed in.
 */
const boots = { color: 0xe8e2d0, rough: 0.5 };
const eyes = { color: 0x1a1512, rough: 0.2 };
const hatBand = { color: 0x6b3a2a, rough: 0.8 };

/** A trader in boots, apron and hat, who faces +z and holds out both hands. */
export function buildVendorFigure(look: Partial<VendorLook> = {}): BufferGeometry {
  // Missing colours fall back to the usual ones, but a key that is present with the value
  // undefined would replace its default.
  const colors = { ...USUAL_LOOK, ...look };
  const cloth = (color: number): PartOptions => ({ color, rough: 0.9, pattern: clothPattern });
  const shirt = cloth(colors.shirt);
  const trousers = cloth(colors.trousers);
  const hat = cloth(colors.hat);
  const skin = { color: colors.skin, rough: 0.55, pattern: skinPattern };
  const apron = { color: colors.apron, rough: 0.45 };
  const hair = { color: colors.hair, rough: 0.9 };
  const parts = new PropParts();

  for (const s of [-1, 1]) {
    // Mirrors x alone, so one set of joints serves both arms. The upper arm ends at (0.25, 1.02,
    // 0.05), just where the forearm starts; move both together or the elbow comes apart.
    const at = (x: number, y: number, z: number) => new Vector3(x * s, y, z);
    parts
      .add(cylinderPart(0.075, 0.068, 0.36, 10), boots, 0.1 * s, 0.18, 0.01)
      .add(cylinderPart(0.068, 0.06, 0.08, 10), boots, 0.1 * s, 0.04, 0.05, 0, 0, 0, 1, 1, 1.5)
      .add(cylinderPart(0.085, 0.072, 0.48, 10), trousers, 0.1 * s, 0.6)
      .add(rodBetween(at(0.1, 1.3, 0.13), at(0.12, 1.36, -0.1), 0.012, 4), apron)
      .add(rodBetween(at(0.22, 1.3, 0), at(0.25, 1.02, 0.05), 0.055, 8, 0.05), shirt)
      .add(rodBetween(at(0.25, 1.02, 0.05), at(0.2, 0.92, 0.27), 0.045, 8, 0.04), skin)
      .add(spherePart(0.045, 8, 6), skin, 0.19 * s, 0.9, 0.31)
      .add(spherePart(0.025, 6, 5), skin, 0.105 * s, 1.55, 0, 0, 0, 0, 0.5, 1, 1)
      .add(spherePart(0.012, 6, 4), eyes, 0.04 * s, 1.58, 0.115);
  }
  // A ring from 99 to 153 degrees below the crown, open above and below. Its radius of 0.112 keeps
  // it just outside the head's 0.108.
  const hairBand = spherePart(0.112, 12, 8, 0, 2 * Math.PI, 0.55 * Math.PI, 0.3 * Math.PI);
  return parts
    .add(roundedBoxPart(0.38, 0.52, 0.24, 0.08, 3), shirt, 0, 1.1, -0.01, 0.06)
    .add(roundedBoxPart(0.36, 0.14, 0.22, 0.06, 2), trousers, 0, 0.86)
    .add(boxPart(0.34, 0.62, 0.012), apron, 0, 0.86, 0.125, 0.05)
    .add(boxPart(0.24, 0.24, 0.012), apron, 0, 1.2, 0.132, 0.08)
    .add(cylinderPart(0.055, 0.06, 0.1, 10), skin, 0, 1.41, 0.01)
    .add(spherePart(0.108, 14, 10), skin, 0, 1.55, 0.02, 0, 0, 0, 1, 1.12, 1.02)
    .add(spherePart(0.02, 6, 5), skin, 0, 1.54, 0.13, 0, 0, 0, 1, 1.4, 1)
    .add(hairBand, hair, 0, 1.55, 0.03)
    .add(cylinderPart(0.1, 0.115, 0.1, 16), hat, 0, 1.7, 0.01)
    .add(cylinderPart(0.26, 0.25, 0.015, 24), hat, 0, 1.655, 0.01, -0.05)
    .add(cylinderPart(0.118, 0.118, 0.025, 16), hatBand, 0, 1.67, 0.01)
    .merged();
}
