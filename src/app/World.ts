/*
 * Holds the parts of the running game as optional fields, through which otherwise separate systems
 * find each other. The imports are types alone, so loading this module loads none of those
 * systems. Fields can also be emptied later: the sound recorder sets those that serve the picture
 * to undefined and goes on running frames. Readers must therefore cope with undefined at each use,
 * and a new part that others depend on needs the same care.
 */
import type { PerspectiveCamera } from 'three';
import type { SoundScape } from '../audio/SoundScape.ts';
import type { BoatController } from '../boat/BoatController.ts';
import type { BoatModel } from '../boat/BoatModel.ts';
import type { BoatSpray } from '../boat/spray/BoatSpray.ts';
import type { Wake } from '../boat/wake/Wake.ts';
import type { Debris } from '../debris/Debris.ts';
import type { RockInstance } from '../debris/rocks/RockPlacer.ts';
import type { Rocks } from '../debris/rocks/Rocks.ts';
import type { FishPortrait } from '../game/FishPortrait.ts';
import type { Game } from '../game/Game.ts';
import type { GroundBounce } from '../light/GroundBounce.ts';
import type { LocalLights } from '../light/LocalLights.ts';
import type { Caustics } from '../ocean/caustics/Caustics.ts';
import type { SeaDetail } from '../ocean/detail/SeaDetail.ts';
import type { AirMotes } from '../ocean/motes/AirMotes.ts';
import type { MarineSnow } from '../ocean/motes/MarineSnow.ts';
import type { WaterQuery } from '../ocean/query/WaterQuery.ts';
import type { createUnderwaterLighting } from '../ocean/underwater/createUnderwaterLighting.ts';
import type { UnderwaterView } from '../ocean/underwater/UnderwaterView.ts';
import type { RefractionPass } from '../ocean/water/RefractionPass.ts';
import type { WaterMaterial } from '../ocean/water/WaterMaterial.ts';
import type { WaterSurface } from '../ocean/water/WaterSurface.ts';
import type { OceanFFT } from '../ocean/waves/OceanFFT.ts';
import type { PlayerController } from '../player/PlayerController.ts';
import type { Haze } from '../post/haze/Haze.ts';
import type { PostFX } from '../post/PostFX.ts';
import type { Reef } from '../reef/Reef.ts';
import type { FishSchools } from '../reef/schools/FishSchools.ts';
import type { CdlodGrid } from '../render/cdlod/CdlodGrid.ts';
import type { SceneRenderer } from '../render/drawing/SceneRenderer.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import type { SunShadowMaps } from '../render/shadows/SunShadowMaps.ts';
import type { Breakers } from '../shore/breakers/Breakers.ts';
import type { SurfFoam } from '../shore/foam/SurfFoam.ts';
import type { ShoreSim } from '../shore/sim/ShoreSim.ts';
import type { SprayParticles } from '../shore/spray/SprayParticles.ts';
import type { ShoreWaves } from '../shore/waves/ShoreWaves.ts';
import type { Atmosphere } from '../sky/air/Atmosphere.ts';
import type { CloudRenderer } from '../sky/clouds/CloudRenderer.ts';
import type { SkyEnvironment } from '../sky/environment/SkyEnvironment.ts';
import type { Sky } from '../sky/Sky.ts';
import type { Colliders } from '../terrain/Colliders.ts';
import type { ShoreField } from '../terrain/ShoreField.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import type { TerrainGPU } from '../terrain/TerrainGPU.ts';
import type { TerrainMesh } from '../terrain/TerrainMesh.ts';
import type { SettingsPanel } from '../ui/SettingsPanel.ts';
import type { Vegetation } from '../vegetation/Vegetation.ts';
import type { Village } from '../village/Village.ts';
import type { Wildlife } from '../wildlife/Wildlife.ts';
import type { Whale } from '../wildlife/whale/Whale.ts';

/**
 * Everything that stands in the game, in the order in which it is built. Start-up fills these fields once and
 * the whole game reads them; what a switch leaves out, or what failed to load, stays undefined.
 */
export class World {
  // Sky
  atmosphere?: Atmosphere;
  sky?: Sky;
  clouds?: CloudRenderer;
  /**
   * Its light follows the sun over many frames. After a jump in the hour, the photographer forces
   * a full update so that a picture does not show the light of the hour before.
   */
  environment?: SkyEnvironment;

  // Sun shadows
  csm?: SunShadowMaps;
  /**
   * Has the same type as csm but is a field of its own: the sound recorder clears csm and leaves
   * this one set.
   */
  shadows?: SunShadowMaps;

  // Island
  terrainData?: TerrainData;
  colliders?: Colliders;
  shoreField?: ShoreField;
  terrainGPU?: TerrainGPU;
  /**
   * Can be cleared while terrainData stays: the sound recorder drops this mesh but still asks the
   * data for ground heights to place the listener.
   */
  terrain?: TerrainMesh;

  // Village
  village?: Village;

  // Plants and ground clutter
  /** Where the rocks will lie: the plants leave them free. */
  rockSites?: readonly RockInstance[];
  vegetation?: Vegetation;
  rocks?: Rocks;
  debris?: Debris;

  // Reef, its fish, and boat model
  reef?: Reef;
  schools?: FishSchools;
  /**
   * The model alone; position, velocity and mooring are kept by boatCtl, which is where to move
   * the boat.
   */
  boat?: BoatModel;

  // Sea
  fft?: OceanFFT;
  surface?: WaterSurface;
  seaDetail?: SeaDetail;
  oceanLOD?: CdlodGrid;
  waterMaterial?: WaterMaterial;
  ocean?: SceneMesh;
  refraction?: RefractionPass;
  query?: WaterQuery;
  caustics?: Caustics;
  /**
   * Made by a function and not a class, so its type is taken from what that function returns.
   */
  underwaterLighting?: ReturnType<typeof createUnderwaterLighting>;
  marineSnow?: MarineSnow;
  airMotes?: AirMotes;
  underwater?: UnderwaterView;

  // Shore
  shore?: ShoreWaves;
  /**
   * Cleared for sound recordings, while shore stays, because the recorder sets the surf's
   * amplitude there for each place.
   */
  shoreSim?: ShoreSim;
  surfFoam?: SurfFoam;
  breakers?: Breakers;
  spray?: SprayParticles;

  // Boat
  boatCtl?: BoatController<BoatModel>;
  boatSpray?: BoatSpray;
  /**
   * Dropped for sound recordings along with the other picture parts, whereas boatSpray is kept.
   */
  wake?: Wake;

  // Wildlife
  whale?: Whale | null;
  wildlife?: Wildlife;

  /** What stands on a stand, alone. */
  exhibit?: { update(dt: number, camera: PerspectiveCamera): void };

  // The picture
  sceneRenderer?: SceneRenderer;
  haze?: Haze;
  groundBounce?: GroundBounce;
  localLights?: LocalLights;
  /**
   * The photographer cannot work without it: it sends the picture to a texture through this field,
   * and sets that back to null when done, even after an error. The sound recorder clears it.
   */
  post?: PostFX;

  // Player, game and sound
  player?: PlayerController;
  /**
   * Gives access to the rod and the fight with a fish. The sound recorder reads their state to
   * decide which key or mouse button to press next, and does no fishing while this is undefined.
   */
  game?: Game;
  /** The landed fish on the catch card. */
  portrait?: FishPortrait;
  /** Null when the game was started without sound. */
  audio?: SoundScape | null;
  ui?: SettingsPanel;
}
