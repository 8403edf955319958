import { woodData } from '../../render/kit/vertexData.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import type { HouseFrame } from './houseFrame.ts';
import type { OpeningStyle } from './OpeningStyle.ts';

const TREAD_RUN = 0.28;
const MAX_RISER = 0.2;
/** Flights of fewer risers need no handrail. */
const RAILED_FROM = 5;

interface Flight {
  /** Height of the ground at the foot. */
  g: number;
  /** How far the stairs reach out. */
  run: number;
  /** Number of risers. */
  n: number;
}

/** Stairs from a platform's edge at `z0` and height `top`, out toward +z and down to the sloping ground. */
export function addStairs(
  ctx: Pick<VillageBuildContext, 'B' | 'rand'>,
  frame: HouseFrame,
  x: number,
  z0: number,
  top: number,
  width: number,
  style: OpeningStyle,
): Flight {
  const flight = planFlight(frame, x, z0, top);
  addTreads(ctx, frame, x, z0, top, width, flight, style);
  for (const side of [-1, 1]) {
    addFlightSide(ctx, frame, x + side * (width / 2 + 0.025), z0, top, flight, style);
  }
  return flight;
}

/** The ground may fall away farther out: a first guess of the length finds where the foot will stand. */
function planFlight(frame: HouseFrame, x: number, z0: number, top: number): Flight {
  const risers = (ground: number) => Math.max(1, Math.ceil((top - ground) / MAX_RISER));
  const probe = frame.gAt(x, z0 + risers(frame.gAt(x, z0 + 0.8)) * TREAD_RUN);
  const n = risers(probe);
  const run = n * TREAD_RUN;
  return { g: Math.min(probe, frame.gAt(x, z0 + run)), run, n };
}

function addTreads(
  { B: kit, rand }: Pick<VillageBuildContext, 'B' | 'rand'>,
  frame: HouseFrame,
  x: number,
  z0: number,
  top: number,
  width: number,
  { g, n }: Flight,
  style: OpeningStyle,
) {
  const riser = (top - g) / n;
  for (let k = 1; k < n; k++) {
    const y = top - k * riser;
    const z = z0 + (k - 0.5) * TREAD_RUN;
    kit.box('wood', x, y - 0.02, z, width, 0.04, 0.3, {
      grain: 0,
      tint: style.stepTint,
      data: woodData(rand.next(), 0.75, style.stepPaint),
    });
    const bottom = Math.min(frame.gAt(x, z), y - 0.1) - 0.4;
    frame.addBoxL(x, (bottom + y) / 2, z, width / 2, (y - bottom) / 2, 0.145, {
      walkable: true,
      tag: 'stairs',
    });
  }
}

function addFlightSide(
  { B: kit, rand }: Pick<VillageBuildContext, 'B' | 'rand'>,
  frame: HouseFrame,
  x: number,
  z0: number,
  top: number,
  { g, run, n }: Flight,
  style: OpeningStyle,
) {
  const wood = (paint: number) => ({ tint: style.trim, data: woodData(rand.next(), 0.75, paint) });
  const foot = z0 + run;
  kit.beam(
    'wood',
    [x, top - 0.1, z0 - 0.02],
    [x, g - 0.02, foot + 0.05],
    0.05,
    0.24,
    wood(0.8 * style.trimPaint),
  );
  if (n < RAILED_FROM) return;
  kit.box('wood', x, g + 0.5, foot - 0.1, 0.07, 1.3, 0.07, { grain: 1, ...wood(style.trimPaint) });
  kit.beam('wood', [x, top + 0.9, z0 + 0.05], [x, g + 0.95, foot - 0.1], 0.06, 0.05, wood(style.trimPaint));
  addRailCollider(frame, x, z0, top, { g, run, n });
}

/** As high as the rail, in steps of a few treads. */
function addRailCollider(frame: HouseFrame, x: number, z0: number, top: number, { g, run, n }: Flight) {
  const pieces = Math.ceil(n / 3);
  const length = (run - 0.1) / pieces;
  for (let k = 0; k < pieces; k++) {
    const height = top + 0.95 - ((top - g) * k) / pieces;
    const bottom = g - 0.3;
    frame.addBoxL(
      x,
      (bottom + height) / 2,
      z0 + (k + 0.5) * length,
      0.035,
      (height - bottom) / 2,
      length / 2,
      {
        tag: 'stairRail',
      },
    );
  }
}
