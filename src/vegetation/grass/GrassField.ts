/*
 * Draws grass as three instanced meshes, one for each level of detail, that share a material.
 * `GrassCells` writes the corners of visible cells straight into the arrays behind the instance
 * attributes. `update` then sets the instance counts and uploads the filled part, but does so only
 * when the camera has moved or turned.
 */
import { type Camera, DynamicDrawUsage, InstancedBufferAttribute, type InstancedBufferGeometry } from 'three';
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { uploadPrefix } from '../../render/shapes/uploadPrefix.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { terrainHeightTexture } from '../../terrain/terrainHeightTexture.ts';
import { buildGrassPatch } from './buildGrassPatch.ts';
import { type CellList, GrassCells } from './GrassCells.ts';
import { createGrassMaterial } from './grassMaterial.ts';
import { grassSlots } from './grassSlots.ts';
import type { GroundcoverMask } from './groundcoverMask.ts';

export interface GrassFieldOptions {
  terrain: TerrainData;
  mask: GroundcoverMask;
}

/** The cells drawn with one patch of grass. */
interface GrassLevel extends CellList {
  readonly mesh: SceneMesh;
  readonly geometry: InstancedBufferGeometry;
  readonly iCell: InstancedBufferAttribute;
}

const SEED = 7;

/** The grass around the camera: three patches of blades, each drawn in all cells at its distance. */
export class GrassField {
  readonly terrain: TerrainData;
  readonly heightTex: GpuTexture;
  readonly maskTex: GpuTexture;
  readonly cells: GrassCells;
  readonly material: Material;
  readonly levels: Readonly<Record<'near' | 'mid' | 'far', GrassLevel>>;
  private readonly _levels: readonly GrassLevel[];

  constructor({ terrain, mask }: GrassFieldOptions) {
    this.terrain = terrain;
    this.heightTex = terrainHeightTexture(terrain);
    this.maskTex = new GpuTexture({
      label: 'grassMask',
      width: mask.res,
      height: mask.res,
      data: mask.data,
    });
    this.cells = new GrassCells(terrain, mask);
    // The material receives a field still under construction: textures and cells are set by now,
    // the levels are not.
    this.material = createGrassMaterial(this);
    // All levels grow from the same slots and seed.
    const slots = grassSlots(SEED);
    const createLevel = (name: string, level: 0 | 1 | 2, max: number): GrassLevel => {
      const geometry = buildGrassPatch(level, slots, SEED).build();
      const corners = new Float32Array(4 * max);
      // The attribute keeps this very array, so what `GrassCells` writes to `corners` needs no
      // copying, just an upload.
      const iCell = new InstancedBufferAttribute(corners, 4).setUsage(DynamicDrawUsage);
      geometry.setAttribute('iCell', iCell);
      const mesh = new SceneMesh(geometry, this.material);
      mesh.name = name;
      // The geometry's bounds know nothing of the cells it is repeated in, so culling by them
      // could hide visible grass. The cells have been chosen by the camera already.
      mesh.frustumCulled = false;
      mesh.matrixAutoUpdate = false;
      mesh.staticVelocity = true;
      return { mesh, geometry, iCell, corners, max, count: 0 };
    };
    // Cells that find `near` full go to `mid`; those that find `mid` or `far` full are left out.
    this.levels = {
      near: createLevel('veg-grass-near', 0, 48),
      mid: createLevel('veg-grass-mid', 1, 160),
      far: createLevel('veg-grass-far', 2, 420),
    };
    this._levels = Object.values(this.levels);
  }

  get meshes(): SceneMesh[] {
    return this._levels.map(({ mesh }) => mesh);
  }

  /** Once a frame, with the main camera; returns whether other cells are drawn now. */
  update(camera: Camera): boolean {
    if (!this.cells.list(camera, this.levels)) return false;
    for (const { geometry, iCell, count } of this._levels) {
      geometry.instanceCount = count;
      // Four floats per cell: 30 cells upload 120 floats. An empty level still uploads one cell,
      // so the range is never empty, and its instance count of 0 keeps that cell from being drawn.
      uploadPrefix(iCell, 4 * Math.max(1, count));
    }
    return true;
  }

  dispose() {
    this.maskTex.destroy();
    this.material.dispose();
    for (const { geometry } of this._levels) geometry.dispose();
  }
}
