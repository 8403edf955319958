/*
 * Builds the shared objects of the sound system around one audio context and hands them out as a
 * single kit. The graph and the clip loader come first because the voices and beds are built on
 * them. `env` and `world` are passed on as the same objects, so later changes to them are seen by
 * every holder of the kit.
 */
import { Beds } from './Beds.ts';
import { ClipLoader } from './ClipLoader.ts';
import type { Warn } from './createWarner.ts';
import { SoundGraph } from './SoundGraph.ts';
import type { SoundWorld } from './SoundWorld.ts';
import type { Surroundings } from './Surroundings.ts';
import { Voices } from './Voices.ts';

export interface SoundKitOptions {
  context: BaseAudioContext;
  baseUrl: string;
  env: Surroundings;
  world: SoundWorld;
  warn: Warn;
}

/** What everything that sounds shares. */
export interface SoundKit {
  readonly graph: SoundGraph;
  readonly clips: ClipLoader;
  readonly voices: Voices;
  readonly beds: Beds;
  readonly env: Surroundings;
  readonly world: SoundWorld;
}

/** A part of the mix. It steps at most thirty times a second. */
export interface MixStep {
  /**
   * `SoundScape` passes the seconds since the last mix, 0.25 at most.
   */
  update(dt: number): void;
}

export function createSoundKit({ context, baseUrl, env, world, warn }: SoundKitOptions): SoundKit {
  const graph = new SoundGraph(context);
  const clips = new ClipLoader({ context, baseUrl, warn });
  const voices = new Voices({ graph, clips, env });
  const beds = new Beds({ graph, clips });
  return { graph, clips, voices, beds, env, world };
}
