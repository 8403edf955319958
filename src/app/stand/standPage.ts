/*
 * Puts `__stand` on the window: it finds a stand's module by name, opens it, photographs it from
 * given poses or from computed sides, and returns timings, pipelines and draw counts. `countDraws`
 * runs only once the shots have been awaited.
 */
import type { Stand } from '../../testing/Stand.ts';
import type { PictureOptions } from '../Photographer.ts';
import { boundsOf, countDraws, openStand } from './openStand.ts';
import { posedViews, type StandViewOptions, standViews } from './standViews.ts';

export interface StandShotOptions extends StandViewOptions, PictureOptions {
  tag: string;
  url: string;
  /** "x,y,z,yaw,pitch", in place of all sides. */
  poses: readonly string[];
}

const STANDS = import.meta.glob<{ default: Stand }>('/src/**/*.stand.ts');

/** Photographs one component, and returns what it costs. */
async function photographStand(name: string, options: StandShotOptions) {
  const path = Object.keys(STANDS).find(file => file.endsWith(`/${name}.stand.ts`));
  if (!path) {
    // Strips everything up to the last slash, and the ending: `/src/props/lamp.stand.ts` is listed
    // as `lamp`.
    const names = Object.keys(STANDS).map(file => file.replace(/.*\/|\.stand\.ts$/g, ''));
    throw new Error(`There is no stand ${name}. There are: ${names.join(' ')}`);
  }
  // The time covers importing the stand as well as opening it, but no pictures.
  const start = performance.now();
  const { default: stand } = await STANDS[path]();
  const open = await openStand(stand);
  const started = performance.now() - start;
  open.bench.photographer.setSize(options.size);
  const views = options.poses.length
    ? posedViews(options.poses, options.hours)
    : standViews(name, boundsOf(stand, open), open.spot.y, open.app.camera, options);
  await open.bench.shots(views, options);
  return { started, timings: open.app.timings, pipelines: open.pipelines, ...countDraws(open) };
}

declare global {
  interface Window {
    __stand?: typeof photographStand;
  }
}
window.__stand = photographStand;
