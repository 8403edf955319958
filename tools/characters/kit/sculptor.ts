import { parentPort } from 'node:worker_threads';
import { bakePatch } from './bakePatch.ts';
import { cutSkin, type Patch } from './cutSkin.ts';
import { BODY_FRAME } from './Frame.ts';
import { Maps } from './Maps.ts';
import type { FigurePlan } from './Part.ts';
import type { Box } from './Shape.ts';
import { Surroundings } from './Surroundings.ts';
import { placed } from './solids.ts';

/** What a thread is asked to do for one part of a figure. */
export type Errand =
  | { task: 'cut'; part: number; room: Box }
  | {
      task: 'bake';
      part: number;
      room: Box;
      patch: Patch;
      uvs: Float32Array;
      maps: SharedArrayBuffer;
      around: Float32Array;
    };

export interface CutSkin {
  patches: Patch[];
  /** The part's share of the figure's surroundings. */
  around: Float32Array;
}

/** Serves errands for the figure whose plan is the default export of `module`. */
export async function serve(module: string) {
  const { default: plan } = (await import(module)) as { default: FigurePlan };
  parentPort?.on('message', async (errand: Errand) => {
    const part = plan.parts[errand.part];
    if (errand.task === 'bake') {
      const { patch, uvs, maps, around, room } = errand;
      bakePatch(part, patch, uvs, new Maps(plan.mapSize, maps), new Surroundings(room, around));
      parentPort?.postMessage(undefined);
      return;
    }
    const surroundings = new Surroundings(errand.room);
    surroundings.put(placed(part.shape, part.frame ?? BODY_FRAME));
    parentPort?.postMessage({ patches: await cutSkin(part), around: surroundings.samples } satisfies CutSkin);
  });
}
