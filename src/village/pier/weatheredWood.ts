import type { Rgb } from '../../render/kit/propColors.ts';
import { type VertexData, woodData } from '../../render/kit/vertexData.ts';
import type { RandomStream } from '../RandomStream.ts';

interface WoodLook {
  tint: Rgb;
  data: VertexData;
}

/** Sea-worn timber: no two pieces have one tone. */
export function weatheredTint(rand: RandomStream): Rgb {
  let b = rand.range(0.84, 1.1);
  const oddity = rand.next();
  if (oddity < 0.1) b *= rand.range(0.7, 0.82);
  else if (oddity > 0.94) b *= rand.range(1.1, 1.2);
  const warmth = rand.range(-0.02, 0.06);
  return [b * (1 + warmth), b, b * (1 - 1.2 * warmth)];
}

/** A piece that was replaced not long ago. */
export function freshTint(rand: RandomStream): Rgb {
  return [rand.range(1.04, 1.1), rand.range(0.98, 1.02), rand.range(0.9, 0.95)];
}

/** Old timber whose weather lies between `lo` and `hi`. */
export function weatheredWood(rand: RandomStream, lo = 0.6, hi = 0.95): WoodLook {
  return { tint: weatheredTint(rand), data: woodData(rand.next(), rand.range(lo, hi)) };
}

export function freshWood(rand: RandomStream, lo: number, hi: number): WoodLook {
  return { tint: freshTint(rand), data: woodData(rand.next(), rand.range(lo, hi)) };
}
