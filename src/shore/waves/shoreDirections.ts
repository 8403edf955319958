import { clamp } from '../../math/numbers.ts';

/** A square of four numbers per cell, of which the second and third are a direction times the exposure. */
export interface DirectionField {
  data: ArrayLike<number>;
  res: number;
  /** Corner, for x and z alike. */
  origin: number;
  size: number;
}

export interface Square {
  min: { x: number; y: number };
  size: number;
}

/** The waves' unit direction and the exposure on a grid of `res` cells a side over a part of the field. */
export function sampleDirections(field: DirectionField, { min, size }: Square, res: number) {
  const texels = new Float32Array(res * res * 4);
  for (let at = 0, j = 0; j < res; j++) {
    const fz = cellOf(field, min.y + ((j + 0.5) / res) * size);
    for (let i = 0; i < res; i++, at += 4) {
      const fx = cellOf(field, min.x + ((i + 0.5) / res) * size);
      const x = blend(field, fx, fz, 1);
      const z = blend(field, fx, fz, 2);
      const length = Math.hypot(x, z) || 0.0001;
      texels[at] = x / length;
      texels[at + 1] = z / length;
      texels[at + 2] = Math.min(1, 1.4 * length);
      texels[at + 3] = 1;
    }
  }
  return texels;
}

/** One of the four numbers at a place. */
export function sampleField(field: DirectionField, x: number, z: number, channel: number): number {
  return blend(field, cellOf(field, x), cellOf(field, z), channel);
}

function cellOf({ origin, size, res }: DirectionField, world: number): number {
  return clamp(((world - origin) / size) * res - 0.5, 0, res - 1.001);
}

function blend({ data, res }: DirectionField, fx: number, fz: number, channel: number): number {
  const i = Math.floor(fx);
  const j = Math.floor(fz);
  const tx = fx - i;
  const at = 4 * (j * res + i) + channel;
  const near = data[at] + (data[at + 4] - data[at]) * tx;
  const far = data[at + 4 * res] + (data[at + 4 * res + 4] - data[at + 4 * res]) * tx;
  return near + (far - near) * (fz - j);
}
