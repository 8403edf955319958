import { type Box3, MathUtils, type PerspectiveCamera, Vector3 } from 'three';
import type { NamedView } from '../Photographer.ts';

/** Where the camera stands, in degrees round the thing: at 0 it looks toward −z. */
const SIDES: Readonly<Record<string, number>> = { front: 0, right: 90, back: 180, left: 270 };
const ABOVE = 'above';
/** With these nothing hides: a corner in front, and the sun from the left. */
const SIDE = '35';
const HOUR = 15.5;

/** Looks down on things a little, by this slope. */
const SLOPE = 0.27;
/** Air around the thing in the picture. */
const MARGIN = 1.15;
/** Closer to the ground than this the eye does not go (m). */
const LOWEST_EYE = 0.08;

const corner = new Vector3();
const right = new Vector3();
const up = new Vector3();
const forward = new Vector3();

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
  box: Box3,
  ground: number,
  camera: PerspectiveCamera,
  options: StandViewOptions,
): NamedView[] {
  const { sides = [SIDE], distances = [], heights = [], hours = [] } = options;
  const center = box.getCenter(new Vector3());
  const views: NamedView[] = [];
  for (const hour of orNothing(hours)) {
    for (const side of sides) {
      for (const asked of orNothing(distances)) {
        for (const height of orNothing(heights)) {
          const parts = [
            name,
            side,
            asked === undefined ? '' : `${asked}m`,
            height === undefined ? '' : `${height}up`,
            hour === undefined ? '' : `${hour}h`,
          ];
          const filling = fillingDistance(box, center, side, camera);
          const distance = asked ?? filling;
          // From afar one stands no higher than from near.
          const eye = height === undefined ? center.y + SLOPE * Math.min(distance, filling) : ground + height;
          views.push({
            name: parts.filter(Boolean).join('-'),
            time: hour ?? HOUR,
            ...(side === ABOVE
              ? lookDown(center, distance)
              : lookFrom(
                  yawOf(side),
                  center,
                  distance,
                  height === undefined ? Math.max(eye, ground + LOWEST_EYE) : eye,
                )),
          });
        }
      }
    }
  }
  return views;
}

/** Poses "x,y,z,yaw,pitch", at every hour. */
export function posedViews(poses: readonly string[], hours: readonly number[] = []): NamedView[] {
  return poses.flatMap(pose => {
    const [x, y, z, yaw, pitch] = pose.split(',').map(Number);
    return (hours.length ? hours : [HOUR]).map(time => ({
      name: `${pose}-${time}h`,
      time,
      p: [x, y, z] as const,
      yaw,
      pitch,
    }));
  });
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

/** The least distance from the middle at which all corners of the box are in the picture. */
function fillingDistance({ min, max }: Box3, center: Vector3, side: string, camera: PerspectiveCamera) {
  const yaw = side === ABOVE ? 0 : yawOf(side);
  const slope = side === ABOVE ? Infinity : SLOPE;
  const pitch = -Math.atan(slope);
  forward.set(-Math.sin(yaw) * Math.cos(pitch), Math.sin(pitch), -Math.cos(yaw) * Math.cos(pitch));
  right.set(Math.cos(yaw), 0, -Math.sin(yaw));
  up.crossVectors(right, forward);
  const halfHeight = Math.tan(MathUtils.degToRad(camera.fov / 2)) / MARGIN;
  let distance = 0;
  for (let i = 0; i < 8; i++) {
    corner.set(i & 1 ? max.x : min.x, i & 2 ? max.y : min.y, i & 4 ? max.z : min.z).sub(center);
    const across = Math.abs(corner.dot(right)) / (halfHeight * camera.aspect);
    const along = Math.abs(corner.dot(up)) / halfHeight;
    distance = Math.max(distance, Math.max(across, along) - corner.dot(forward));
  }
  return distance;
}

function lookDown({ x, y, z }: Vector3, distance: number) {
  return { p: [x, y + distance, z], yaw: 0, pitch: -Math.PI / 2 } as const;
}

/** Keeps the distance, as far as the eye's height allows it. */
function lookFrom(yaw: number, { x, y, z }: Vector3, distance: number, eye: number) {
  const rise = eye - y;
  const away = Math.sqrt(Math.max(distance ** 2 - rise ** 2, (0.1 * distance) ** 2));
  const p = [x + away * Math.sin(yaw), eye, z + away * Math.cos(yaw)] as const;
  return { p, yaw, pitch: -Math.atan2(rise, away) };
}
