import type { LoopName, SpriteName } from '../../src/audio/soundBank.ts';
import type { LoopRecipe, SpriteRecipe } from './recipe.ts';
import { coins } from './recipes/coins.ts';
import { crickets } from './recipes/crickets.ts';
import { birdsDawn } from './recipes/dawnChorus.ts';
import { dove } from './recipes/dove.ts';
import { boatEngine } from './recipes/engine.ts';
import { fishFlop } from './recipes/fishFlop.ts';
import { forestBird } from './recipes/forestBirds.ts';
import { gull } from './recipes/gull.ts';
import { stepRock, stepWood } from './recipes/hardSteps.ts';
import { boatLap, boatRush, pierLap } from './recipes/lapping.ts';
import { palms } from './recipes/palms.ts';
import { underReef } from './recipes/reef.ts';
import { lineOut, lineStrain, reelDrag, reelWind } from './recipes/reel.ts';
import { stepGrass, stepSand, stepWetSand } from './recipes/softSteps.ts';
import { bigSplash, fishSplash, hullSlap, plop, splash } from './recipes/splashes.ts';
import { surfCrash, surfFar } from './recipes/surf.ts';
import { surfBackwash, surfWash } from './recipes/swash.ts';
import { emerge, submerge, swim, swimUnder } from './recipes/swimming.ts';
import { bailClick, lineSnap, rodSwish } from './recipes/tackle.ts';
import { tern } from './recipes/tern.ts';
import { stepWater } from './recipes/wading.ts';
import { whaleBlow } from './recipes/whaleBlow.ts';
import { whaleSong } from './recipes/whaleSong.ts';
import { wind } from './recipes/wind.ts';

/** How each sound of the game is made, and how loud. */
export const recipes: Record<LoopName, LoopRecipe> & Record<SpriteName, SpriteRecipe> = {
  surf_far: { make: surfFar, lufs: -23 },
  wind: { make: wind, lufs: -23.6 },
  palms: { make: palms, lufs: -23.3 },
  crickets: { make: crickets, lufs: -23 },
  pier_lap: { make: pierLap, lufs: -30.7 },
  under_reef: { make: underReef, lufs: -23 },
  boat_engine: { make: boatEngine, lufs: -23 },
  boat_lap: { make: boatLap, lufs: -32.2 },
  boat_rush: { make: boatRush, lufs: -23.4 },
  birds_dawn: { make: birdsDawn, lufs: -23.3 },
  whale_song: { make: whaleSong, lufs: -25.5 },
  reel_wind: { make: reelWind, lufs: -23 },
  reel_drag: { make: reelDrag, lufs: -22.6 },
  line_strain: { make: lineStrain, lufs: -24.4 },
  step_sand: { make: stepSand, slices: 5, lufs: { least: -27, most: -19.8 } },
  step_wetsand: { make: stepWetSand, slices: 5, lufs: { least: -27.4, most: -19.6 } },
  step_wood: { make: stepWood, slices: 5, lufs: { least: -22.5, most: -20.2 } },
  step_water: { make: stepWater, slices: 5, lufs: { least: -23, most: -14.9 } },
  step_grass: { make: stepGrass, slices: 5, lufs: { least: -20.7, most: -18 } },
  step_rock: { make: stepRock, slices: 5, lufs: { least: -27.1, most: -24.7 } },
  surf_crash: { make: surfCrash, slices: 7, lufs: [-13, -13.4, -14.1, -17, -13, -14, -12.7] },
  surf_wash: { make: surfWash, slices: 6, lufs: { least: -22.3, most: -11.3 } },
  surf_backwash: { make: surfBackwash, slices: 6, lufs: { least: -22.1, most: -13.1 } },
  swim: { make: swim, slices: 4, lufs: { least: -23.2, most: -15.6 } },
  uw_swim: { make: swimUnder, slices: 4, lufs: { least: -25.6, most: -16 } },
  submerge: { make: submerge, slices: 2, lufs: { least: -26.6, most: -24.7 } },
  emerge: { make: emerge, slices: 1, lufs: [-18.8] },
  splash: { make: splash, slices: 4, lufs: { least: -19, most: -14.1 } },
  hull_slap: { make: hullSlap, slices: 5, lufs: { least: -20.7, most: -16.4 } },
  gull: { make: gull, slices: 6, lufs: { least: -18.1, most: -11.8 } },
  bird_forest: {
    make: forestBird,
    slices: 13,
    lufs: [-12.8, -12, -10.9, -11.8, -12, -11.3, -11.9, -13.4, -13.7, -11.9, -7.7, -12.1, -11],
  },
  bird_dove: { make: dove, slices: 5, lufs: { least: -7.7, most: -7.2 } },
  tern: { make: tern, slices: 6, lufs: { least: -12.9, most: -9 } },
  whale_blow: { make: whaleBlow, slices: 3, lufs: { least: -14.4, most: -13.3 } },
  big_splash: { make: bigSplash, slices: 2, lufs: { least: -18.7, most: -15.6 } },
  rod_swish: { make: rodSwish, slices: 5, lufs: { least: -22.1, most: -16 } },
  bail_click: { make: bailClick, slices: 4, lufs: { least: -31.1, most: -29.3 } },
  line_out: { make: lineOut, slices: 1, lufs: [-15.9] },
  plop: { make: plop, slices: 2, lufs: { least: -21.4, most: -20.7 } },
  line_snap: { make: lineSnap, slices: 4, lufs: { least: -23.4, most: -17.9 } },
  fish_splash: { make: fishSplash, slices: 5, lufs: { least: -17, most: -14.2 } },
  fish_flop: { make: fishFlop, slices: 4, lufs: { least: -24.6, most: -17 } },
  coins: { make: coins, slices: 1, lufs: [-16.5] },
};
