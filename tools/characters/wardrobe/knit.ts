const COLUMN = 1.05;
const ROW = 0.82;

/** Plain stitches laid flat, columns of Vs, from 0 between them to 1 on the yarn. */
export function plainKnit(across: number, along: number): number {
  const column = fraction(across / COLUMN) - 0.5;
  const row = fraction(along / ROW - 0.9 * Math.abs(column));
  const yarn = Math.abs(Math.sin(Math.PI * row)) ** 0.6;
  const gap = 1 - 0.85 * Math.exp(-((column / 0.09) ** 2));
  return yarn * gap * (0.35 + 0.65 * Math.sqrt(Math.cos(Math.PI * column)));
}

/** Ribs of stitches, for cuffs and collars. */
export function ribKnit(across: number, along: number): number {
  const rib = 0.5 + 0.5 * Math.cos((2 * Math.PI * across) / 1.25);
  return rib ** 0.7 * (0.8 + 0.2 * Math.abs(Math.sin((Math.PI * along) / 0.6)));
}

function fraction(x: number): number {
  return x - Math.floor(x);
}
