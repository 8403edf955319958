import { lerp, seededRandom } from '../../src/math/numbers.ts';
import type { Canvas } from './Canvas.ts';
import { barnacle, drawScratches, ringScar, type Scratch } from './marks.ts';

/** How many marks of each kind a part bears. */
export interface Life {
  seed: number;
  /** Scratches of her own kind, and of rocks and the sea's floor. */
  scratches: number;
  /** Rows of teeth marks that run side by side. */
  rakes: number;
  rings: number;
}

/** What the years have written on her skin. */
export function paintScars(canvas: Canvas, { seed, scratches, rakes, rings }: Life) {
  const random = seededRandom(seed);
  const between = (from: number, to: number) => lerp(from, to, random());
  for (let i = 0; i < rings; i++) {
    const spot = { along: random(), around: random() };
    ringScar(canvas, spot, between(0.01, 0.03), 0.06 + 0.5 * random() ** 4);
  }
  const lines: Scratch[] = Array.from({ length: scratches }, () => ({
    along: random(),
    around: random(),
    direction: (random() < 0.2 ? Math.PI / 2 : 0) + between(-0.6, 0.6),
    bend: between(-0.6, 0.6),
    length: between(0.1, 0.4) + 0.7 * random() ** 5,
    strength: 0.05 + 0.4 * random() ** 5,
  }));
  for (let i = 0; i < rakes; i++) {
    const [along, around] = [between(0.1, 0.95), random()];
    const direction = between(-1.2, 1.2);
    const [bend, length, strength] = [between(-0.3, 0.3), between(0.2, 0.6), between(0.15, 0.5)];
    const [byAlong, byAround] = canvas.steps(canvas.texelAt({ along, around }));
    for (let tooth = 0; tooth < 5; tooth++) {
      const aside = 0.035 * tooth + between(-0.004, 0.004);
      lines.push({
        along: along - (aside * Math.sin(direction)) / byAlong.length / (canvas.width - 1),
        around: around + (aside * Math.cos(direction)) / byAround.length / (canvas.height - 1),
        direction,
        bend,
        length: length * between(0.7, 1),
        strength: strength * between(0.6, 1),
      });
    }
  }
  drawScratches(canvas, lines);
}

/** A colony of barnacles, densest in its middle: `spread` is its size along and around the part. */
export function settleBarnacles(
  canvas: Canvas,
  {
    along,
    around,
    spread,
    count,
    seed,
  }: { along: number; around: number; spread: [number, number]; count: number; seed: number },
) {
  const random = seededRandom(seed);
  const scatter = () => random() + random() - 1;
  for (let i = 0; i < count; i++) {
    const spot = { along: along + spread[0] * scatter(), around: around + spread[1] * scatter() };
    if (spot.along < 0.004 || spot.along > 0.996) continue;
    barnacle(canvas, spot, lerp(0.012, 0.032, random() ** 1.5));
  }
}
