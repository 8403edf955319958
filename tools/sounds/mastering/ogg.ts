const HEADER_BYTES = 27;
const SEGMENTS_AT = 26;
const GRANULE_AT = 6;
const CHECKSUM_AT = 22;
/** Where the first page's packet says how many samples to skip. */
const PRE_SKIP_AT = 10;
const OPUS_HEAD = 'OpusHead';

/** The pages of an Ogg file, as views into it. */
function pagesOf(file: Buffer): Buffer[] {
  const pages: Buffer[] = [];
  for (let at = 0; at < file.length; ) {
    if (file.toString('latin1', at, at + 4) !== 'OggS') throw new Error(`ogg: no page at byte ${at}`);
    const segments = file.subarray(at + HEADER_BYTES, at + HEADER_BYTES + file[at + SEGMENTS_AT]);
    const body = segments.reduce((sum, bytes) => sum + bytes, 0);
    const end = at + HEADER_BYTES + segments.length + body;
    pages.push(file.subarray(at, end));
    at = end;
  }
  return pages;
}

function firstPacket(page: Buffer): Buffer {
  return page.subarray(HEADER_BYTES + page[SEGMENTS_AT]);
}

/** Samples (at 48 kHz) that an Ogg Opus file decodes to. */
export function opusLength(file: Buffer): number {
  const pages = pagesOf(file);
  const head = firstPacket(pages[0]);
  if (head.toString('latin1', 0, OPUS_HEAD.length) !== OPUS_HEAD) throw new Error('ogg: not Opus');
  return Number(pages[pages.length - 1].readBigInt64LE(GRANULE_AT)) - head.readUInt16LE(PRE_SKIP_AT);
}

/** Makes decoders leave out more samples at both ends, in place. */
export function trimOpus(file: Buffer, start: number, end: number): void {
  const pages = pagesOf(file);
  const first = pages[0];
  const last = pages[pages.length - 1];
  const head = firstPacket(first);
  head.writeUInt16LE(head.readUInt16LE(PRE_SKIP_AT) + start, PRE_SKIP_AT);
  last.writeBigInt64LE(last.readBigInt64LE(GRANULE_AT) - BigInt(end), GRANULE_AT);
  for (const page of [first, last]) {
    page.writeUInt32LE(0, CHECKSUM_AT);
    page.writeUInt32LE(checksum(page), CHECKSUM_AT);
  }
}

function checksum(bytes: Buffer): number {
  let sum = 0;
  for (const byte of bytes) {
    sum ^= byte << 24;
    for (let bit = 0; bit < 8; bit++) sum = (sum << 1) ^ (sum < 0 ? 0x04c11db7 : 0);
  }
  return sum >>> 0;
}
