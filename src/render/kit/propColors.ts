import { Color } from 'three';

/** Linear red, green and blue; above 1 it brightens what the material shows. */
export type Rgb = readonly [r: number, g: number, b: number];

/** A 24-bit sRGB colour in linear light. */
export function hexColor(hex: number): Rgb {
  const { r, g, b } = new Color(hex);
  return [r, g, b];
}

export function scaleColor([r, g, b]: Rgb, factor: number): Rgb {
  return [r * factor, g * factor, b * factor];
}

export const propPalette = {
  iron: hexColor(0x1d1c1b),
  galv: hexColor(0x9aa0a2),
  rubber: hexColor(0x141414),
  brass: hexColor(0xb08d4a),
  rope: hexColor(0xb49a6c),
  ropeDark: hexColor(0x7d6a4a),
  ropeBlue: hexColor(0x3e6f8e),
  white: hexColor(0xf2efe6),
  glassWarm: hexColor(0xfff0d0),
  orange: hexColor(0xe8622a),
  red: hexColor(0xc23b2e),
  yellow: hexColor(0xf0c23a),
  green: hexColor(0x3f7f55),
  blue: hexColor(0x2f6fa8),
  black: hexColor(0x202020),
  fishSilver: hexColor(0x9aa6ad),
  fishDry: hexColor(0x8a6a45),
  straw: hexColor(0xc9b27a),
} as const;
