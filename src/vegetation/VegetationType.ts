import type { Vector3 } from 'three';
import type { SceneInstancedMesh } from '../render/SceneMesh.ts';
import { InstanceLevel, type PlantMesh } from './InstanceLevel.ts';
import { InstanceSet, type PlantInstance } from './InstanceSet.ts';
import { sortByDistance } from './sortByDistance.ts';
import { VEG_LOD_BAND } from './vegetationRanges.ts';

type Fade = readonly [start: number, end: number];

export interface VegetationTypeOptions {
  /** Full plants. */
  near?: readonly PlantMesh[];
  /** What takes over from `nearRange` on. */
  far?: { parts: readonly PlantMesh[]; fade: Fade };
  nearRange?: number;
  /** Where the plants shrink away that have no far form. */
  fade?: Fade;
  /** Metres beyond the visible range within which plants are listed already. */
  margin?: number;
  /** Way of the camera after which the near plants are listed anew, and the far ones sorted. */
  refreshDistance?: number;
  farRefresh?: number;
  /** Keeps plants that only the near level shows out of the far one. */
  farExcludeNear?: boolean;
  sortNear?: boolean;
  sortFar?: boolean;
}

/** Most plants that are drawn in full. */
const MOST_NEAR = 6000;
/** Metres within which the order of plants doesn't matter. */
const NEAR_BAND = 0.25;
const FAR_BAND = 6;

/** All plants of one type, full around the camera and simple beyond. */
export class VegetationType {
  readonly inst: InstanceSet;
  readonly near: InstanceLevel | undefined;
  readonly far: InstanceLevel | undefined;
  readonly nearRange: number;
  readonly margin: number;
  readonly refreshDistance: number;
  readonly farRefresh: number;
  readonly queryRadius: number;
  readonly farExcludeNear: boolean;
  readonly sortNear: boolean;
  readonly sortFar: boolean;
  private readonly _foundIds: Int32Array;
  private readonly _nearIds: Int32Array;
  private readonly _farIds: Int32Array;
  /** Where the camera was at the last refresh, and at the last sorting. */
  private _lastX = Infinity;
  private _lastY = Infinity;
  private _lastZ = Infinity;
  private _farX = Infinity;
  private _farZ = Infinity;

  constructor(
    readonly name: string,
    instances: readonly PlantInstance[],
    options: VegetationTypeOptions,
  ) {
    const { near = [], far, nearRange = 100, fade = [nearRange, nearRange], margin = 14 } = options;
    this.inst = new InstanceSet(instances);
    const { count } = this.inst;
    this.nearRange = nearRange;
    this.margin = margin;
    this.refreshDistance = options.refreshDistance ?? 6;
    this.farRefresh = options.farRefresh ?? 16;
    this.queryRadius = (far ? nearRange * (1 + VEG_LOD_BAND / 2) : fade[1]) + margin;
    this.farExcludeNear = !!far && (options.farExcludeNear ?? false);
    this.sortNear = options.sortNear ?? false;
    this.sortFar = !!far && !this.farExcludeNear && (options.sortFar ?? false);
    this._foundIds = new Int32Array(count);
    this._nearIds = this.sortNear ? new Int32Array(count) : this._foundIds;
    this._farIds = new Int32Array(this.sortFar || this.farExcludeNear ? count : 0);
    if (near.length) {
      const range = far ? ([0, nearRange, nearRange + 0.01] as const) : ([0, ...fade] as const);
      this.near = new InstanceLevel(near, Math.min(count, MOST_NEAR), range);
      this.near.setDynamic();
    }
    if (far) {
      this.far = new InstanceLevel(far.parts, count, [nearRange, ...far.fade]);
      this.far.fill(this.inst);
      if (this.sortFar || this.farExcludeNear) this.far.setDynamic();
    }
  }

  get meshes(): SceneInstancedMesh[] {
    return [...(this.near?.meshes ?? []), ...(this.far?.meshes ?? [])];
  }

  /** Metres by which the camera has moved too far for the lists; negative while they hold. */
  overdue({ x, y, z }: Vector3): number {
    if (!this.near) return -1;
    if (this._lastX === Infinity) return 1e9;
    const moved = Math.hypot(x - this._lastX, y - this._lastY, z - this._lastZ) - this.refreshDistance;
    return this.sortFar ? Math.max(moved, this._farOverdue(x, z)) : moved;
  }

  /** Lists the plants for a camera when that is due; returns whether it was. */
  update(camera: Vector3, force = false): boolean {
    const { near, far, inst, _foundIds: foundIds, _nearIds: nearIds } = this;
    if (!near || (!force && this.overdue(camera) < 0)) return false;
    const { x, y, z } = camera;
    if (this.sortFar && far && this._farOverdue(x, z) >= 0) {
      this._farX = x;
      this._farZ = z;
      sortByDistance(inst, x, z, FAR_BAND, this._farIds);
      far.fill(inst, this._farIds, inst.count, false);
    }
    this._lastX = x;
    this._lastY = y;
    this._lastZ = z;
    const found = inst.queryNear(x, z, this.queryRadius, foundIds);
    if (this.sortNear) sortByDistance(inst, x, z, NEAR_BAND, nearIds, foundIds, found);
    near.fill(inst, nearIds, found);
    if (this.farExcludeNear && far) far.fill(inst, this._farIds, this._listFar(camera));
    return true;
  }

  private _farOverdue(x: number, z: number): number {
    if (this._farX === Infinity) return 1e9;
    return Math.hypot(x - this._farX, z - this._farZ) - this.farRefresh;
  }

  /** Plants that may show in their far form before the next refresh. */
  private _listFar({ x, y, z }: Vector3): number {
    const { inst, _farIds: ids } = this;
    const from = Math.max(0, this.nearRange * (1 - VEG_LOD_BAND / 2) - this.margin);
    let n = 0;
    for (let i = 0; i < inst.count; i++) {
      const dx = inst.x[i] - x;
      const dy = inst.y[i] - y;
      const dz = inst.z[i] - z;
      if (dx * dx + dy * dy + dz * dz >= from * from) ids[n++] = i;
    }
    return n;
  }
}
