/*
 * Builds a stand from a function that fills a mesh kit: its batches become meshes with the village
 * materials, and any fish it displays are added as a separate object.
 */
import { FishProps } from '../reef/fish/display/FishProps.ts';
import { RenderLayer } from '../render/drawing/renderLayers.ts';
import { MeshKit } from '../render/kit/MeshKit.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import { foldBatches } from '../village/foldBatches.ts';
import type { FishKit } from '../village/props/fishDisplay.ts';
import { createVillageMaterials } from '../village/VillageMaterials.ts';
import { VillageTextureBaker } from '../village/VillageTextureBaker.ts';
import type { Stand } from './Stand.ts';

/** Shows what builders make, standing on the sand. */
export function kitStand(build: (kit: MeshKit) => void, options?: Omit<Stand, 'place'>): Stand {
  // The ground height comes before the options, so a caller can change it.
  return {
    ground: 2.2,
    ...options,
    place({ scene, spot }) {
      const baker = new VillageTextureBaker();
      const materials = createVillageMaterials(baker);
      // In world coordinates, where cloth and nets sway.
      const kit: FishKit = new MeshKit().pushAt(spot.x, spot.y, spot.z);
      const fish = new FishProps();
      // Set before `build` runs, so that builders can hang their fish on the kit; the count is
      // known only afterwards.
      kit.fishDisplay = fish;
      build(kit);
      if (fish.count) scene.add(fish.build());
      // Has to come before the loop, which makes its meshes from the batches as they stand then.
      foldBatches(kit);
      for (const [name, batch] of kit.batches) {
        // A batch whose name has no village material is left out.
        if (!(name in materials)) continue;
        const mesh = new SceneMesh(batch.build(), materials[name as keyof typeof materials]);
        mesh.name = name;
        mesh.castShadow = name !== 'net' && name !== 'fabric';
        if (name === 'net') mesh.layers.set(RenderLayer.TRANSPARENT);
        // Calls the baker when a mesh is about to be drawn, not while the stand is being placed.
        mesh.onBeforeRender = () => baker.bake();
        scene.add(mesh);
      }
    },
  };
}
