import { wgslFloat } from '../gpu/wgslText.ts';

type SrgbFractions = readonly [r: number, g: number, b: number];

/** Named sRGB colours, each component 0..1. */
export type Palette = Readonly<Record<string, SrgbFractions>>;

/** Named 24-bit sRGB colours. */
export type HexPalette = Readonly<Record<string, number>>;

const toLinear = (c: number) => (c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4);

const nineDigits = (value: number) => wgslFloat(Number(value.toPrecision(9)));

/** An sRGB colour as a linear WGSL literal. */
export function wgslSrgbColor(r: number, g: number, b: number): string {
  return `vec3f(${[r, g, b].map(c => nineDigits(toLinear(c))).join(', ')})`;
}

/** A 24-bit sRGB colour as a linear WGSL literal. */
export function wgslHexColor(hex: number): string {
  return wgslSrgbColor((hex >> 16) / 255, ((hex >> 8) & 255) / 255, (hex & 255) / 255);
}

/** Rotates a 2D vector expression counter-clockwise, without a sine in the shader. */
export function wgslRotate2(expression: string, angle: number): string {
  const c = nineDigits(Math.cos(angle));
  const s = Math.sin(angle);
  return `(mat2x2f(${c}, ${nineDigits(s)}, ${nineDigits(-s)}, ${c}) * (${expression}))`;
}

/** One constant per colour, named by the prefix and the colour's key. */
export function wgslConstBlock(prefix: string, palette: Palette | HexPalette): string {
  return Object.entries<number | SrgbFractions>(palette)
    .map(([key, color]) => {
      const literal = typeof color === 'number' ? wgslHexColor(color) : wgslSrgbColor(...color);
      return `const ${prefix}${key}: vec3f = ${literal};`;
    })
    .join('\n');
}
