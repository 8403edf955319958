import { clamp, lerp } from '../math/numbers.ts';

/** "#rrggbb" in lower case from a number or a text; what can't be read is black. */
export function normalizeHex(value: unknown): string {
  if (typeof value === 'number' && Number.isFinite(value)) {
    return `#${(value & 0xffffff).toString(16).padStart(6, '0')}`;
  }
  let digits = String(value).trim().replace(/^#/, '').toLowerCase();
  if (/^[0-9a-f]{3}$/.test(digits)) digits = digits.replace(/./g, digit => digit + digit);
  return /^[0-9a-f]{6}$/.test(digits) ? `#${digits}` : '#000000';
}

export function hexToRgb(color: unknown): [number, number, number] {
  const bits = Number.parseInt(normalizeHex(color).slice(1), 16);
  return [bits >> 16, (bits >> 8) & 255, bits & 255];
}

export function rgbToHex(r: number, g: number, b: number): string {
  const byte = (x: number) => clamp(Math.round(x), 0, 255).toString(16).padStart(2, '0');
  return `#${byte(r)}${byte(g)}${byte(b)}`;
}

/** Linear blend of the two colours' bytes; t = 0 gives `a`. */
export function mixHex(a: string, b: string, t: number): string {
  const [r0, g0, b0] = hexToRgb(a);
  const [r1, g1, b1] = hexToRgb(b);
  return rgbToHex(lerp(r0, r1, t), lerp(g0, g1, t), lerp(b0, b1, t));
}
