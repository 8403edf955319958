import { DataUtils } from 'three';

/** The numbers of half-float texels. */
export function halfFloats({ buffer }: Uint8Array): number[] {
  return Array.from(new Uint16Array(buffer), half => DataUtils.fromHalfFloat(half));
}
