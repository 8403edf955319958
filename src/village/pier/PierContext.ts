import type { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';

export interface PierContext extends VillageBuildContext {
  /** Receives the entrance sign, so that it can swing; without it the sign is fixed. */
  signB?: MeshKit;
  /** Makes a kit for each lantern on a chain; without it the lanterns are fixed. */
  hang?: () => MeshKit;
}

/** A lantern that swings from its pivot. */
export interface HungLantern {
  B: MeshKit;
  pivot: Vector3;
  /** Its light when the air is still. */
  rest: Vector3;
  /** Its light now: the vector that the village's list of lights holds. */
  live: Vector3;
}

/** Collects the lanterns that hang on chains. */
export interface HangingList {
  hung: HungLantern[];
}

export interface PierInfo extends HangingList {
  signPivot: Vector3;
  /** The ground at the foot of the entrance steps. */
  stepFoot: Vector3;
}
