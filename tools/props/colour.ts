/** Linear red, green and blue. */
export type Colour = readonly [r: number, g: number, b: number];

/** From six hexadecimal digits, as painters pick them. */
export function colour(hex: string): Colour {
  const [r, g, b] = [0, 2, 4].map(i => {
    return toLinear(Number.parseInt(hex.slice(i, i + 2), 16) / 255);
  });
  return [r, g, b];
}

/**
 * A share of 0 gives `from` and 1 gives `to`; shares outside that range run on past the ends, as
 * nothing clamps them.
 */
export function tint(from: Colour, to: Colour, share: number): Colour {
  return [
    from[0] + (to[0] - from[0]) * share,
    from[1] + (to[1] - from[1]) * share,
    from[2] + (to[2] - from[2]) * share,
  ];
}

export function toSrgb(linear: number): number {
  return linear < 0.0031308 ? 12.92 * linear : 1.055 * linear ** (1 / 2.4) - 0.055;
}

/**
 * Undoes toSrgb, straight near black and a power curve above: 0.5 becomes about 0.214.
 */
export function toLinear(srgb: number): number {
  return srgb < 0.04045 ? srgb / 12.92 : ((srgb + 0.055) / 1.055) ** 2.4;
}
