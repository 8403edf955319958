/*
 * Builds a small but complete sea scene for tests: sky, waves, water surface, refraction and, if
 * wanted, a beach with a post. The wave simulation and the grid are shared between the water's
 * surface and `frame`, which updates both before it renders. Light and time go through the
 * module-wide `sharedUniforms`, so a second test sea in the same process overwrites the light of
 * the first. The caller draws by calling `frame` with two points, and can reach the scene's parts
 * through the returned object.
 */
import { BoxGeometry, PlaneGeometry, Scene, type Vector3 } from 'three';
import { FullscreenPass } from '../../gpu/FullscreenPass.ts';
import { frameBlock, sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { CdlodGrid } from '../../render/cdlod/CdlodGrid.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { RenderLayer, SCENE_COLOR_FORMATS, SCENE_DEPTH_FORMAT } from '../../render/drawing/renderLayers.ts';
import { SceneRenderer } from '../../render/drawing/SceneRenderer.ts';
import { Material } from '../../render/materials/Material.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { createFoamPatternTexture } from '../detail/createFoamPatternTexture.ts';
import { SeaDetail } from '../detail/SeaDetail.ts';
import { RefractionPass } from '../water/RefractionPass.ts';
import { WaterMaterial } from '../water/WaterMaterial.ts';
import { WaterSurface } from '../water/WaterSurface.ts';
import { OceanFFT } from './OceanFFT.ts';

/** A plain clear sky with a sun. */
const sky = new ShaderModule({
  name: 'sky',
  code: `
fn skyRadianceWithClouds(dir: vec3f, withSun: bool) -> vec3f {
  let clear = mix(frame.horizonColor, vec3f(0.10, 0.25, 0.62), pow(clamp(dir.y, 0.0, 1.0), 0.45));
  let disk = select(0.0, 2500.0, withSun && dot(dir, frame.sunDir) > 0.99998);
  return clear + disk * frame.sunColor;
}
fn skyReflectionRadiance(dir: vec3f) -> vec3f { return skyRadianceWithClouds(dir, false); }`,
});

/** Sand that falls away toward +z, one metre in eight, dry behind z = 0. */
const terrain = new ShaderModule({
  name: 'terrain',
  code: `
fn terrainHeightAt(xz: vec2f) -> f32 { return max(-xz.y / 8.0, -60.0); }
fn terrainNormalRockLevel(xz: vec2f, level: f32) -> vec4f { return vec4f(0.0, 0.124, 0.0, 1.0); }
fn terrainNormalRock(xz: vec2f) -> vec4f { return vec4f(0.0, 0.124, 0.0, 1.0); }
fn terrainSunShadowAt(P: vec3f) -> f32 { return 1.0; }`,
});

export interface TestSeaOptions {
  /**
   * The size sets the camera's aspect ratio, the render targets and the camera uniforms, and stays
   * fixed for this sea.
   */
  width: number;
  height: number;
  /** A sloped floor and a box that stands in the water. */
  floor?: boolean;
}

/** The sea with the least around it that its shaders need. */
export function createTestSea({ width, height, floor = true }: TestSeaOptions) {
  const scene = new Scene();
  const camera = new ReversedDepthCamera(62, width / height, 0.1, 60000);
  const meshRenderer = new MeshRenderer();
  const sceneRenderer = new SceneRenderer(meshRenderer, scene, camera);
  sceneRenderer.setSize(width, height);

  // It tests for equal depth and writes none, so the sky colours only pixels that still hold the
  // depth of the pass itself and leaves nearer things alone.
  const background = new FullscreenPass({
    label: 'test sky',
    modules: [sky],
    colorFormats: SCENE_COLOR_FORMATS,
    depthFormat: SCENE_DEPTH_FORMAT,
    depthCompare: 'equal',
    depthWrite: false,
    code: `
struct Out { @location(0) color: vec4f, @location(1) velocity: vec4f, @location(2) mask: vec4f }
@fragment fn fs(in: FSIn) -> Out {
  return Out(vec4f(skyRadianceWithClouds(viewRay(in.uv), true), 1.0), vec4f(0.0), vec4f(0.0));
}`,
  });
  sceneRenderer.background = { draw: pass => background.draw(pass, frameBlock) };

  const fft = new OceanFFT();
  const cdlod = new CdlodGrid({ gridSize: 32, leafSize: 8, levels: 12, minY: -25, maxY: 25 });
  const surface = new WaterSurface({ fft, cdlod, foamTexture: createFoamPatternTexture() });
  surface.detail = new SeaDetail();
  // Without a floor the surface gets no terrain either. Both are settled before the water material
  // is built from the surface.
  if (floor) {
    surface.terrain = { module: terrain };
    addFloor(scene);
  }
  const refraction = new RefractionPass({ meshRenderer, scene, camera, sceneRenderer });
  // Runs inside `sceneRenderer.render`, so that the refraction is ready when the water is drawn.
  sceneRenderer.onBeforeWater = () => refraction.render(0);
  const material = new WaterMaterial({
    surface,
    sky: { module: sky },
    sceneCopy: sceneRenderer.opaqueCopy,
    sceneDepthHalf: sceneRenderer.opaqueDepthHalf.texture,
    refraction,
    hullMask: sceneRenderer.hullMaskRT.texture,
    hullMaskActive: sceneRenderer.hullMaskActive,
  });
  const water = new SceneMesh(cdlod.geometry, material);
  // The mesh is drawn whichever way the camera looks, since its bounding sphere knows nothing of
  // how the waves displace it.
  water.frustumCulled = false;
  // `set` also takes the mesh out of the default layer, which keeps the water apart from the
  // opaque things whose copied colour and depth its material reads.
  water.layers.set(RenderLayer.WATER);
  scene.add(water);

  // The sky compares a dot product with 0.99998, a disk of about 0.36 degrees around the sun. This
  // vector is 1.011 long before it is normalised, which would widen that to about 8 degrees.
  sharedUniforms.sunDir.value.set(0.35, 0.42, 0.85).normalize();
  sharedUniforms.sunColor.value.setRGB(11, 10, 8.5);
  sharedUniforms.skyIrradiance.value.setRGB(0.55, 0.75, 1.1);
  sharedUniforms.horizonColor.value.setRGB(0.9, 1.05, 1.2);

  return {
    scene,
    camera,
    sceneRenderer,
    surface,
    material,
    refraction,
    /** Draws one frame from `from` toward `to`, `dt` seconds after the last. */
    frame(from: Vector3, to: Vector3, dt = 0) {
      GPU.beginFrame();
      // The shared clock and that of the waves are separate; both advance by the same `dt`, so
      // they stay in step.
      sharedUniforms.time.value += dt;
      sharedUniforms.dt.value = dt;
      // The position must come before `lookAt`, which turns the camera from where it stands, and
      // the matrix must be current before the uniforms and the grid are derived from it.
      camera.position.copy(from);
      camera.lookAt(to);
      camera.updateMatrixWorld();
      writeCameraUniforms(camera, width, height);
      fft.update(dt);
      cdlod.update(camera);
      sceneRenderer.render();
      GPU.submit();
    },
  };
}

function addFloor(scene: Scene) {
  const sand = new Material({
    name: 'sand',
    color: [0.62, 0.52, 0.38],
    surface: 's.albedo *= 0.8 + 0.4 * perlin2(in.P.xz * 0.7) + 0.1 * perlin2(in.P.xz * 6.0);',
  });
  const beach = new SceneMesh(new PlaneGeometry(2000, 520), sand);
  // A plane faces +z; a quarter turn lays it flat, and the added angle makes it fall one metre in
  // eight toward +z.
  beach.rotation.x = -Math.PI / 2 + Math.atan(1 / 8);
  // The centre lies at -240 / 8 = -30 m, which agrees with `terrainHeightAt` and puts the
  // waterline at z = 0.
  beach.position.set(0, -30 + 0, 240);
  scene.add(beach);
  const box = new SceneMesh(
    new BoxGeometry(2, 8, 2),
    new Material({ name: 'post', color: [0.5, 0.12, 0.06] }),
  );
  // The post reaches from -4 to 4 m. At z = 16 the sand lies at -2 m, so its foot is buried and
  // its top stands clear of the water.
  box.position.set(3, 0, 16);
  scene.add(box);
}
