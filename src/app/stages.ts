/*
 * Start-up laid out as data: an ordered table that pairs each build function with a progress
 * figure and a status text. The builders hand things on through the App: openView leaves the scene
 * renderer that buildBoat requires, shapeIsland the heights and colliders that buildVillage
 * requires, and buildSea the player and water query that buildGame requires. A row can therefore
 * move only as far as its needs allow.
 */
import type { App } from './App.ts';
import { precompile } from './precompile.ts';
import { buildBoat } from './stages/buildBoat.ts';
import { buildGame } from './stages/buildGame.ts';
import { buildPicture } from './stages/buildPicture.ts';
import { buildReef } from './stages/buildReef.ts';
import { buildSchools } from './stages/buildSchools.ts';
import { buildSea } from './stages/buildSea.ts';
import { buildSky } from './stages/buildSky.ts';
import { buildVillage } from './stages/buildVillage.ts';
import { openView } from './stages/openView.ts';
import { plantIsland } from './stages/plantIsland.ts';
import { shapeIsland } from './stages/shapeIsland.ts';
import { strewDebris } from './stages/strewDebris.ts';
import { strewRocks } from './stages/strewRocks.ts';
import { surfaceIsland } from './stages/surfaceIsland.ts';
import { warmUp } from './stages/warmUp.ts';

/** Hears how far start-up is (0 to 1), its status in English, and how far the stage will bring it. */
export type Progress = (fraction: number, text: string, target?: number) => void;

/**
 * openStand makes rows of this shape too, with value 0 and the function's own name as text.
 */
export interface Stage {
  /**
   * Between 0 and 1, and rising down the table, from 0.02 to 0.96.
   */
  value: number;
  /**
   * Neighbouring rows may share a text, so it can't serve as a key.
   */
  text: string;
  /**
   * Set for a long stage: compiling starts at 0.36 and reaches for 0.95, just short of the next
   * row's 0.96.
   */
  target?: number;
  /** The switch that leaves the stage out. */
  unless?: string;
  /**
   * A promise must settle before the next stage starts: openView, for one, sets the scene renderer
   * only after the engine's init has resolved.
   */
  build: (app: App) => void | Promise<void>;
}

/** Start-up in its order: later stages use what earlier ones built. */
export const STAGES: readonly Stage[] = [
  { value: 0.02, text: 'Starting WebGPU…', build: openView },
  { value: 0.04, text: 'Building the atmosphere…', build: buildSky },
  { value: 0.06, text: 'Shaping the island…', build: shapeIsland },
  { value: 0.12, text: 'Building the village…', build: buildVillage },
  { value: 0.14, text: 'Planting the island…', unless: 'noVeg', build: plantIsland },
  { value: 0.19, text: 'Rolling in the swell…', build: surfaceIsland },
  { value: 0.21, text: 'Rolling in the swell…', build: strewRocks },
  { value: 0.22, text: 'Rolling in the swell…', build: strewDebris },
  { value: 0.23, text: 'Growing the reef…', build: buildReef },
  { value: 0.25, text: 'Growing the reef…', build: buildSchools },
  { value: 0.27, text: 'Growing the reef…', build: buildBoat },
  { value: 0.3, text: 'Simulating the ocean…', build: buildSea },
  { value: 0.34, text: 'Preparing the shaders…', build: buildPicture },
  { value: 0.35, text: 'Preparing the shaders…', build: buildGame },
  { value: 0.36, text: 'Compiling shaders…', target: 0.95, build: precompile },
  { value: 0.96, text: 'Warming up…', build: warmUp },
];
