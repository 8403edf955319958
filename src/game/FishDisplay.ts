import { Matrix4, type Object3D, type Vector3 } from 'three';
import { FishProps } from '../reef/fish/display/FishProps.ts';
import { gillAnchor } from '../reef/fish/display/fishAnchors.ts';
import type { FishPropPose } from '../reef/fish/display/fishPropPoses.ts';
import { fishLengthCm } from './fishMeasures.ts';
import type { LandedFish } from './GameWorld.ts';
import { type SpeciesKey, speciesKeys, speciesTable } from './species.ts';

/** A fish that lies on ice for sale. */
export interface StallFishRecord {
  species: SpeciesKey;
  /** Where it lies. */
  frame: Matrix4;
  /** Length (m). */
  L: number;
  pose?: FishPropPose;
}

export interface FishDisplayOptions {
  scene: Object3D;
  stall?: readonly StallFishRecord[];
}

/** Where fish wait that nobody has caught: too far away to be drawn. */
const parked = new Matrix4().makeTranslation(0, -2000, 0);
const PARKED_LENGTH = 0.3;

const place = new Matrix4();

/** One fish of each species, ready to hang from the line when it is landed, and those on the fishmonger's ice. */
export class FishDisplay implements LandedFish {
  readonly props = new FishProps();
  shown: SpeciesKey | null = null;
  /** Seconds since it came out. */
  t = 0;

  constructor({ scene, stall = [] }: FishDisplayOptions) {
    // The first items are the species, in the order of their table.
    for (const species of speciesKeys) {
      const { model } = speciesTable[species];
      const look = { anchor: gillAnchor(model), cloudy: 0.1 };
      this.props.add('whole', model, parked, 'gill', PARKED_LENGTH, look);
    }
    for (const { species, frame, L, pose = 'side' } of stall) {
      this.props.add('whole', speciesTable[species].model, frame, pose, L, { cloudy: 0.5, wet: 0.7 });
    }
    const mesh = this.props.build();
    mesh.name = 'GameFish';
    scene.add(mesh);
  }

  /** Once a frame while a landed fish hangs by its mouth at `position`: it flaps, calms down and goes on gasping. */
  show(species: SpeciesKey, kg: number, position: Vector3, yaw: number, dt: number) {
    if (this.shown !== species) this.hide();
    this.shown = species;
    this.t += dt;
    const { t } = this;
    const sway = 0.25 * Math.sin(2.6 * t) * Math.exp(-0.4 * t);
    place.makeRotationY(yaw + sway).setPosition(position);
    this.props.place(speciesKeys.indexOf(species), place, 'gill', fishLengthCm(species, kg) / 100, {
      anchor: gillAnchor(speciesTable[species].model),
      curl: 0.9 * Math.sin(11 * t) * Math.exp(-0.5 * t),
      jaw: 0.4 + 0.4 * Math.max(0, Math.sin(7 * t)),
    });
  }

  hide() {
    if (!this.shown) return;
    this.props.place(speciesKeys.indexOf(this.shown), parked, 'gill', PARKED_LENGTH);
    this.shown = null;
    this.t = 0;
  }
}
