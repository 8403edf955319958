import { GPU, type PassTimestamps } from '../gpu/GPU.ts';
import { chargePasses, PassClock, type PassSpan } from './PassClock.ts';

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

export const PROFILER_MAX_PASSES = 128;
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
  private readonly _clock?: PassClock;
  private _timer = 0;

  constructor({ enabled = /(^|[?&])profile\b/.test(location.search) }: { enabled?: boolean } = {}) {
    this.enabled = enabled && GPU.hasTimestamp;
    if (!this.enabled) return;
    this._clock = new PassClock({ owner: 'profiler', passes: PROFILER_MAX_PASSES, readings: 3 });
  }

  track(name: string, node: TimedNode | undefined) {
    if (!node) return;
    this.nodes[name] = node;
    const index = this._passes.length;
    if (!this._clock || index >= PROFILER_MAX_PASSES) return;
    this._passes.push({ name, kind: 'dispatch' in node ? 'compute' : 'render' });
    node.timestampWrites = this._clock.writes(index);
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
    const read = count ? this._clock?.take(GPU.getEncoder(), count) : undefined;
    if (!read) return;
    GPU.onSubmit(null, () => {
      read().then(
        spans => this._publish(spans),
        () => {}, // The device is lost, which is reported where the device is watched.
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
