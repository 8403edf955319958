import { type Camera, type Object3D, Vector2, Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { ShaderModule } from '../gpu/ShaderModule.ts';
import type { UniformHandle } from '../gpu/UniformBlock.ts';
import { wgslFloat } from '../gpu/wgslText.ts';
import { CdlodGrid } from '../render/cdlod/CdlodGrid.ts';
import { type SceneMaterial, sceneMaterial } from '../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import vertex from './ground/terrainVertex.wgsl?raw';
import type { TerrainData } from './TerrainData.ts';
import type { TerrainGPU } from './TerrainGPU.ts';
import { TERRAIN_MATERIAL_WGSL, TERRAIN_SURFACE_WGSL } from './terrainMaterialCode.ts';
import { terrainShadingModule } from './terrainShadingModule.ts';

/** 2048 m over 8 m nodes. */
const LOD_LEVELS = 9;

const nodeBounds: [low: number, high: number] = [0, 0];

/** Shader code that knows how wet the ground is. */
export interface TerrainWetnessHook {
  readonly modules: readonly ShaderModule[];
  /**
   * Defines `terrainWetness(xz: vec2f, h: f32, pixel: f32) -> vec2f`: wetness and stranded foam of a ground point
   * at height h, where a pixel is so many metres wide. It runs in branches: no derivatives there.
   */
  readonly code: string;
}

export interface TerrainMeshOptions {
  scene: Object3D;
  terrainData: TerrainData;
  terrainGPU: TerrainGPU;
  /** Quads per side of a grid node. */
  gridSize?: number;
  rangeFactor?: number;
  /** The ground lies in the hills' shadow. */
  sunShadow?: boolean;
}

/** The island as the player sees it: one grid that follows the camera, shaded from the mountains to the pebbles. */
export class TerrainMesh {
  readonly data: TerrainData;
  readonly gpu: TerrainGPU;
  readonly lod: CdlodGrid;
  readonly material: SceneMaterial;
  readonly mesh: SceneMesh;
  /** Factor by which wet ground darkens. */
  readonly params: { readonly wetDarken: UniformHandle };
  readonly sunShadow: boolean;
  /** Way of the wind's gusts so far; the grass bends to the same ones. */
  readonly gustOffset = new Vector2();
  /** Call `finalizeMaterial` after setting it. */
  wetness: TerrainWetnessHook | undefined;
  private readonly _viewPos = new Vector3();

  constructor(options: TerrainMeshOptions) {
    const { scene, terrainData, terrainGPU, gridSize = 40, rangeFactor = 2, sunShadow = true } = options;
    const { origin, size } = terrainData;
    this.data = terrainData;
    this.gpu = terrainGPU;
    this.sunShadow = sunShadow;
    this.lod = new CdlodGrid({
      gridSize,
      rangeFactor,
      leafSize: 8,
      levels: LOD_LEVELS,
      prefix: 'terrainLod',
      center: { x: origin, z: origin, size },
      heightBounds: (x0, z0, x1, z1) => terrainData.boundsFor(x0, z0, x1, z1, nodeBounds),
    });
    this.material = sceneMaterial({
      name: 'Terrain',
      roughness: 0.9,
      attributes: { nodeData: 'vec4f' },
      defines: { SEABED: 1 },
      vertex: vertex.replace('LOD_LEVELS', wgslFloat(LOD_LEVELS)),
      uniforms: {
        viewPos: ['vec3f', this._viewPos],
        wetDarken: ['f32', 0.58],
        gustOffset: ['vec2f', this.gustOffset],
      },
    });
    this.params = { wetDarken: this.material.uniforms.wetDarken };
    this.finalizeMaterial();

    this.mesh = new SceneMesh(this.lod.geometry, this.material);
    this.mesh.name = 'Terrain';
    this.mesh.frustumCulled = false;
    this.mesh.castShadow = true;
    this.mesh.staticVelocity = true;
    scene.add(this.mesh);
  }

  /** Assembles the material's shader; again whenever the wetness hook has changed. */
  finalizeMaterial(): void {
    const { gpu, material, wetness } = this;
    const shading = terrainShadingModule();
    const modules = [gpu.module, shading, this.lod.module];
    if (wetness) {
      modules.push(
        ...wetness.modules,
        new ShaderModule({
          name: 'terrainWetness',
          deps: [gpu.module, ...wetness.modules],
          code: wetness.code,
        }),
      );
    }
    modules.push(
      new ShaderModule({ name: 'terrainMaterial', deps: [gpu.module, shading], code: TERRAIN_MATERIAL_WGSL }),
    );
    material.modules = modules;
    material.defines.HAS_WETNESS = wetness ? 1 : 0;
    material.defines.MATERIAL_SUN_MODULATION = this.sunShadow ? 1 : 0;
    material.surface = TERRAIN_SURFACE_WGSL;
    material.needsUpdate = true;
  }

  /** Once a frame, with the main camera. */
  update(camera: Camera): void {
    this._viewPos.setFromMatrixPosition(camera.matrixWorld);
    this.lod.update(camera);
    const { windDir, windSpeed, dt } = sharedUniforms;
    this.gustOffset.addScaledVector(windDir.value, (0.7 * windSpeed.value + 1.5) * dt.value);
    this.gpu.updateSunShadow();
  }
}
