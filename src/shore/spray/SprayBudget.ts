import { BufferReadback } from '../../gpu/BufferReadback.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { clamp } from '../../math/numbers.ts';
import type { SprayParticles } from './SprayParticles.ts';

/** Seconds over which the rate is measured, at least and at most. */
const SHORTEST = 1;
const LONGEST = 2.5;

/** How fast the ring of spray fills: slots that were taken, and when. */
export class FillRate {
  private readonly _heads: number[] = [];
  private readonly _times: number[] = [];

  /** `head` counts in 32 bits and starts anew. */
  add(head: number, time: number) {
    const { _heads: heads, _times: times } = this;
    if (times.at(-1) === time) return;
    heads.push(head);
    times.push(time);
    while (times.length > 2 && time - times[0] > LONGEST) {
      heads.shift();
      times.shift();
    }
  }

  /** Slots a second; undefined until enough time has passed. */
  get rate(): number | undefined {
    const last = this._times.length - 1;
    const span = this._times[last] - this._times[0];
    return span > SHORTEST ? ((this._heads[last] - this._heads[0]) >>> 0) / span : undefined;
  }
}

/** The next budget when spray fills the ring at this rate: half the ring a second is right. */
export function nextBudget(budget: number, rate: number, slots: number): number {
  const proposal = rate > 1 ? budget * Math.sqrt(slots / 2 / rate) : 1;
  return clamp(budget + 0.04 * (proposal - budget), 0.05, 1);
}

/** Keeps the breakers from overwriting spray that still flies. */
export class SprayBudget {
  private readonly _rate = new FillRate();
  private readonly _readback = new BufferReadback({ byteLength: 4, label: 'breakersHead' });
  /** When the results on their way were taken, as many as can be. */
  private readonly _requests = this._readback.ring.map(() => ({ frame: -1, time: 0 }));

  constructor(
    private readonly _spray: SprayParticles,
    private readonly _budget: UniformHandle<number>,
  ) {
    this._readback.onData = (data, frame) => {
      const request = this._requests.find(candidate => candidate.frame === frame);
      if (request) this._rate.add(new Uint32Array(data)[0], request.time);
    };
  }

  update() {
    const { _spray: spray, _budget: budget, _rate: rate } = this;
    if (this._readback.request(spray.head)) {
      const oldest = this._requests.reduce((a, b) => (b.frame < a.frame ? b : a));
      oldest.frame = GPU.frame;
      oldest.time = sharedUniforms.time.value;
    }
    if (rate.rate !== undefined) budget.value = nextBudget(budget.value, rate.rate, spray.NG);
  }
}
