import { MathUtils, type Sphere } from 'three';
import type { NamedView } from '../Bench.ts';

/** Where the camera stands, in degrees round the thing: at 0 it looks toward −z. */
const SIDES: Readonly<Record<string, number>> = { front: 0, right: 90, back: 180, left: 270 };
const ABOVE = 'above';
/** With these nothing hides: a corner in front, and the sun from the left. */
const SIDE = '35';
const HOUR = 15.5;

/** Distance in radii at which a thing fills the picture. */
const FILLING = 2.3;
/** The eye's height over what it looks at, in distances. */
const RISE = 0.27;
/** Closer to the ground than this the eye does not go (m). */
const LOWEST_EYE = 0.08;

export interface StandViewOptions {
  /** Names of sides, or degrees. */
  sides?: readonly string[];
  /** Metres. */
  distances?: readonly number[];
  /** Metres of the eye over the ground. */
  heights?: readonly number[];
  hours?: readonly number[];
}

/** Every combination of the options, each named after what was asked for. */
export function standViews(
  name: string,
  { center, radius }: Sphere,
  ground: number,
  options: StandViewOptions,
): NamedView[] {
  const { sides = [SIDE], distances = [], heights = [], hours = [] } = options;
  const views: NamedView[] = [];
  for (const hour of orNothing(hours)) {
    for (const side of sides) {
      for (const askedDistance of orNothing(distances)) {
        for (const height of orNothing(heights)) {
          const distance = askedDistance ?? FILLING * radius;
          const parts = [
            name,
            side,
            askedDistance && `${askedDistance}m`,
            height !== undefined && `${height}up`,
            hour !== undefined && `${hour}h`,
          ];
          // From afar one stands no higher than from near.
          const rise = RISE * Math.min(distance, FILLING * radius);
          const eye = Math.max(ground + LOWEST_EYE, height === undefined ? center.y + rise : ground + height);
          views.push({
            name: parts.filter(Boolean).join('-'),
            time: hour ?? HOUR,
            ...(side === ABOVE ? lookDown(center, distance) : lookFrom(yawOf(side), center, distance, eye)),
          });
        }
      }
    }
  }
  return views;
}

function orNothing<T>(values: readonly T[]): readonly (T | undefined)[] {
  return values.length ? values : [undefined];
}

function yawOf(side: string): number {
  const degrees = SIDES[side] ?? Number(side);
  if (!Number.isFinite(degrees)) {
    throw new Error(
      `Stand: no side ${side}; there are ${Object.keys(SIDES).join(', ')}, ${ABOVE} and degrees`,
    );
  }
  return MathUtils.degToRad(degrees);
}

function lookDown({ x, y, z }: Sphere['center'], distance: number) {
  return { p: [x, y + distance, z], yaw: 0, pitch: -Math.PI / 2 } as const;
}

/** Keeps the distance, as far as the eye's height allows it. */
function lookFrom(yaw: number, { x, y, z }: Sphere['center'], distance: number, eye: number) {
  const rise = eye - y;
  const away = Math.sqrt(Math.max(distance ** 2 - rise ** 2, (0.1 * distance) ** 2));
  const p = [x + away * Math.sin(yaw), eye, z + away * Math.cos(yaw)] as const;
  return { p, yaw, pitch: -Math.atan2(rise, away) };
}
