/*
 * Builds a stand that lets each item add its debris to one shared kit, then turns the kit into
 * meshes on the island's real ground. The caller's options may replace any of the defaults,
 * `place` included.
 */
import type { Object3D } from 'three';
import { assembleDebris } from '../debris/assembleDebris.ts';
import type { DebrisSite } from '../debris/builders/DebrisSite.ts';
import { createDebrisNatureMaterial } from '../debris/materials/createDebrisNatureMaterial.ts';
import { seededRandom } from '../math/numbers.ts';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { createVillageMaterials } from '../village/VillageMaterials.ts';
import { VillageTextureBaker } from '../village/VillageTextureBaker.ts';
import type { Stand } from './Stand.ts';

/** Lays things in a row on the beach, each `apart` metres from the last. */
export function debrisStand(
  apart: number,
  items: readonly ((site: DebrisSite, x: number, z: number) => void)[],
  options?: Partial<Stand>,
): Stand {
  return {
    terrain: true,
    size: apart * items.length,
    lookAt: [0, 0.05, 0],
    ...options,
    place({ scene, spot, need }) {
      const terrain = need('terrainData');
      const ground = (x: number, z: number) => terrain.heightAt(x, z);
      const kit = new MeshKit();
      // The fixed seed gives the same debris every time. The items draw from one generator in
      // turn, so changing an item can alter those after it.
      const site = { kit, ground, rand: seededRandom(5) };
      items.forEach((add, k) => {
        // Centres the row on the spot: three items 2 m apart stand at -2, 0 and +2.
        add(site, spot.x + (k - (items.length - 1) / 2) * apart, spot.z);
      });
      const textures = new VillageTextureBaker();
      const village = { textures, materials: createVillageMaterials(textures) };
      const nature = createDebrisNatureMaterial(need('terrainGPU'));
      const meshes = assembleDebris(kit, ground, village, nature);
      scene.add(...(meshes as unknown as Object3D[]));
      // Nothing here moves, so there is no exhibit to step.
      return undefined;
    },
  };
}
