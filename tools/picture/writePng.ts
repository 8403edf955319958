import { writeFileSync } from 'node:fs';
import { crc32, deflateSync } from 'node:zlib';

const SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);

function chunk(type: string, body: Buffer): Buffer {
  const named = Buffer.concat([Buffer.from(type, 'latin1'), body]);
  const framed = Buffer.alloc(named.length + 8);
  framed.writeUInt32BE(body.length, 0);
  named.copy(framed, 4);
  framed.writeUInt32BE(crc32(named), named.length + 4);
  return framed;
}

/** Writes rows of RGB or RGBA bytes as a PNG file. Level 9 takes its time for the smallest one. */
export function writePng(path: string, width: number, height: number, pixels: Uint8Array, level = 3) {
  const channels = pixels.length / (width * height);
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, channels === 4 ? 6 : 2], 8);
  const stride = width * channels;
  const rows = Buffer.alloc((stride + 1) * height);
  for (let y = 0; y < height; y++) {
    const row = pixels.subarray(y * stride, (y + 1) * stride);
    const above = y > 0 ? pixels.subarray((y - 1) * stride, y * stride) : new Uint8Array(stride);
    rows.set(filterRow(row, above, channels), y * (stride + 1));
  }
  const body = deflateSync(rows, { level });
  writeFileSync(
    path,
    Buffer.concat([SIGNATURE, chunk('IHDR', header), chunk('IDAT', body), chunk('IEND', Buffer.alloc(0))]),
  );
}

/** The row as what it adds to its neighbours, led by the number of the filter that leaves the least. */
function filterRow(row: Uint8Array, above: Uint8Array, channels: number): Uint8Array {
  let best = new Uint8Array();
  let least = Infinity;
  for (const [filter, predict] of PREDICTIONS.entries()) {
    const filtered = new Uint8Array(row.length + 1);
    filtered[0] = filter;
    let sum = 0;
    for (let i = 0; i < row.length; i++) {
      const left = i < channels ? 0 : row[i - channels];
      const corner = i < channels ? 0 : above[i - channels];
      const rest = (row[i] - predict(left, above[i], corner)) & 255;
      filtered[i + 1] = rest;
      sum += Math.min(rest, 256 - rest);
    }
    if (sum < least) [best, least] = [filtered, sum];
  }
  return best;
}

/** What a byte is expected to be, by the number of the filter. */
const PREDICTIONS: readonly ((left: number, up: number, corner: number) => number)[] = [
  () => 0,
  left => left,
  (_, up) => up,
  (left, up) => (left + up) >> 1,
  (left, up, corner) => {
    const [byLeft, byUp] = [Math.abs(up - corner), Math.abs(left - corner)];
    const byCorner = Math.abs(left + up - 2 * corner);
    if (byLeft <= byUp && byLeft <= byCorner) return left;
    return byUp <= byCorner ? up : corner;
  },
];
