import { GPU, type PassTimestamps } from '../gpu/GPU.ts';

/** Begin and end of a pass, eight bytes each. */
const BYTES_PER_PASS = 16;

/** Begin and end of one pass in milliseconds of the GPU's clock. */
export interface PassSpan {
  index: number;
  begin: number;
  end: number;
}

export interface PassClockOptions {
  owner: string;
  /** How many passes it can time at once. */
  passes: number;
  /** How many readings may be on their way. */
  readings: number;
}

/** Has the GPU note when passes begin and end, and fetches the times. */
export class PassClock {
  private readonly _queries: GPUQuerySet;
  private readonly _resolved: GPUBuffer;
  private readonly _ring: { buffer: GPUBuffer; busy: boolean }[];

  constructor({ owner, passes, readings }: PassClockOptions) {
    const device = GPU.requireDevice();
    const size = passes * BYTES_PER_PASS;
    this._queries = device.createQuerySet({ type: 'timestamp', count: passes * 2 });
    this._resolved = device.createBuffer({
      label: `${owner} resolve`,
      size,
      usage: GPUBufferUsage.QUERY_RESOLVE | GPUBufferUsage.COPY_SRC,
    });
    const usage = GPUBufferUsage.MAP_READ | GPUBufferUsage.COPY_DST;
    this._ring = Array.from({ length: readings }, () => ({
      buffer: device.createBuffer({ label: `${owner} read`, size, usage }),
      busy: false,
    }));
  }

  /** True while times are on their way. */
  get busy(): boolean {
    return this._ring.some(({ busy }) => busy);
  }

  /** What a pass is begun with, to be timed under this number. */
  writes(index: number): PassTimestamps {
    return {
      querySet: this._queries,
      beginningOfPassWriteIndex: index * 2,
      endOfPassWriteIndex: index * 2 + 1,
    };
  }

  /**
   * Takes the times of the first passes along with the encoder's work. Returns what fetches them once that is
   * submitted, or nothing when too many readings are on their way.
   */
  take(encoder: GPUCommandEncoder, count: number): (() => Promise<PassSpan[]>) | undefined {
    const slot = this._ring.find(({ busy }) => !busy);
    if (!slot) return undefined;
    slot.busy = true;
    encoder.resolveQuerySet(this._queries, 0, count * 2, this._resolved, 0);
    encoder.copyBufferToBuffer(this._resolved, 0, slot.buffer, 0, count * BYTES_PER_PASS);
    return async () => {
      try {
        return await readSpans(slot.buffer, count);
      } finally {
        slot.busy = false;
      }
    };
  }
}

/** Passes that did not run are left out. */
async function readSpans(buffer: GPUBuffer, count: number): Promise<PassSpan[]> {
  await buffer.mapAsync(GPUMapMode.READ, 0, count * BYTES_PER_PASS);
  const times = new BigUint64Array(buffer.getMappedRange(0, count * BYTES_PER_PASS).slice(0));
  buffer.unmap();
  const spans: PassSpan[] = [];
  for (let index = 0; index < count; index++) {
    const begin = times[index * 2];
    const end = times[index * 2 + 1];
    if (end > 0n && end >= begin) spans.push({ index, begin: Number(begin) / 1e6, end: Number(end) / 1e6 });
  }
  return spans;
}

/** Passes may overlap on the GPU: each is charged only for the time after the one before it had ended. */
export function chargePasses(spans: readonly PassSpan[]): Map<number, number> {
  const times = new Map<number, number>();
  let last = 0;
  for (const { index, begin, end } of spans.toSorted((a, b) => a.end - b.end)) {
    times.set(index, end - Math.max(last, begin));
    last = end;
  }
  return times;
}
