import { type Camera, DynamicDrawUsage, InstancedBufferAttribute, type InstancedBufferGeometry } from 'three';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { GroundCells } from '../../placement/GroundCells.ts';
import type { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { uploadPrefix } from '../../render/shapes/uploadPrefix.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { TerrainGPU } from '../../terrain/TerrainGPU.ts';
import { buildPebblePatch, PEBBLE_CELL, PEBBLE_DRIFT } from './buildPebblePatch.ts';
import { createPebbleMaterial, FILLING_FADE } from './createPebbleMaterial.ts';
import type { PebbleMask } from './PebbleMask.ts';

export const PEBBLE_MAX_CELLS = 240;
/** Metres from the camera up to which there are pebbles, on the map and in height. */
const REACH = 25;
/** How far the slots of a cell are shifted to fill it again with other stones. */
const FILLINGS = [
  [1.37, 2.11],
  [2.73, 0.59],
  [0.61, 3.31],
  [3.43, 1.23],
] as const;

/** Small stones, cobbles and shell grit around the camera: one patch, drawn wherever the mask has any. */
export class DebrisPebbles {
  readonly maskTex: GpuTexture;
  readonly geometry: InstancedBufferGeometry;
  readonly material: Material;
  readonly mesh: SceneMesh;
  /** Cells that are drawn. */
  count = 0;
  private readonly _terrain: TerrainData;
  private readonly _cells: GroundCells;
  /** Of the camera above the ground. */
  private _height = 0;
  private readonly _corners = new Float32Array(4 * PEBBLE_MAX_CELLS);
  private readonly _iCell = new InstancedBufferAttribute(this._corners, 4).setUsage(DynamicDrawUsage);

  constructor({ terrain, gpu, mask }: { terrain: TerrainData; gpu: TerrainGPU; mask: PebbleMask }) {
    this._terrain = terrain;
    this.maskTex = new GpuTexture({
      label: 'debrisPebbleMask',
      width: mask.res,
      height: mask.res,
      data: mask.data,
    });
    this._cells = new GroundCells(terrain, mask, {
      side: PEBBLE_CELL,
      bare: 6,
      channels: 3,
      roots: 0.2,
      tips: 0.3,
      spread: PEBBLE_DRIFT,
    });
    this.geometry = buildPebblePatch();
    this.geometry.setAttribute('iCell', this._iCell);
    this.material = createPebbleMaterial(gpu, this.maskTex);
    this.mesh = new SceneMesh(this.geometry, this.material);
    this.mesh.name = 'debris-pebbles';
    this.mesh.frustumCulled = false;
    this.mesh.castShadow = false;
    this.mesh.matrixAutoUpdate = false;
    this.mesh.staticVelocity = true;
  }

  /** Once a frame, with the main camera; returns whether other cells are drawn now. */
  update(camera: Camera): boolean {
    if (!this._cells.hasMoved(camera)) return false;
    const m = camera.matrixWorld.elements;
    this.count = 0;
    this.mesh.lowestPoint = Infinity;
    this._height = m[13] - this._terrain.heightAt(m[12], m[14]);
    if (this._height < REACH) this._cells.visit(camera, REACH, this._take);
    this.geometry.instanceCount = this.count;
    uploadPrefix(this._iCell, 4 * Math.max(1, this.count));
    return true;
  }

  dispose() {
    this.maskTex.destroy();
    this.material.dispose();
    this.geometry.dispose();
  }

  private readonly _take = (x: number, z: number, distance: number, ground: number) => {
    this.mesh.lowestPoint = Math.min(this.mesh.lowestPoint ?? Infinity, ground);
    this._add(x, z, 0, 0);
    if (distance > FILLING_FADE[1] || this._height > FILLING_FADE[1]) return;
    for (const [dx, dz] of FILLINGS) this._add(x, z, dx, dz);
  };

  private _add(x: number, z: number, dx: number, dz: number) {
    if (this.count === PEBBLE_MAX_CELLS) return;
    const at = 4 * this.count++;
    this._corners[at] = x;
    this._corners[at + 1] = z;
    this._corners[at + 2] = dx;
    this._corners[at + 3] = dz;
  }
}
