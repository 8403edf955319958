import {
  Box3,
  type Camera,
  Frustum,
  Matrix4,
  type PerspectiveCamera,
  Quaternion,
  Sphere,
  Vector3,
} from 'three';
import { GPU } from '../../../gpu/GPU.ts';
import { smoothstep } from '../../../math/numbers.ts';
import { InstanceBatch, RECORD_FLOATS } from '../../../render/batch/InstanceBatch.ts';
import type { BatchKind } from '../../../render/batch/mergeKinds.ts';
import { setViewFrustum } from '../../../render/drawing/viewFrustum.ts';
import type { SceneMesh } from '../../../render/SceneMesh.ts';
import { FishModelId } from '../FishModelId.ts';
import type { BonyFish } from '../fishShapes.ts';
import { createFishPropsMaterial } from '../shading/createFishMaterial.ts';
import { bendAnchor, gillAnchor, type Point, restHeight, tailAnchor } from './fishAnchors.ts';
import { type FishPropPose, fishPropPoses } from './fishPropPoses.ts';
import { type FishPropKind, propGeometry } from './propGeometry.ts';

/** How an item is held. Bends are radians over its length. */
export interface FishPropBend {
  /** The body's point that lands on the given place, in lengths of the fish. */
  anchor?: Point;
  /** Sideways, and up or down. */
  curl?: number;
  sag?: number;
  /** How far the mouth is open (radians). */
  jaw?: number;
}

/** How an item looks, from 0 to 1. Items with the same seed wear the same marks. */
export interface FishPropLook extends FishPropBend {
  seed?: number;
  cloudy?: number;
  wet?: number;
  dried?: number;
  blood?: number;
}

/** Distances (m) at which items vanish and from which on they fade, and up to which they cast shadows. */
const FAR = 90;
const FADE_FROM = 0.9 * FAR;
const SHADOW_REACH = 22;
/** The finer model serves up to so many lengths away; the last part of them is a change-over. */
const FINE_LENGTHS = 28;
const CHANGE_FROM = 0.88;

/** Kinds of the batch for each thing on display: fine, coarse, and coarse for shadows alone. */
const KINDS_PER_THING = 3;

const placed = new Matrix4();
const position = new Vector3();
const rotation = new Quaternion();
const scale = new Vector3();
const anchorPoint = new Vector3();
const eye = new Vector3();
const frustum = new Frustum();
const sphere = new Sphere();

/**
 * Fish on display, with the ice, leaves and lobsters around them, drawn as one batch. First `add` all items, then
 * `build` once. An item keeps its number in the order of adding; `place` moves it later.
 */
export class FishProps {
  readonly restHeight = restHeight;
  readonly tailAnchor = tailAnchor;
  readonly gillAnchor = gillAnchor;
  private readonly _things = new Map<string, { first: number; kind: FishPropKind; model?: BonyFish }>();
  private _records: number[] = [];
  private _firstKinds: number[] = [];
  private _built: Built | undefined;
  private _lastToken: number | undefined;

  get count(): number {
    return this._built?.kind0.length ?? this._firstKinds.length;
  }
  /** Holds the items' records. Whoever rewrites them keeps `pos` in step and calls `batch.upload`. */
  get batch(): InstanceBatch {
    return this._parts.batch;
  }
  /** x, y, z and length of each item, from which `cull` chooses. */
  get pos(): Float32Array {
    return this._parts.pos;
  }

  /** Puts an item where `matrix` says, turned into the pose before. Returns its number. */
  add(
    kind: FishPropKind,
    model: BonyFish | undefined,
    matrix: Matrix4,
    pose: FishPropPose,
    length: number,
    look: FishPropLook = {},
  ): number {
    if (this._built) throw new Error('FishProps: add after build');
    const { seed = Math.random(), cloudy = 0.4, wet = 1, dried = 0, blood = 0 } = look;
    const key = `${kind}:${model ?? ''}`;
    const thing = this._things.get(key) ?? { first: KINDS_PER_THING * this._things.size, kind, model };
    this._things.set(key, thing);
    const number = this._firstKinds.push(thing.first) - 1;
    const record = number * RECORD_FLOATS;
    writePlace(this._records, record, matrix, pose, length, look);
    this._records[record + 8] = (model ? FishModelId[model] : 0) + 0.9 * (seed - Math.floor(seed));
    this._records.push(cloudy, wet, dried, blood);
    return number;
  }

  /** Makes the meshes; the returned one chooses by itself what to draw. */
  build(): SceneMesh {
    const kinds = [...this._things.values()].flatMap(({ kind, model }): BatchKind[] => {
      const coarse = propGeometry(kind, model, 1);
      return [
        { geometry: propGeometry(kind, model, 0) },
        { geometry: coarse },
        { geometry: coarse, shadow: true, shadowOnly: true },
      ];
    });
    const count = this._firstKinds.length;
    const batch = new InstanceBatch('FishProps', kinds, { maxInstances: Math.max(1, count), fade: true });
    batch.data.set(this._records);
    batch.upload();
    const pos = new Float32Array(4 * count);
    for (let i = 0; i < count; i++)
      pos.set(batch.data.subarray(RECORD_FLOATS * i, RECORD_FLOATS * i + 4), 4 * i);

    const mesh = batch.createMesh(createFishPropsMaterial(batch), { castShadow: true });
    mesh.name = 'village_fish';
    const fadeMesh = batch.createFadeMesh(createFishPropsMaterial(batch, { fade: true }));
    mesh.add(fadeMesh);
    mesh.geometry.boundingBox = fadeMesh.geometry.boundingBox = boundsOf(pos);
    const chooseDraws = mesh.onBeforeRender;
    mesh.onBeforeRender = (renderer, scene, camera, ...rest) => {
      if (camera && isPerspective(camera)) this.cull(camera, GPU.frame);
      chooseDraws(renderer, scene, camera, ...rest);
    };
    this._built = { batch, pos, kind0: Uint16Array.from(this._firstKinds) };
    this._records = [];
    this._firstKinds = [];
    return mesh;
  }

  /** Moves a built item; its marks and its look stay. */
  place(item: number, matrix: Matrix4, pose: FishPropPose, length: number, bend: FishPropBend = {}) {
    const { batch, pos } = this._parts;
    const { data } = batch;
    const record = item * RECORD_FLOATS;
    writePlace(data, record, matrix, pose, length, bend);
    for (let k = 0; k < 4; k++) pos[4 * item + k] = data[record + k];
    batch.upload();
  }

  /** Lists what a camera sees. The same token again changes nothing. */
  cull(camera: PerspectiveCamera, token: number) {
    if (token === this._lastToken) return;
    this._lastToken = token;
    const { batch, pos, kind0 } = this._parts;
    setViewFrustum(frustum, camera);
    eye.setFromMatrixPosition(camera.matrixWorld);
    batch.begin();
    for (let i = 0; i < kind0.length; i++) {
      const length = pos[4 * i + 3];
      sphere.center.set(pos[4 * i], pos[4 * i + 1], pos[4 * i + 2]);
      sphere.radius = 0.8 * length;
      const distance = sphere.center.distanceTo(eye);
      if (distance > FAR) continue;
      const fine = kind0[i];
      // Also of what lies just out of view.
      if (distance < SHADOW_REACH) batch.add(fine + 2, i);
      if (!frustum.intersectsSphere(sphere)) continue;
      const change = FINE_LENGTHS * length;
      const kind = distance < change ? fine : fine + 1;
      if (distance > FADE_FROM) {
        batch.addFade(kind, i, 1 - smoothstep(FADE_FROM, FAR, distance), false);
      } else if (distance > CHANGE_FROM * change && distance < change) {
        const fade = smoothstep(CHANGE_FROM * change, change, distance);
        batch.addFade(fine, i, fade, true);
        batch.addFade(fine + 1, i, fade, false);
      } else {
        batch.add(kind, i);
      }
    }
    batch.commit();
  }

  private get _parts(): Built {
    if (!this._built) throw new Error('FishProps: not built yet');
    return this._built;
  }
}

interface Built {
  batch: InstanceBatch;
  pos: Float32Array;
  /** The first of each item's kinds. */
  kind0: Uint16Array;
}

/** The vertices are those of models at the origin: only the records tell what space the items fill. */
function boundsOf(pos: Float32Array): Box3 {
  const bounds = new Box3();
  for (let k = 0; k < pos.length; k += 4) {
    bounds.expandByPoint(position.fromArray(pos, k).addScalar(pos[k + 3] / 2));
    bounds.expandByPoint(position.subScalar(pos[k + 3]));
  }
  return bounds;
}

/** Writes the first twelve floats of a record, but for the model and its seed. */
function writePlace(
  record: { [index: number]: number },
  at: number,
  matrix: Matrix4,
  pose: FishPropPose,
  length: number,
  { anchor = [0, 0, 0], curl = 0, sag = 0, jaw = 0 }: FishPropBend,
) {
  placed.multiplyMatrices(matrix, fishPropPoses[pose]).decompose(position, rotation, scale);
  anchorPoint
    .set(...bendAnchor(anchor, curl, sag))
    .multiplyScalar(length)
    .applyQuaternion(rotation);
  position.sub(anchorPoint);
  record[at] = position.x;
  record[at + 1] = position.y;
  record[at + 2] = position.z;
  record[at + 3] = length;
  record[at + 4] = rotation.x;
  record[at + 5] = rotation.y;
  record[at + 6] = rotation.z;
  record[at + 7] = rotation.w;
  record[at + 9] = curl;
  record[at + 10] = sag;
  record[at + 11] = jaw;
}

function isPerspective(camera: Camera): camera is PerspectiveCamera {
  return 'isPerspectiveCamera' in camera;
}
