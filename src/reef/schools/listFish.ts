/*
 * Culls, poses and lists one frame's fish for an instanced batch. A group out of view is skipped
 * whole; in the others each fish is posed, measured on the screen, then dropped or written at its
 * own index and listed under one or two levels of detail. The scratch objects are shared by the
 * module, so frustum, eye and pace must be set before the loop, and listings go between begin and
 * commit.
 */
import { type Camera, Euler, Frustum, Quaternion, Sphere, Vector3 } from 'three';
import { smoothstep } from '../../math/numbers.ts';
import { type InstanceBatch, RECORD_FLOATS } from '../../render/batch/InstanceBatch.ts';
import { setViewFrustum } from '../../render/drawing/viewFrustum.ts';
import { type FishModel, FishModelId } from '../fish/FishModelId.ts';
import { beatWidth, type PosePace, poseFish, setPosePace } from './poseFish.ts';
import type { SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';
import { schoolConstants } from './schoolConstants.ts';

/** What the lists are written to. */
export type FishBatch = Pick<InstanceBatch, 'data' | 'begin' | 'add' | 'addFade' | 'commit' | 'upload'>;

export interface FishView {
  camera: Camera;
  /** Pixels of the picture. */
  height: number;
  dt: number;
}

const { drawDistance, fadeFrom, levels, levelBand, smallest } = schoolConstants;

const frustum = new Frustum();
const sphere = new Sphere();
const eye = new Vector3();
const angles = new Euler(0, 0, 0, 'YXZ');
const turn = new Quaternion();
const pace: PosePace = { dt: 0, turn: 0, bank: 0 };

/** Lists the fish in view, each at the level of detail that its size on the screen asks for. */
export function listFish(
  { fish, groups }: Pick<SchoolSea, 'fish' | 'groups'>,
  batch: FishBatch,
  firstKinds: ReadonlyMap<FishModel, number>,
  { camera, height, dt }: FishView,
) {
  setViewFrustum(frustum, camera);
  eye.setFromMatrixPosition(camera.matrixWorld);
  setPosePace(pace, dt);
  // For a perspective camera element 5 is 1 / tan(fov / 2), so this is how many pixels a metre
  // covers at a distance of one metre.
  const pixels = camera.projectionMatrix.elements[5] * height * 0.5;
  batch.begin();
  for (const group of groups) {
    if (!group.active || !isGroupInView(group)) continue;
    const firstKind = firstKinds.get(group.species.model) ?? 0;
    for (let k = group.offset; k < group.offset + group.count; k++) {
      // Posed before the tests of the single fish, so that one just outside the picture goes on
      // turning and beating its tail.
      const step = poseFish(fish, group, k, pace);
      const length = fish.size[k];
      sphere.center.fromArray(fish.pos, 3 * k);
      sphere.radius = 0.7 * length;
      const distance = sphere.center.distanceTo(eye);
      // The least distance of 0.1 m avoids a division by zero for a fish at the eye.
      const size = (length * pixels) / Math.max(distance, 0.1);
      if (distance > drawDistance + length || size < smallest || !frustum.intersectsSphere(sphere)) continue;
      writeRecord(batch.data, fish, group, k, step);
      if (distance > fadeFrom * drawDistance) {
        // Ends at the very distance where the test above drops the fish: for one of 0.2 m it runs
        // from 40.5 m to 45.2 m.
        const gone = smoothstep(fadeFrom * drawDistance, drawDistance + length, distance);
        batch.addFade(firstKind + levelOf(size), k, 1 - gone, false);
      } else {
        addLevel(batch, firstKind, k, size);
      }
    }
  }
  batch.commit();
  batch.upload();
}

function isGroupInView({ center, radius }: SchoolGroup): boolean {
  sphere.center.copy(center);
  sphere.radius = radius + 2;
  return center.distanceTo(eye) <= drawDistance + radius && frustum.intersectsSphere(sphere);
}

/** Level of detail for a length on the screen (pixels). */
function levelOf(size: number): number {
  let level = 0;
  // 300 pixels pass the limit of 320 but not that of 80, which gives level 1; 10 pixels pass all
  // three and give level 3.
  while (level < levels.length && size <= levels[level]) level++;
  return level;
}

/** Just above a level's limit the next one already shows through. */
function addLevel(batch: FishBatch, firstKind: number, k: number, size: number) {
  const level = levelOf(size);
  const kind = firstKind + level;
  if (level === levels.length || size >= levelBand * levels[level]) {
    batch.add(kind, k);
    return;
  }
  // The edges run downwards: 340 pixels, between 368 and 320, give a fade of about 0.62, which
  // both levels receive.
  const fade = smoothstep(levelBand * levels[level], levels[level], size);
  batch.addFade(kind, k, fade, true);
  batch.addFade(kind + 1, k, fade, false);
}

function writeRecord(data: Float32Array, fish: SchoolFish, group: SchoolGroup, k: number, step: number) {
  const { pos, prev, head } = fish;
  const from = 3 * k;
  // A positive turn about x tips +z downwards, hence the minus; the arcsine needs a heading of
  // unit length.
  angles.set(-Math.asin(head[from + 1]), Math.atan2(head[from], head[from + 2]), fish.roll[k], 'YXZ');
  turn.setFromEuler(angles, false);
  const at = RECORD_FLOATS * k;
  data[at] = pos[from];
  data[at + 1] = pos[from + 1];
  data[at + 2] = pos[from + 2];
  data[at + 3] = fish.size[k];
  data[at + 4] = turn.x;
  data[at + 5] = turn.y;
  data[at + 6] = turn.z;
  data[at + 7] = turn.w;
  data[at + 8] = fish.phase[k];
  data[at + 9] = beatWidth(fish, group, k);
  data[at + 10] = fish.bend[k];
  // One float carries two values: the seed adds less than 0.9 to the model's number.
  data[at + 11] = FishModelId[group.species.model] + 0.9 * fish.seed[k];
  data[at + 12] = pos[from] - prev[from];
  data[at + 13] = pos[from + 1] - prev[from + 1];
  data[at + 14] = pos[from + 2] - prev[from + 2];
  data[at + 15] = step;
}
