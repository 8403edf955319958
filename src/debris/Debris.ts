import { type Camera, Group, type Object3D } from 'three';
import { MeshKit } from '../render/kit/MeshKit.ts';
import type { SceneMaterial } from '../render/materials/SceneMaterial.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import type { TerrainMesh } from '../terrain/TerrainMesh.ts';
import { PropStamper } from '../village/PropStamper.ts';
import { assembleDebris, assembleModels, type ClutterLooks } from './assembleDebris.ts';
import { createDebrisNatureMaterial } from './materials/createDebrisNatureMaterial.ts';
import { DebrisPebbles } from './pebbles/DebrisPebbles.ts';
import type { ClutteredVillage, Surroundings } from './planner/Surroundings.ts';
import { strewIsland } from './planner/strewIsland.ts';
import { layPlainModels } from './scanned/layPlainModels.ts';
import type { ScanPlacement } from './scanned/scanAssets.ts';

export interface DebrisOptions extends Omit<Surroundings, 'terrain' | 'village'> {
  scene: Object3D;
  terrain: Pick<TerrainMesh, 'data' | 'gpu'>;
  /** Lends its materials. */
  village: ClutteredVillage & ClutterLooks;
  seed?: number;
}

/** What the sea and the people leave lying about: all of it placed once, the same at every start. */
export class Debris {
  readonly group = new Group();
  readonly materials: { readonly nature: SceneMaterial };
  readonly meshes: readonly SceneMesh[];
  readonly pebbles: DebrisPebbles;
  /** Where models of driftwood and conches lie. */
  readonly scanned: readonly ScanPlacement[];
  /** Shown in their place: hide them once they have loaded. What one runs into is there either way. */
  readonly plainModels: readonly SceneMesh[];
  /** Milliseconds of each stage. */
  readonly timings: Readonly<Record<string, number>>;

  constructor({ scene, terrain, village, seed, ...surroundings }: DebrisOptions) {
    const { data, gpu } = terrain;
    const start = performance.now();
    const kit = new MeshKit();
    const stamper = new PropStamper(kit);
    const strewn = strewIsland({ kit, stamper, terrain: data, village, seed, ...surroundings });
    const placed = performance.now();
    this.materials = { nature: createDebrisNatureMaterial(gpu) };
    const ground = (x: number, z: number) => data.heightAt(x, z);
    const meshes = assembleDebris(kit, ground, village, this.materials.nature);
    const plain = new MeshKit();
    layPlainModels(plain, strewn.scanned);
    this.plainModels = assembleModels(plain, ground, village, this.materials.nature);
    const assembled = performance.now();
    this.pebbles = new DebrisPebbles({ terrain: data, gpu, mask: strewn.mask });
    this.meshes = [...meshes, ...this.plainModels, this.pebbles.mesh];
    this.scanned = strewn.scanned;
    const end = performance.now();
    this.timings = {
      ...strewn.timings,
      place: placed - start,
      assemble: assembled - placed,
      pebbles: end - assembled,
      total: end - start,
    };

    this.group.name = 'Debris';
    this.group.matrixAutoUpdate = false;
    this.group.add(...(this.meshes as unknown as Object3D[]));
    scene.add(this.group);
  }

  /** Once a frame, with the main camera. */
  update(camera: Camera) {
    this.pebbles.update(camera);
  }

  dispose() {
    for (const mesh of this.meshes) mesh.geometry.dispose();
    this.materials.nature.dispose();
    this.pebbles.dispose();
    this.group.removeFromParent();
  }
}
