/*
 * Assembles the pier by passing one context through the builders, walkway first, then the head and
 * its furnishings, then lamps and clutter. They share the context's random stream, so moving a
 * call changes the random choices of those after it. Lanterns that swing gather in `info.hung` on
 * the way, and the result hands them back with the sign's pivot and the foot of the steps.
 */
import { addEntranceArch, signPivot } from './addEntrance.ts';
import { addEntranceSteps } from './addEntranceSteps.ts';
import { addLadder } from './addLadder.ts';
import { addMooring } from './addMooring.ts';
import { addPierLamp } from './addPierLamp.ts';
import { addHeadBents, addHeadDeck, addHeadRails } from './buildHead.ts';
import { addWalkwayBents, addWalkwayDeck, addWalkwayLamps, addWalkwayRails } from './buildWalkway.ts';
import { addHeadBuoys, addHeadCargo, addHeadFurniture } from './furnishHead.ts';
import { addWalkwayClutter } from './furnishWalkway.ts';
import type { HungLantern, PierContext, PierInfo } from './PierContext.ts';
import { pierDims } from './pierDims.ts';

const { headX0, headX1, headZ0, zEnd } = pierDims;

/** The harbour's pier, from the steps on the beach to the T-shaped head. The order of the steps is the order of luck. */
export function buildPier(ctx: PierContext): PierInfo {
  const info = { hung: [] as HungLantern[] };
  addWalkwayBents(ctx);
  addWalkwayDeck(ctx);
  addWalkwayRails(ctx);
  addWalkwayLamps(ctx, info);
  addEntranceArch(ctx, info);
  const stepFoot = addEntranceSteps(ctx);

  addHeadBents(ctx);
  addHeadDeck(ctx);
  addHeadRails(ctx);
  addMooring(ctx);
  addLadder(ctx);
  addHeadFurniture(ctx);
  addHeadCargo(ctx);
  addHeadBuoys(ctx);
  addPierLamp(ctx, info, headX0 + 0.55, zEnd - 0.55, 0.75 * Math.PI);
  addPierLamp(ctx, info, headX1 - 0.6, zEnd - 0.55, -0.75 * Math.PI);
  addPierLamp(ctx, info, headX0 + 0.55, headZ0 + 0.6, 0.25 * Math.PI);
  addWalkwayClutter(ctx);
  // The pivot is cloned so that a caller who changes it leaves the shared module-level vector
  // alone.
  return { ...info, signPivot: signPivot.clone(), stepFoot };
}
