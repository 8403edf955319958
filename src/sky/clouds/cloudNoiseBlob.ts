/**
 * Checks the header of a noise file and cuts the bytes behind it into mip levels, in file order.
 */
export const NOISE_MAGIC = 0x315a5a4e;
export const NOISE_HEADER_BYTES = 16;

export interface NoiseLevel {
  width: number;
  height: number;
  depth: number;
  /** Four bytes a texel, x fastest. */
  texels: Uint8Array<ArrayBuffer>;
}

/** Splits the cloud noise file into its mip levels. */
export function parseCloudNoise(buffer: ArrayBuffer): NoiseLevel[] {
  const view = new DataView(buffer);
  // The length is tested first, since reading the magic from a shorter buffer would throw a
  // RangeError.
  if (view.byteLength < NOISE_HEADER_BYTES || view.getUint32(0, true) !== NOISE_MAGIC) throw badBlob();
  const levels: NoiseLevel[] = [];
  const count = view.getUint8(12);
  let offset = NOISE_HEADER_BYTES;
  for (let level = 0; level < count; level++) {
    // No side falls below 1: 4 >> 3 is 0 and becomes 1.
    const [width, height, depth] = [6, 8, 10].map(at => Math.max(1, view.getUint16(at, true) >> level));
    const length = 4 * width * height * depth;
    if (offset + length > view.byteLength) throw badBlob();
    levels.push({ width, height, depth, texels: new Uint8Array(buffer, offset, length) });
    offset += length;
  }
  // A count of 0 skips the loop, yet callers take their size from the first level.
  if (levels.length === 0) throw badBlob();
  return levels;
}

function badBlob(): Error {
  return new Error('clouds: bad noise blob');
}
