/*
 * Copies a storage buffer into a mappable one, waits for the GPU and returns the numbers.
 */
import { GPU } from '../gpu/GPU.ts';
import type { StorageBuffer } from '../gpu/StorageBuffer.ts';

/** Fetches a buffer's numbers after everything that was recorded so far. */
export async function readFloats(buffer: StorageBuffer): Promise<Float32Array<ArrayBuffer>> {
  const { size } = buffer.getGPU();
  const usage = GPUBufferUsage.COPY_DST | GPUBufferUsage.MAP_READ;
  const copy = GPU.requireDevice().createBuffer({ size, usage });
  GPU.getEncoder().copyBufferToBuffer(buffer.getGPU(), 0, copy, 0, size);
  // The copy is only recorded until this submits it, and mapping waits for submitted work.
  GPU.submit();
  await copy.mapAsync(GPUMapMode.READ);
  // `slice` takes a copy, because destroying the buffer detaches its mapped range.
  const floats = new Float32Array(copy.getMappedRange().slice(0));
  copy.destroy();
  return floats;
}
