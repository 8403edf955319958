/**
 * Turns the bytes of a PNG into plain RGBA pixels. `decodePNG` has `readChunks` walk the file for
 * the size and the compressed pieces, inflates these as one stream, then undoes the row filters
 * from the top down, because a row may build on the finished one above it. Other depths, colour
 * types and interlaced images end in an error.
 */
export interface RgbaImage {
  readonly width: number;
  readonly height: number;
  /** Four bytes a pixel, rows from the top. */
  readonly data: Uint8Array<ArrayBuffer>;
}

const SIGNATURE_LENGTH = 8;
const BYTES_PER_PIXEL = 4;

/** Reads a PNG exactly as stored: a canvas would lose colour where alpha, which may hold a number, is low. */
export async function decodePNG(bytes: Uint8Array<ArrayBuffer>): Promise<RgbaImage> {
  const { width, height, parts } = readChunks(bytes);
  // The IDAT pieces are one zlib stream cut at arbitrary places, so they are joined before
  // inflating; 'deflate' is the name of the zlib format here.
  const stream = new Blob(parts).stream().pipeThrough(new DecompressionStream('deflate'));
  const rows = new Uint8Array(await new Response(stream).arrayBuffer());
  const stride = width * BYTES_PER_PIXEL;
  // A filter byte precedes each row: 2 × 2 pixels take 2 · (8 + 1) = 18 bytes.
  if (rows.length < height * (stride + 1)) throw new Error('decodePNG: the image is cut off');
  const data = new Uint8Array(height * stride);
  for (let y = 0; y < height; y++) {
    const start = y * (stride + 1);
    const row = data.subarray(y * stride, (y + 1) * stride);
    row.set(rows.subarray(start + 1, start + 1 + stride));
    restoreRow(rows[start], row, y > 0 ? data.subarray((y - 1) * stride, y * stride) : undefined);
  }
  return { width, height, data };
}

function readChunks(bytes: Uint8Array<ArrayBuffer>) {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const parts: Uint8Array<ArrayBuffer>[] = [];
  let width = 0;
  let height = 0;
  for (let at = SIGNATURE_LENGTH; at + 8 <= bytes.length; ) {
    const length = view.getUint32(at);
    const type = String.fromCharCode(...bytes.subarray(at + 4, at + 8));
    const start = at + 8;
    if (type === 'IHDR') {
      width = view.getUint32(start);
      height = view.getUint32(start + 4);
      const [depth, colors, , , interlace] = bytes.subarray(start + 8, start + 13);
      // Leaves the loop, and so reaches the error below it.
      if (depth !== 8 || colors !== 6 || interlace !== 0) break;
    } else if (type === 'IDAT') {
      parts.push(bytes.subarray(start, start + length));
    } else if (type === 'IEND') {
      return { width, height, parts };
    }
    at = start + length + 4;
  }
  throw new Error('decodePNG: expects 8-bit RGBA, non-interlaced');
}

/** Adds to each byte what its filter foretold from the bytes to the left, above, and above left. */
function restoreRow(filter: number, row: Uint8Array, above: Uint8Array | undefined) {
  const n = BYTES_PER_PIXEL;
  switch (filter) {
    case 1:
      // The byte array wraps at 256, as the filters require: 200 + 100 is stored as 44.
      for (let i = n; i < row.length; i++) row[i] += row[i - n];
      break;
    case 2:
      if (above) for (let i = 0; i < row.length; i++) row[i] += above[i];
      break;
    case 3:
      for (let i = 0; i < row.length; i++) {
        row[i] += ((i < n ? 0 : row[i - n]) + (above ? above[i] : 0)) >> 1;
      }
      break;
    case 4:
      for (let i = 0; i < row.length; i++) {
        const left = i < n ? 0 : row[i - n];
        const up = above ? above[i] : 0;
        row[i] += paeth(left, up, i < n || !above ? 0 : above[i - n]);
      }
      break;
  }
}

/** The neighbour nearest to left + up − corner. */
function paeth(left: number, up: number, corner: number): number {
  // With left + up − corner as the estimate, its distance to left shrinks to |up − corner|. Ties
  // go to left, then up, as the encoder assumed.
  const toLeft = Math.abs(up - corner);
  const toUp = Math.abs(left - corner);
  const toCorner = Math.abs(left + up - 2 * corner);
  if (toLeft <= toUp && toLeft <= toCorner) return left;
  return toUp <= toCorner ? up : corner;
}
