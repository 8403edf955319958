/*
 * Lets audio code run under test without a browser, and writes down what it would have played. A
 * recording is known by its name all the way: `serveRecordings` answers a fetch with the name as
 * its bytes, `decodeAudioData` turns them back into a named buffer, and a started source is listed
 * with it. `createTestWorld` skips that path: its kit has stub voices and beds that write straight
 * into `heard` and `beds`.
 */
import { vi } from 'vitest';
import { SoundGraph } from './SoundGraph.ts';
import type { SoundKit } from './SoundKit.ts';
import type { SoundWorld } from './SoundWorld.ts';
import { Surroundings } from './Surroundings.ts';
import { type LoopName, type SoundName, type SpriteName, soundBank } from './soundBank.ts';
import type { PlacedShot } from './Voices.ts';

/** A parameter that is at once where it is sent. */
class FakeParam {
  value = 0;
  /**
   * Start time and time constant are ignored, so a test can read the target right after it was
   * sent.
   */
  setTargetAtTime(value: number) {
    this.value = value;
  }
}

/** Any node of the graph. */
class FakeNode extends EventTarget {
  /**
   * Each node carries the parameters of every kind, so one class can pass for a gain, panner,
   * filter or compressor.
   */
  readonly gain = new FakeParam();
  readonly frequency = new FakeParam();
  readonly Q = new FakeParam();
  readonly pan = new FakeParam();
  readonly playbackRate = new FakeParam();
  readonly threshold = new FakeParam();
  readonly knee = new FakeParam();
  readonly ratio = new FakeParam();
  readonly attack = new FakeParam();
  readonly release = new FakeParam();
  target: FakeNode | undefined;
  connect(node: FakeNode) {
    // Only the latest connection is kept.
    this.target = node;
  }
  disconnect() {
    this.target = undefined;
  }
  /**
   * There is no `positionX` on these nodes, so `moveTo` takes its `setPosition` branch and the
   * place is not recorded.
   */
  setPosition() {}
  setOrientation() {}
}

interface FakeBuffer {
  name: SoundName;
  numberOfChannels: number;
  duration: number;
}

export class FakeSource extends FakeNode {
  buffer: FakeBuffer | undefined;
  offset = 0;
  stopsAt: number | undefined;
  constructor(private readonly _context: FakeAudioContext) {
    super();
  }
  get name() {
    return this.buffer?.name;
  }
  start(_when: number, offset: number) {
    this.offset = offset;
    // A source is listed when it starts, not when it is created, so the list holds plays in their
    // order.
    this._context.sources.push(this);
  }
  stop(when: number) {
    // Only notes the time; no `ended` event is dispatched here.
    this.stopsAt = when;
  }
}

/** Plays nothing, and remembers what it was to play. Stands in for the browser's `AudioContext`. */
export class FakeAudioContext {
  /**
   * Gives a test the context that the code under test opened by itself.
   */
  static latest: FakeAudioContext;
  static opened = 0;
  state = 'suspended';
  currentTime = 0;
  readonly sources: FakeSource[] = [];
  readonly destination = new FakeNode();
  readonly listener = new FakeNode();
  readonly filters: FakeNode[] = [];

  constructor() {
    FakeAudioContext.latest = this;
    FakeAudioContext.opened++;
  }
  createGain = () => new FakeNode();
  createPanner = () => new FakeNode();
  createStereoPanner = () => new FakeNode();
  createDynamicsCompressor = () => new FakeNode();
  createBufferSource = () => new FakeSource(this);
  createBiquadFilter() {
    const filter = new FakeNode();
    this.filters.push(filter);
    return filter;
  }
  async decodeAudioData(bytes: ArrayBuffer): Promise<FakeBuffer> {
    const name = new TextDecoder().decode(bytes) as SoundName;
    // One recording has a single channel, so that `monoTrim` has a case other than 1.
    return { name, numberOfChannels: name === 'step_sand' ? 1 : 2, duration: 60 };
  }
  async resume() {
    await this._switch('running');
  }
  async suspend() {
    await this._switch('suspended');
  }
  async close() {
    this.state = 'closed';
  }
  /** As in a browser, it takes a moment. */
  private async _switch(state: string) {
    // Code that doesn't await `resume` or `suspend` still sees the old state right after the call.
    await Promise.resolve();
    this.state = state;
  }
}

/** Serves every recording but the missing ones, and tells what was fetched. */
export function serveRecordings(missing: readonly SoundName[] = []) {
  const fetched: string[] = [];
  vi.stubGlobal('fetch', async (url: string) => {
    // Strips everything up to the last slash and the ending: `a/b/wind.ogg` becomes `wind`.
    // Missing recordings are noted as fetched too.
    const name = url.replace(/^.*\/|\.ogg$/g, '') as SoundName;
    fetched.push(name);
    if (missing.includes(name)) return new Response(null, { status: 404 });
    return new Response(name);
  });
  return fetched;
}

export interface Heard extends PlacedShot {
  name: SpriteName;
  x: number;
  y: number;
  z: number;
}

/** A listener's world without a loudspeaker: what its creatures and waves play is written down. */
export function createTestWorld(world: SoundWorld) {
  const heard: Heard[] = [];
  const beds: Partial<Record<LoopName, number>> = {};
  const env = new Surroundings();
  const graph = new SoundGraph(new FakeAudioContext() as unknown as AudioContext);
  const kit = {
    env,
    world,
    graph,
    clips: { want: () => true, request() {} },
    voices: {
      play() {},
      playAt(name: SpriteName, { x, y, z }: Heard, shot: PlacedShot) {
        heard.push({ name, x, y, z, ...shot });
        // The length is that of the first slice, whichever slice the shot asks for.
        return { duration: soundBank[name].slices[0][1] };
      },
      lastSlice: () => undefined,
    },
    beds: {
      play(name: LoopName, _level: number, share: number) {
        beds[name] = share;
      },
      isPlaying: () => false,
    },
  } as unknown as SoundKit;
  return { kit, env, heard, beds };
}
