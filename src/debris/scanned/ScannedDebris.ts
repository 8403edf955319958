import { type Camera, Euler, Frustum, Matrix4, type Object3D, Quaternion, Sphere, Vector3 } from 'three';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { FadedInstances } from '../../render/batch/FadedInstances.ts';
import { ViewWatch } from '../../render/drawing/ViewWatch.ts';
import { setViewFrustum } from '../../render/drawing/viewFrustum.ts';
import type { SceneMaterial } from '../../render/materials/SceneMaterial.ts';
import type { SceneInstancedMesh } from '../../render/SceneMesh.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { createScannedMaterial } from './createScannedMaterial.ts';
import { fetchDebrisFile } from './debrisFiles.ts';
import { loadAtlas, type ScanMap } from './loadAtlas.ts';
import { mergeLevel } from './mergeLevel.ts';
import { parseGlb } from './parseGlb.ts';
import { type ScanPlacement, scanAssets } from './scanAssets.ts';
import { SCAN_LOD, scanFades } from './scanLevels.ts';

const FOLDER = './models/debris/';
/** A piece is listed while its sphere, widened by this, is in view. */
const MARGIN = 6;
/** The lists hold until the camera has gone so far, or turned. */
const STEP = 0.5;

/** A placement with what drawing it needs. */
export interface ScanInstance extends ScanPlacement {
  matrix: Matrix4;
  /** Half the diagonal of the scaled model. */
  radius: number;
}

interface ScannedDebrisOptions {
  gpu: Pick<TerrainGPU, 'module' | 'sunModulationModule'>;
  instances: readonly ScanPlacement[];
  /** Receives the meshes. */
  parent: Object3D;
}

const frustum = new Frustum();
const sphere = new Sphere();
const fades = { second: 0, third: 0, gone: 0 };

/** Driftwood and shells that one sees from close by: each level of detail of all of them is one draw. */
export class ScannedDebris {
  readonly instances: readonly ScanInstance[];
  /** Settles when the models are there, or have failed to load. */
  readonly promise: Promise<void>;
  ready = false;
  loadMs = 0;
  meshes: SceneInstancedMesh[] = [];
  material: SceneMaterial | undefined;
  textures: Readonly<Record<ScanMap, GpuTexture>> | undefined;
  private readonly _gpu: ScannedDebrisOptions['gpu'];
  private readonly _parent: Object3D;
  private readonly _view = new ViewWatch(STEP);
  private _levels: FadedInstances[] = [];
  private _isDisposed = false;

  constructor({ gpu, instances, parent }: ScannedDebrisOptions) {
    this._gpu = gpu;
    this._parent = parent;
    this.instances = instances.map(placement => ({
      ...placement,
      matrix: matrixOf(placement),
      radius: radiusOf(placement),
    }));
    this.promise = this._load().catch(error => console.error('ScannedDebris: load failed', error));
  }

  /** Lists the pieces in view, each at the level that its distance asks for. */
  update(camera: Camera) {
    if (!this.ready) return;
    if (!this._view.hasChanged(camera)) return;
    setViewFrustum(frustum, camera);
    for (const level of this._levels) level.count = 0;
    for (const instance of this.instances) {
      sphere.center.set(instance.x, instance.y, instance.z);
      sphere.radius = instance.radius + MARGIN;
      if (!frustum.intersectsSphere(sphere)) continue;
      scanFades(sphere.center.distanceTo(this._view.eye) - 6 * instance.radius, fades);
      const { second, third, gone } = fades;
      if (gone >= 1) continue;
      if (second < 1) this._list(0, instance, second, true);
      if (second > 0 && third < 1) this._list(1, instance, third > 0 ? third : second, third > 0);
      if (third > 0) this._list(2, instance, third * (1 - gone), false);
    }
    for (const level of this._levels) level.commit();
  }

  dispose() {
    this._isDisposed = true;
    this.ready = false;
    for (const mesh of this.meshes) {
      mesh.geometry.dispose();
      mesh.removeFromParent();
    }
    this.material?.dispose();
    for (const texture of Object.values(this.textures ?? {})) texture.destroy();
  }

  /** `outgoing` marks the level that is left behind as the fade grows. */
  private _list(index: number, { asset, rnd, matrix }: ScanInstance, fade: number, outgoing: boolean) {
    const level = this._levels[index];
    level.fades.setXYZW(level.add(matrix), asset, rnd, fade, outgoing ? 1 : 0);
  }

  private async _load() {
    const start = performance.now();
    const [models, albedo, normal, arm] = await Promise.all([
      Promise.all(
        scanAssets.map(async ({ file }) => parseGlb(await fetchDebrisFile(`${FOLDER}${file}.glb`))),
      ),
      loadAtlas(FOLDER, 'albedo'),
      loadAtlas(FOLDER, 'normal'),
      loadAtlas(FOLDER, 'arm'),
    ]);
    const geometries = SCAN_LOD.distances.map((_, level) =>
      mergeLevel(
        models.map(({ meshes }) => meshes),
        level,
      ),
    );
    this.textures = { albedo, normal, arm };
    const material = createScannedMaterial(this._gpu, this.textures);
    this.material = material;
    if (this._isDisposed) return this.dispose();

    this._levels = geometries.map(
      geometry => new FadedInstances(geometry, material, this.instances.length, 'iData', 4),
    );
    this.meshes = this._levels.map(({ mesh }, level) => {
      mesh.name = `debris-scan-lod${level}`;
      mesh.castShadow = level === 0;
      return mesh;
    });
    this._parent.add(...(this.meshes as unknown as Object3D[]));
    this.loadMs = performance.now() - start;
    this.ready = true;
  }
}

/** Its length tilts with the slope, then it rolls about itself, then it turns. */
function matrixOf({ x, y, z, yaw, pitch, roll, sx, sy, sz }: ScanPlacement): Matrix4 {
  const rotation = new Quaternion().setFromEuler(new Euler(roll, yaw, pitch, 'YZX'));
  return new Matrix4().compose(new Vector3(x, y, z), rotation, new Vector3(sx, sy, sz));
}

function radiusOf({ asset, sx, sy, sz }: ScanPlacement): number {
  const [length, height, width] = scanAssets[asset].size;
  return Math.hypot(length * sx, height * sy, width * sz) / 2;
}
