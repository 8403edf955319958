/*
 * Sets up a stall with a vendor on its deck and works out where the fish lie on its ice. The mesh
 * arrives later through the base class, but boxes, vendor and fish need only the stall's place and
 * rotation, so they don't wait for it. `iceFish` adds nothing to the scene; it returns records
 * with world matrices for others to show.
 */
import { Matrix4, Vector3 } from 'three';
import { restHeight } from '../../reef/fish/display/fishAnchors.ts';
import { composeMatrix } from '../../render/parts/partKit.ts';
import type { StallFishRecord } from '../FishDisplay.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { type SpeciesKey, speciesTable } from '../species.ts';
import {
  buildFishStall,
  FISH_STAND_DECK_TOP,
  FISH_STAND_SHELTER,
  FISH_TRAY_TILT,
} from '../stall/buildFishStall.ts';
import { buildPlainStall } from './buildPlainStall.ts';
import type { PlaceOptions } from './GamePlace.ts';
import { Stall } from './Stall.ts';
import { fishStandSite } from './sites.ts';
import { Vendor } from './Vendor.ts';

export const FISH_STAND_ICE_TOP = 1.27;

/** What lies on the ice, with its length in metres. */
const ICE_FISH: readonly (readonly [SpeciesKey, number])[] = [
  ['jack', 0.36],
  ['redSnapper', 0.34],
  ['yellowtail', 0.3],
  ['grunt', 0.26],
  ['mullet', 0.33],
];

/** Joe's stall by the pier, where the catch is sold. */
export class FishStand extends Stall {
  readonly vendor: Vendor;

  constructor(
    options: PlaceOptions,
    readonly material = createGamePropMaterial('fishStand'),
  ) {
    super({
      ...options,
      name: 'FishStand',
      site: fishStandSite,
      lantern: [-0.9, 1.85, 0.1],
      shelter: FISH_STAND_SHELTER,
      build: buildFishStall,
      plain: {
        build: buildPlainStall,
        material,
        complaint: 'FishStand: stall assets failed, using the plain stall',
      },
    });
    // The vendor has no box of his own: his place, 0.2 along and 0.12 forward, is inside the first
    // one.
    this._block(options.colliders, [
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
      character: { url: './models/characters/joe.glb', talk: 'gestic_talk_relaxed_01' },
    });
    options.scene.add(this.vendor.group);
  }

  /** Side by side across the tray, every other one on its other side. */
  iceFish(): StallFishRecord[] {
    // The world matrix is read directly below, and would be out of date if the group had been
    // moved since its last update.
    this.group.updateMatrixWorld();
    return ICE_FISH.map(([species, L], i) => {
      const side = i % 2 ? 1 : -1;
      // Each fish lies 6 mm higher than the one before, 24 mm by the fifth, so that neighbours
      // only 8.5 cm apart don't share one level.
      const y = FISH_STAND_ICE_TOP + restHeight(speciesTable[species].model, L) + 0.006 * i;
      // The first fish comes to x -0.59, z 0.7 with a turn of -0.1, the second to x -0.51, z 0.785
      // with a turn of 0.12.
      const place = composeMatrix(-0.55 + 0.04 * side, y, 0.7 + 0.085 * i, 0, side > 0 ? 0.12 : -0.1);
      // Works from right to left: the fish is placed on a level tray, tilted with the tray, then
      // carried into the world. In another order the tilt would turn about the wrong axes.
      const frame = new Matrix4().multiplyMatrices(this.group.matrixWorld, FISH_TRAY_TILT).multiply(place);
      return { species, L, frame, pose: side > 0 ? 'sideFlip' : 'side' };
    });
  }
}
