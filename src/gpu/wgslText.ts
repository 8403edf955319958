import { Color, SRGBColorSpace } from 'three';

/** Writes a number as a WGSL float literal. */
export function wgslFloat(value: number): string {
  const text = String(value);
  return /[.e]/.test(text) ? text : `${text}.0`;
}

/** Declares a constant for each number, named by the prefix and its own name. */
export function wgslNumbers(numbers: Readonly<Record<string, number>>, prefix = ''): string {
  return Object.entries(numbers)
    .map(([name, value]) => `const ${prefix}${name}: f32 = ${wgslFloat(value)};`)
    .join('\n');
}

/** Writes an sRGB colour as the linear one that shaders compute with. */
export function linearColorWgsl([r, g, b]: readonly [number, number, number]): string {
  const linear = new Color().setRGB(r, g, b, SRGBColorSpace);
  return `vec3f(${linear
    .toArray()
    .map(channel => channel.toFixed(6))
    .join(', ')})`;
}
