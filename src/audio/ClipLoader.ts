import type { Warn } from './createWarner.ts';
import { type SoundName, soundBank } from './soundBank.ts';

export interface ClipLoaderOptions {
  context: BaseAudioContext;
  /** Folder of the recordings, with its slash. */
  baseUrl: string;
  warn: Warn;
}

/** The recordings in memory. Each is fetched when it is first wanted, and only once. */
export class ClipLoader {
  private readonly _buffers = new Map<SoundName, AudioBuffer>();
  private readonly _requested = new Set<SoundName>();

  constructor(private readonly _options: ClipLoaderOptions) {}

  /** The recording if it is there; otherwise it is on its way, or will never come. */
  want(name: SoundName): AudioBuffer | undefined {
    if (!this._requested.has(name)) {
      this._requested.add(name);
      this._load(name).catch(this._options.warn);
    }
    return this._buffers.get(name);
  }

  request(names: readonly SoundName[]) {
    for (const name of names) this.want(name);
  }

  private async _load(name: SoundName) {
    const { context, baseUrl } = this._options;
    const response = await fetch(baseUrl + soundBank[name].file);
    if (!response.ok) throw new Error(`audio ${name}: HTTP ${response.status}`);
    this._buffers.set(name, await context.decodeAudioData(await response.arrayBuffer()));
  }
}
