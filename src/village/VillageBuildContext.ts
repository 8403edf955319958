import type { Vector3 } from 'three';
import type { LampShelter } from '../light/LampShelter.ts';
import type { MeshKit } from '../render/kit/MeshKit.ts';
import type { Colliders } from '../terrain/Colliders.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import type { PropStamper } from './PropStamper.ts';
import type { RandomStream } from './RandomStream.ts';

/** What every builder of the village receives: where to put its parts, and the one stream it draws from. */
export interface VillageBuildContext {
  /** The village's kit. */
  B: MeshKit;
  terrain: Pick<TerrainData, 'heightAt'>;
  colliders: Colliders;
  rand: RandomStream;
  /** Builders add their lamps and lit windows. */
  lights: VillageLight[];
  inst: PropStamper;
}

export interface VillageLight {
  /** Keep the reference: a hung lantern's position moves as it swings. */
  position: Vector3;
  /** In linear light. */
  color: { readonly r: number; readonly g: number; readonly b: number };
  intensity: number;
  kind: 'lantern' | 'lampPost' | 'window' | 'pathLight';
  /** What stands around it. */
  shelter?: LampShelter;
}

/** A disc of ground that plants, rocks and animals keep clear of. */
export interface VillageFootprint {
  x: number;
  z: number;
  r: number;
  kind: 'building' | 'plaza' | 'prop';
}
