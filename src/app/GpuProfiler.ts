import { GPU, type PassTimestamps } from '../gpu/GPU.ts';

/** A compute kernel or a pass that opens its own GPU pass and takes timestamp writes. */
export interface TimedNode {
  timestampWrites?: PassTimestamps;
}

export interface PassTime {
  name: string;
  /** Milliseconds. */
  ms: number;
  kind: 'compute' | 'render';
}

interface ReadSlot {
  buffer: GPUBuffer;
  busy: boolean;
}

export const PROFILER_MAX_PASSES = 128;
/** Begin and end of a pass, eight bytes each. */
const BYTES_PER_PASS = 16;
const READ_SLOTS = 3;
/** Seconds between two readings. */
const INTERVAL = 0.5;
/** A longer time (ms) is a fault of the clock, not a pass. */
const LONGEST_PASS = 1000;

/** Measures the GPU time of chosen passes, twice a second. */
export class GpuProfiler {
  readonly enabled: boolean;
  readonly nodes: Record<string, TimedNode> = {};
  result: { compute: number; render: number; items: PassTime[] } = { compute: 0, render: 0, items: [] };
  /** Logs the times of each reading as they came. */
  debugRaw = false;

  private readonly _passes: { name: string; kind: PassTime['kind'] }[] = [];
  private readonly _last = new Map<string, number>();
  private readonly _queries?: GPUQuerySet;
  private readonly _resolved?: GPUBuffer;
  private readonly _ring: ReadSlot[] = [];
  private _timer = 0;

  constructor({ enabled = /(^|[?&])profile\b/.test(location.search) }: { enabled?: boolean } = {}) {
    this.enabled = enabled && GPU.hasTimestamp;
    if (!this.enabled) return;
    const device = GPU.requireDevice();
    const size = PROFILER_MAX_PASSES * BYTES_PER_PASS;
    this._queries = device.createQuerySet({ type: 'timestamp', count: PROFILER_MAX_PASSES * 2 });
    this._resolved = device.createBuffer({
      label: 'profiler resolve',
      size,
      usage: GPUBufferUsage.QUERY_RESOLVE | GPUBufferUsage.COPY_SRC,
    });
    for (let i = 0; i < READ_SLOTS; i++) {
      const usage = GPUBufferUsage.MAP_READ | GPUBufferUsage.COPY_DST;
      this._ring.push({ buffer: device.createBuffer({ label: 'profiler read', size, usage }), busy: false });
    }
  }

  track(name: string, node: TimedNode | undefined) {
    if (!node) return;
    this.nodes[name] = node;
    const slot = this._passes.length;
    if (!this._queries || slot >= PROFILER_MAX_PASSES) return;
    this._passes.push({ name, kind: 'dispatch' in node ? 'compute' : 'render' });
    node.timestampWrites = {
      querySet: this._queries,
      beginningOfPassWriteIndex: slot * 2,
      endOfPassWriteIndex: slot * 2 + 1,
    };
  }

  /** Called after the frame's submit. */
  update(dt: number) {
    if (!this.enabled) return;
    this._timer += dt;
    if (this._timer <= INTERVAL) return;
    this._timer = 0;
    this._record();
  }

  summary(count = 12): string {
    return this.result.items
      .slice(0, count)
      .map(({ name, ms }) => `${name} ${ms.toFixed(2)}`)
      .join(' · ');
  }

  private _record() {
    const count = this._passes.length;
    const slot = this._ring.find(({ busy }) => !busy);
    if (!count || !slot || !this._queries || !this._resolved) return;
    slot.busy = true;
    const encoder = GPU.getEncoder();
    encoder.resolveQuerySet(this._queries, 0, count * 2, this._resolved, 0);
    encoder.copyBufferToBuffer(this._resolved, 0, slot.buffer, 0, count * BYTES_PER_PASS);
    GPU.onSubmit(null, () => {
      readTimestamps(slot.buffer, count).then(
        spans => {
          slot.busy = false;
          this._publish(spans);
        },
        // The device is lost, which is reported where the device is watched.
        () => {
          slot.busy = false;
        },
      );
    });
  }

  private _publish(spans: PassSpan[]) {
    if (this.debugRaw) {
      const start = Math.min(...spans.map(({ begin }) => begin));
      console.log(
        'raw',
        spans.map(({ begin, end }) => [begin - start, end - start].map(ms => ms.toFixed(3))),
      );
    }
    const times = chargePasses(spans);
    const items = this._passes.map(({ name, kind }, index) => {
      const measured = times.get(index) ?? 0;
      const ms = measured > 0 && measured <= LONGEST_PASS ? measured : (this._last.get(name) ?? 0);
      this._last.set(name, ms);
      return { name, ms, kind };
    });
    const total = (kind: PassTime['kind']) =>
      items.reduce((sum, item) => sum + (item.kind === kind ? item.ms : 0), 0);
    this.result = {
      compute: total('compute'),
      render: total('render'),
      items: items.toSorted((a, b) => b.ms - a.ms),
    };
  }
}

/** Begin and end of one pass in milliseconds of the GPU's clock. */
export interface PassSpan {
  index: number;
  begin: number;
  end: number;
}

/** Fetches pairs of timestamps; passes that did not run are left out. */
export async function readTimestamps(buffer: GPUBuffer, count: number): Promise<PassSpan[]> {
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
