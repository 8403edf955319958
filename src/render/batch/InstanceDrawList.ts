/*
 * Collects pairs of kind and entry during a frame and turns them into one grouped list plus an
 * indirect draw command per kind. The order is `begin`, any number of `add`, `build`, then
 * `upload`; `build` works on the CPU arrays alone, and `upload` copies them to the GPU buffers.
 * Grouping is a counting sort: `add` counts per kind, and `build` turns the counts into start
 * positions and scatters the entries. The arrays are allocated once and reused every frame.
 */
import { GPU } from '../../gpu/GPU.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import type { KindRange } from './mergeKinds.ts';

/** Words of one indexed indirect draw. */
const COMMAND_WORDS = 5;

/** Which instances of which kinds a frame draws, and the GPU's copy of it. */
export class InstanceDrawList {
  /** One word per instance, grouped by kind. */
  readonly list: Uint32Array<ArrayBuffer>;
  /** First list position of each kind. */
  readonly baseArray: Uint32Array<ArrayBuffer>;
  /**
   * Five words per kind; the fifth, the first instance, is never written and stays 0.
   */
  readonly commands: Uint32Array<ArrayBuffer>;
  readonly listBuffer: StorageBuffer;
  readonly baseBuffer: StorageBuffer;
  readonly indirectBuffer: StorageBuffer;
  /** Byte offsets of the commands that main and shadow passes draw. */
  readonly mainOffsets: number[] = [];
  readonly shadowOffsets: number[] = [];
  /** Figures of the last build. */
  instances = 0;
  mainTriangles = 0;
  shadowTriangles = 0;
  private _pairs = 0;
  private readonly _ranges: readonly KindRange[];
  private readonly _pairKind: Uint16Array;
  private readonly _pairEntry: Uint32Array;
  private readonly _counts: Uint32Array;
  /**
   * Next free list position of each kind while `build` scatters. It is separate from `baseArray`,
   * which must keep the start positions for the GPU.
   */
  private readonly _cursor: Uint32Array;

  constructor(
    ranges: readonly KindRange[],
    capacity: number,
    labels: Record<'list' | 'base' | 'indirect', string>,
  ) {
    // With fewer than four kinds the surplus words stay 0.
    const baseCount = Math.max(ranges.length, 4);
    const commandWords = COMMAND_WORDS * ranges.length;
    this._ranges = ranges;
    this.list = new Uint32Array(capacity);
    this.baseArray = new Uint32Array(baseCount);
    this.commands = new Uint32Array(commandWords);
    this._pairKind = new Uint16Array(capacity);
    this._pairEntry = new Uint32Array(capacity);
    this._counts = new Uint32Array(ranges.length);
    this._cursor = new Uint32Array(ranges.length);
    this.listBuffer = new StorageBuffer({ label: labels.list, count: capacity, type: 'u32' });
    this.baseBuffer = new StorageBuffer({ label: labels.base, count: baseCount, type: 'u32' });
    this.indirectBuffer = new StorageBuffer({
      label: labels.indirect,
      count: commandWords,
      type: 'u32',
      usage: ['indirect'],
    });
  }

  begin() {
    // Old pairs are not erased; resetting the number is enough, since `build` reads only the first
    // `_pairs` of them.
    this._pairs = 0;
    this._counts.fill(0);
  }

  add(kind: number, entry: number) {
    this._pairKind[this._pairs] = kind;
    this._pairEntry[this._pairs++] = entry;
    this._counts[kind]++;
  }

  /** Groups the entries by kind and writes a draw for each kind; within a kind they keep their order. */
  build() {
    // Emptied in place, because others hold on to these same arrays, as the batch does in its
    // draws.
    this.mainOffsets.length = 0;
    this.shadowOffsets.length = 0;
    this.mainTriangles = 0;
    this.shadowTriangles = 0;
    let total = 0;
    for (let k = 0; k < this._ranges.length; k++) {
      const range = this._ranges[k];
      const count = this._counts[k];
      const command = COMMAND_WORDS * k;
      // The start is the sum of the counts before it: counts of 2 and 1 give bases 0 and 2.
      this.baseArray[k] = total;
      this._cursor[k] = total;
      this.commands[command] = range.indexCount;
      this.commands[command + 1] = count;
      this.commands[command + 2] = range.firstIndex;
      this.commands[command + 3] = range.baseVertex;
      total += count;
      // The command is written even for an empty kind, which overwrites last frame's instance
      // count, but no pass gets its offset.
      if (count === 0) continue;
      if (!range.shadowOnly) {
        // `command` counts 32-bit words, and offsets are in bytes, hence the factor 4.
        this.mainOffsets.push(4 * command);
        this.mainTriangles += count * range.triangles;
      }
      if (range.shadow) {
        this.shadowOffsets.push(4 * command);
        this.shadowTriangles += count * range.triangles;
      }
    }
    this.instances = total;
    // Pairs (1, 7), (0, 2), (0, 5) give the list 2, 5, 7: kind 0 fills positions 0 and 1, kind 1
    // starts at 2.
    for (let i = 0; i < this._pairs; i++) this.list[this._cursor[this._pairKind[i]]++] = this._pairEntry[i];
  }

  upload() {
    const { queue } = GPU.requireDevice();
    // For a typed array the last two arguments count elements, not bytes. Only the used front part
    // is sent; whatever lies behind it belongs to no draw.
    if (this.instances > 0) queue.writeBuffer(this.listBuffer.getGPU(), 0, this.list, 0, this.instances);
    queue.writeBuffer(this.baseBuffer.getGPU(), 0, this.baseArray);
    queue.writeBuffer(this.indirectBuffer.getGPU(), 0, this.commands);
  }

  destroy() {
    this.listBuffer.destroy();
    this.baseBuffer.destroy();
    this.indirectBuffer.destroy();
  }
}
