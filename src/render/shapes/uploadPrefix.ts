import type { BufferAttribute, InterleavedBuffer } from 'three';

/** Has only the first `count` numbers of a buffer uploaded. */
export function uploadPrefix(buffer: BufferAttribute | InterleavedBuffer, count: number) {
  buffer.clearUpdateRanges();
  buffer.addUpdateRange(0, count);
  buffer.needsUpdate = true;
}
