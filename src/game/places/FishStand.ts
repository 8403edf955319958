import { Vector3 } from 'three';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { buildPlainStall } from './buildPlainStall.ts';
import { GamePlace, type PlaceOptions } from './GamePlace.ts';
import { fishStandSite } from './sites.ts';
import { Vendor } from './Vendor.ts';

export const FISH_STAND_DECK_TOP = 0.06;

/** Joe's stall by the pier, where the catch is sold. */
export class FishStand extends GamePlace {
  readonly material = createGamePropMaterial('fishStand');
  readonly vendor: Vendor;

  constructor(options: PlaceOptions) {
    super(options, 'FishStand', fishStandSite);
    this.build(buildPlainStall(), this.material);
    this.block(options.colliders, [
      { tag: 'fishStand', half: [1.45, 1.2, 0.95] },
      { tag: 'fishStandProps', x: -1.85, z: 0.25, half: [0.45, 0.35, 0.25] },
      { tag: 'fishStandProps', x: 1.8, z: -0.2, half: [0.3, 0.23, 0.6] },
      { tag: 'fishStandProps', x: 1.55, z: 1.05, half: [0.2, 0.28, 0.2] },
      { tag: 'fishStandProps', x: 1.95, z: 1.45, half: [0.35, 0.42, 0.25] },
    ]);
    this.vendor = new Vendor({
      id: 'joe',
      name: 'Joe · Fish buyer',
      position: this.group.localToWorld(new Vector3(0.2, FISH_STAND_DECK_TOP, 0.12)),
      yaw: fishStandSite.yaw,
      radius: 3.2,
      greeting: "Let's see what you caught. Fair prices, cash.",
      idle: 'Nothing to sell? The grunts are biting off the pier.',
      material: this.material,
    });
    options.scene.add(this.vendor.group);
  }
}
