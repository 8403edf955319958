import type { Camera } from 'three';
import type { BoatController } from '../boat/BoatController.ts';
import type { BoatModel } from '../boat/BoatModel.ts';
import type { BoatSpray } from '../boat/spray/BoatSpray.ts';
import type { Wake } from '../boat/wake/Wake.ts';
import type { FishPortrait } from '../game/FishPortrait.ts';
import type { Game } from '../game/Game.ts';
import type { PlayerController } from '../game/PlayerController.ts';
import type { AirMotes } from '../ocean/AirMotes.ts';
import type { Caustics } from '../ocean/Caustics.ts';
import type { MarineSnow } from '../ocean/MarineSnow.ts';
import type { OceanFFT } from '../ocean/OceanFFT.ts';
import type { RefractionPass } from '../ocean/RefractionPass.ts';
import type { SeaDetail } from '../ocean/SeaDetail.ts';
import type { UnderwaterView } from '../ocean/UnderwaterView.ts';
import type { WaterMaterial } from '../ocean/WaterMaterial.ts';
import type { WaterQuery } from '../ocean/WaterQuery.ts';
import type { WaterSurface } from '../ocean/WaterSurface.ts';
import type { GroundBounce } from '../post/GroundBounce.ts';
import type { Haze } from '../post/Haze.ts';
import type { LocalLights } from '../post/LocalLights.ts';
import type { PostFX } from '../post/PostFX.ts';
import type { Reef } from '../reef/Reef.ts';
import type { FishSchools } from '../reef/schools/FishSchools.ts';
import type { CdlodGrid } from '../render/CdlodGrid.ts';
import type { SceneMesh } from '../render/SceneMesh.ts';
import type { SceneRenderer } from '../render/SceneRenderer.ts';
import type { SunShadowMaps } from '../render/SunShadowMaps.ts';
import type { Breakers } from '../shore/Breakers.ts';
import type { ShoreSim } from '../shore/ShoreSim.ts';
import type { ShoreWaves } from '../shore/ShoreWaves.ts';
import type { SprayParticles } from '../shore/SprayParticles.ts';
import type { SurfFoam } from '../shore/SurfFoam.ts';
import type { Atmosphere } from '../sky/Atmosphere.ts';
import type { CloudRenderer } from '../sky/clouds/CloudRenderer.ts';
import type { Sky } from '../sky/Sky.ts';
import type { SkyEnvironment } from '../sky/SkyEnvironment.ts';
import type { SettingsPanel } from '../ui/SettingsPanel.ts';
import type { Rocks } from '../world/rocks/Rocks.ts';
import type { Colliders } from '../world/terrain/Colliders.ts';
import type { ShoreField } from '../world/terrain/ShoreField.ts';
import type { TerrainData } from '../world/terrain/TerrainData.ts';
import type { TerrainGPU } from '../world/terrain/TerrainGPU.ts';
import type { TerrainMesh } from '../world/terrain/TerrainMesh.ts';
import type { Vegetation } from '../world/vegetation/Vegetation.ts';
import type { Village } from '../world/village/Village.ts';
import type * as part from './partners.ts';

/**
 * Everything that stands in the game, in the order in which it is built. Start-up fills these fields once and
 * the whole game reads them; what a switch leaves out, or what failed to load, stays undefined.
 */
export class World {
  // Sky
  atmosphere?: Atmosphere;
  sky?: Sky;
  clouds?: CloudRenderer;
  environment?: SkyEnvironment;

  // Sun shadows
  csm?: SunShadowMaps;
  shadows?: SunShadowMaps;

  // Island
  terrainData?: TerrainData;
  colliders?: Colliders;
  shoreField?: ShoreField;
  terrainGPU?: TerrainGPU;
  terrain?: TerrainMesh;

  // Village
  village?: Village;

  // Plants and ground clutter
  vegetation?: Vegetation;
  rocks?: Rocks;
  debris?: part.Followed;

  // Reef, its fish, and boat model
  reef?: Reef;
  schools?: FishSchools;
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
  underwaterLighting?: part.Followed;
  marineSnow?: MarineSnow;
  airMotes?: AirMotes;
  underwater?: UnderwaterView;

  // Shore
  shore?: ShoreWaves;
  shoreSim?: ShoreSim;
  surfFoam?: SurfFoam;
  breakers?: Breakers;
  spray?: SprayParticles;

  // Boat
  boatCtl?: BoatController<BoatModel>;
  boatSpray?: BoatSpray;
  wake?: Wake;

  // Wildlife
  whale?: part.SteppedView | null;
  wildlife?: {
    update(dt: number, camera: Camera, player: PlayerController | null): void;
  };

  /** What stands on a stand, alone. */
  exhibit?: part.SteppedView;

  // The picture
  sceneRenderer?: SceneRenderer;
  haze?: Haze;
  groundBounce?: GroundBounce;
  localLights?: LocalLights;
  post?: PostFX;

  // Player, game and sound
  player?: PlayerController;
  game?: Game;
  /** The landed fish on the catch card. */
  portrait?: FishPortrait;
  audio?: part.SoundPart | null;
  ui?: SettingsPanel;
}
