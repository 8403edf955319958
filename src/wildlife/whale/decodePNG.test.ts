/*
 * Checks decodePNG against images that are packed here by hand. A computed RGBA image is filtered
 * row by row, deflated and wrapped in chunks, and decoding must give back the same bytes. Other
 * cases change the header or cut the file short and expect a rejection.
 */
import { deflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { decodePNG } from './decodePNG.ts';

/**
 * Width and height differ, so that a mix-up of the two would show.
 */
const WIDTH = 7;
const HEIGHT = 5;
const image = Uint8Array.from({ length: 4 * WIDTH * HEIGHT }, (_, i) => (i * i * 31 + 7 * i) % 256);

/** The byte at a place of the image, 0 to its left and above it. */
const byteAt = (x: number, y: number) => (x < 0 || y < 0 ? 0 : image[4 * WIDTH * y + x]);

/** What each filter of the format foretells of a byte. */
const predictions: readonly ((x: number, y: number) => number)[] = [
  () => 0,
  (x, y) => byteAt(x - 4, y),
  (x, y) => byteAt(x, y - 1),
  (x, y) => Math.floor((byteAt(x - 4, y) + byteAt(x, y - 1)) / 2),
  (x, y) => {
    // The order matters: indexOf takes the first of equal distances, so ties go to left, then up,
    // then corner, as the format demands. For left 10, up 20 and corner 15 the estimate is 15, and
    // corner wins.
    const neighbours = [byteAt(x - 4, y), byteAt(x, y - 1), byteAt(x - 4, y - 1)];
    const [left, up, corner] = neighbours;
    const distances = neighbours.map(value => Math.abs(left + up - corner - value));
    return neighbours[distances.indexOf(Math.min(...distances))];
  },
];

function chunk(type: string, data: Uint8Array): Uint8Array {
  // Four bytes each for length, type and checksum. The checksum stays 0, so the decoder must not
  // insist on it.
  const bytes = new Uint8Array(data.length + 12);
  new DataView(bytes.buffer).setUint32(0, data.length);
  bytes.set(new TextEncoder().encode(type), 4);
  bytes.set(data, 8);
  return bytes;
}

function writePng(filter: number, { parts = 1, header = [8, 6, 0, 0, 0] } = {}) {
  const rows: number[] = [];
  for (let y = 0; y < HEIGHT; y++) {
    rows.push(filter);
    // Stored modulo 256: a byte of 3 where 10 was foretold becomes 249.
    for (let x = 0; x < 4 * WIDTH; x++) rows.push((byteAt(x, y) - predictions[filter](x, y)) & 255);
  }
  const packed = new Uint8Array(deflateSync(Uint8Array.from(rows)));
  // Rounded up, so that the parts cover all bytes; the last may be shorter.
  const size = Math.ceil(packed.length / parts);
  const chunks = [
    new Uint8Array(8),
    chunk('IHDR', Uint8Array.from([0, 0, 0, WIDTH, 0, 0, 0, HEIGHT, ...header])),
    chunk('tEXt', new Uint8Array(3)),
    ...Array.from({ length: parts }, (_, i) => chunk('IDAT', packed.subarray(i * size, (i + 1) * size))),
    chunk('IEND', new Uint8Array(0)),
  ];
  return Uint8Array.from(chunks.flatMap(bytes => [...bytes]));
}

test.each([0, 1, 2, 3, 4])(
  'an image stored with filter %i comes out as it was, in one part or two',
  async filter => {
    // Two parts cut one compressed stream in the middle, so they can't be unpacked separately.
    for (const parts of [1, 2]) {
      const { width, height, data } = await decodePNG(writePng(filter, { parts }));
      expect([width, height]).toEqual([WIDTH, HEIGHT]);
      expect(data).toEqual(image);
    }
  },
);

test.each([
  ['16 bits', [16, 6, 0, 0, 0]],
  ['no alpha', [8, 2, 0, 0, 0]],
  ['interlaced rows', [8, 6, 0, 0, 1]],
])('an image with %s is refused', async (_, header) => {
  await expect(decodePNG(writePng(0, { header }))).rejects.toThrow('expects 8-bit RGBA, non-interlaced');
});

test('an image whose end is missing is refused', async () => {
  // The first 56 bytes hold everything up to the start of the IDAT data, so the cut falls inside
  // the compressed stream.
  await expect(decodePNG(writePng(0).subarray(0, 80))).rejects.toThrow();
});
