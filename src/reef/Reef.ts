import type { Camera, Object3D } from 'three';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { DrawnReef } from './drawing/DrawnReef.ts';
import { buildReefVariants } from './organisms/buildReefVariants.ts';
import { type GrownReef, growReef } from './placement/growReef.ts';
import type { ReefTerrain } from './placement/ReefPlacer.ts';

export interface ReefOptions {
  scene: Object3D;
  terrain: ReefTerrain;
}

/** The coral reef, the bay's patches and the seagrass, the same at every start. */
export class Reef {
  readonly center = WorldLayout.reef.center;
  readonly radius = WorldLayout.reef.radius;
  private readonly _grown: GrownReef;
  private readonly _drawn: DrawnReef;

  constructor({ scene, terrain }: ReefOptions) {
    const { kinds, models } = buildReefVariants();
    this._grown = growReef(terrain, models);
    this._drawn = new DrawnReef(this._grown.items, kinds);
    scene.add(this._drawn.group);
  }

  /** Where fish gather. */
  get anchors(): GrownReef['anchors'] {
    return this._grown.anchors;
  }

  /** Height of the sea floor with the solid reef on it: what one stands on, and what fish keep above. */
  floorHeightAt(x: number, z: number): number {
    return this._grown.floor.heightAt(x, z);
  }

  update(_dt: number, camera: Camera) {
    this._drawn.update(camera);
  }

  get stats() {
    const { hard, soft } = this._drawn.batches;
    const { items, counts, timings } = this._grown;
    return {
      instances: { hard: items.hard.length, soft: items.soft.length },
      visible: {
        hard: hard.visibleInstances + hard.fadeInstances,
        soft: soft.visibleInstances + soft.fadeInstances,
      },
      triangles: hard.visibleTriangles + soft.visibleTriangles,
      shadowTriangles: hard.shadowTriangles,
      counts,
      timings,
    };
  }

  dispose() {
    this._drawn.dispose();
  }
}
