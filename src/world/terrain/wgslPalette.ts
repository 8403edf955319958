import { wgslFloat } from '../../gpu/wgslText.ts';

/** Named sRGB colours, each component 0..1. */
export type Palette = Readonly<Record<string, readonly [r: number, g: number, b: number]>>;

const toLinear = (c: number) => (c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4);

const nineDigits = (value: number) => wgslFloat(Number(value.toPrecision(9)));

/** An sRGB colour as a linear WGSL literal. */
export function wgslSrgbColor(r: number, g: number, b: number): string {
  return `vec3f(${[r, g, b].map(c => nineDigits(toLinear(c))).join(', ')})`;
}

/** Colours as one reads them elsewhere, such as 0x7a1d15. */
export function hexPalette(colors: Readonly<Record<string, number>>): Palette {
  const channels = (hex: number) => [hex >> 16, (hex >> 8) & 255, hex & 255].map(c => c / 255);
  return Object.fromEntries(
    Object.entries(colors).map(([name, hex]) => {
      const [r, g, b] = channels(hex);
      return [name, [r, g, b] as const];
    }),
  );
}

/** Rotates a 2D vector expression counter-clockwise, without a sine in the shader. */
export function wgslRotate2(expression: string, angle: number): string {
  const c = nineDigits(Math.cos(angle));
  const s = Math.sin(angle);
  return `(mat2x2f(${c}, ${nineDigits(s)}, ${nineDigits(-s)}, ${c}) * (${expression}))`;
}

/** One constant per colour, named by the prefix and the colour's key. */
export function wgslConstBlock(prefix: string, palette: Palette): string {
  return Object.entries(palette)
    .map(([key, color]) => `const ${prefix}${key}: vec3f = ${wgslSrgbColor(...color)};`)
    .join('\n');
}
