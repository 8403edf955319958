/*
 * Builds the sea in two steps, so that the shore can be attached in between. buildWaves makes the
 * wave simulation, the grid and the surface; buildWater then adds the height query, the underwater
 * parts, the refraction, the drawn mesh and the spray. Both store their parts on the app, where
 * the boat, the player and the picture find them.
 */
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { createFoamPatternTexture } from '../../ocean/detail/createFoamPatternTexture.ts';
import { SeaDetail } from '../../ocean/detail/SeaDetail.ts';
import { WaterQuery } from '../../ocean/query/WaterQuery.ts';
import { RefractionPass } from '../../ocean/water/RefractionPass.ts';
import { WaterMaterial } from '../../ocean/water/WaterMaterial.ts';
import { WaterSurface } from '../../ocean/water/WaterSurface.ts';
import { OceanFFT } from '../../ocean/waves/OceanFFT.ts';
import { whaleWaterModule } from '../../ocean/whaleWater/whaleMarks.ts';
import { CdlodGrid } from '../../render/cdlod/CdlodGrid.ts';
import { RenderLayer } from '../../render/drawing/SceneRenderer.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { SprayParticles } from '../../shore/spray/SprayParticles.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';
import { buildUnderwater } from './buildUnderwater.ts';

/** The waves and the surface that carries them; other parts join the surface before it is first drawn. */
export function buildWaves(app: App): WaterSurface {
  const fft = new OceanFFT();
  const foamTexture = createFoamPatternTexture();
  const oceanLOD = new CdlodGrid({
    gridSize: gridSizeOf(app.qs),
    leafSize: 8,
    levels: 12,
    minY: -25,
    maxY: 25,
  });
  const surface = new WaterSurface({ fft, cdlod: oceanLOD, foamTexture });
  surface.terrain = app.terrainGPU;
  // Kept on the app as well, because buildUnderwater hands the same detail to the caustics.
  surface.detail = app.seaDetail = new SeaDetail();
  app.fft = fft;
  app.oceanLOD = oceanLOD;
  app.surface = surface;
  return surface;
}

/** The sea as one sees it, and the heights that the game asks it for. */
export function buildWater(app: App, surface: WaterSurface) {
  const { engine, scene, camera, sky } = app;
  // Must precede buildUnderwater, which requires the query, and the early return below, so that
  // heights can be asked for even where no sea is drawn.
  app.query = new WaterQuery(surface);
  buildUnderwater(app, surface);
  // It mirrors the sky: without one there is nothing to draw it with.
  if (!sky) return;

  const { meshRenderer } = engine;
  const sceneRenderer = required(app.sceneRenderer, 'scene renderer');
  const refraction = new RefractionPass({ meshRenderer, scene, camera, sceneRenderer, scale: 0.5 });
  // Runs when the scene renderer calls it before the water, and reads the sea level afresh each
  // time.
  sceneRenderer.onBeforeWater = () => refraction.render(sharedUniforms.seaLevel.value);
  const material = new WaterMaterial({
    surface,
    sky,
    sceneCopy: sceneRenderer.opaqueCopy,
    sceneDepthHalf: sceneRenderer.opaqueDepthHalf.texture,
    refraction,
    hullMask: sceneRenderer.hullMaskRT.texture,
    hullMaskActive: sceneRenderer.hullMaskActive,
  });
  material.clouds = app.clouds;
  material.whaleWater = { module: whaleWaterModule };
  // The query made above also supplies the water height at the camera, as a shader node.
  material.cameraWaterHeightNode = app.query.cameraState().x;

  const ocean = new SceneMesh(surface.cdlod.geometry, material);
  // The sea is never dropped by a test of the mesh's bounds.
  ocean.frustumCulled = false;
  // A layer of its own, which the sun shadows' layer mask leaves out.
  ocean.layers.set(RenderLayer.WATER);
  scene.add(ocean);
  app.refraction = refraction;
  app.waterMaterial = material;
  app.ocean = ocean;

  // Taken from the app again because the query was set during this call.
  const { query, terrainGPU: terrain, clouds } = app;
  app.spray = new SprayParticles({ query, terrain, clouds, sceneCopy: sceneRenderer.opaqueCopy });
  scene.add(app.spray.mesh);
}

/** Cells per side of a node of the sea's grid. */
function gridSizeOf(qs: URLSearchParams): number {
  // G=48.4 gives 48. A missing G becomes 0, text becomes NaN and 0.4 rounds to 0; none of these is
  // above 0, so 32 is used.
  const size = Math.round(Number(qs.get('G')));
  return size > 0 ? size : 32;
}
