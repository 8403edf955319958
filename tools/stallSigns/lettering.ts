/** Lengths in all the artwork are millimetres on the finished sign. */

export interface Lettering {
  x: number;
  y: number;
  size: number;
  text: string;
  colour: string;
  /** Colour and depth of the letters' painted sides. */
  side?: readonly [colour: string, depth: number];
  /** The text is spread or squeezed to this width. */
  width?: number;
  anchor?: 'start' | 'middle' | 'end';
  weight?: number;
  spacing?: number;
}

/** Sign painter's letters: the sides first, then the face. */
export function letter(options: Lettering): string {
  const { x, y, size, text, colour, side, width, anchor = 'middle', weight = 400, spacing = 0 } = options;
  const fit = width ? ` textLength="${width}" lengthAdjust="spacingAndGlyphs"` : '';
  const draw = (offset: number, fill: string) =>
    `<text x="${x + offset}" y="${y + offset}" font-size="${size}" font-weight="${weight}" text-anchor="${anchor}" letter-spacing="${spacing}" fill="${fill}"${fit}>${text}</text>`;
  const [sideColour, depth] = side ?? ['none', 0];
  const sides = Array.from({ length: depth }, (_, i) => draw(depth - i, sideColour));
  return sides.join('') + draw(0, colour);
}

/** A laid rope through points that lie about `thickness` / 2 apart. */
export function rope(
  points: readonly (readonly [x: number, y: number])[],
  thickness: number,
  colour: string,
): string {
  const half = thickness / 2;
  return points
    .slice(1)
    .map(([x, y], i) => {
      const [fromX, fromY] = points[i];
      const turn = (Math.atan2(y - fromY, x - fromX) * 180) / Math.PI;
      return `<path transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${turn.toFixed(1)})" d="M${-half * 0.7} ${half}C${-half * 0.1} ${half * 0.7} ${half * 0.1} ${-half * 0.7} ${half * 0.7} ${-half}" stroke="${colour}" stroke-width="${half * 0.62}" fill="none" stroke-linecap="round"/>`;
    })
    .join('');
}
