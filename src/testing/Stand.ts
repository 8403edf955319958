import type { Box3, Camera, Scene, Vector3 } from 'three';
import type { World } from '../app/World.ts';

/** Where a component stands alone, under the game's own sky and light. */
export interface StandStage {
  /** For the component's meshes. */
  readonly scene: Scene;
  /** On the ground or on the still water, where the pictures look. */
  readonly spot: Vector3;
  /** A part of the game that the stand has asked for, such as `need('terrainGPU')` or `need('query')`. */
  need<Name extends keyof World>(part: Name): NonNullable<World[Name]>;
}

/** Steps with every frame, as the component would in the game. */
export interface Exhibit {
  /** What the pictures show, where only the component knows where that is. */
  readonly bounds?: Box3;
  update(dt: number, camera: Camera): void;
}

/**
 * One component alone, for photographs (`npm run shots -- --stand NAME`) and for tests. It stands on a sandy
 * plane, and is the default export of `NAME.stand.ts` beside the component.
 */
export interface Stand {
  /** It floats: the open sea in place of the sand. */
  water?: boolean;
  /** Metres of the sand above the sea, for what the tide would wet. */
  ground?: number;
  /** It belongs to the player's boat, which then floats on that sea. */
  boat?: boolean;
  /** It needs the island: the real ground, its data and its textures in place of the sand. */
  terrain?: boolean;
  /** It needs clouds: they take long to start. */
  clouds?: boolean;
  /** It needs the sun's net of light under water: its maps take long to draw. */
  caustics?: boolean;
  /** x and z of the spot. */
  at?: readonly [x: number, z: number];
  /** Metres across, where the meshes don't tell it: of a cube, or the width, height and depth of a box. */
  size?: number | readonly [width: number, height: number, depth: number];
  /** What the pictures look at, from the spot; the middle of the meshes without it. */
  lookAt?: readonly [x: number, y: number, z: number];
  place(stage: StandStage): Exhibit | undefined | Promise<Exhibit | undefined>;
}
