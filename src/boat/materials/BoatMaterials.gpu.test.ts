/*
 * Draws boat materials on the GPU and checks single texels for colours, holes and brightness.
 * `look` renders a flat part unlit at 100 pixels per metre, so columns and rows convert straight
 * to centimetres. The materials and the night uniform are shared between tests, so the lamp test
 * sets both of its switches before it draws. The ensign test skips the scene and runs the wind
 * function alone in a fragment shader.
 */
import { Box3, type BufferAttribute, type BufferGeometry, PlaneGeometry, Scene } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms, writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { SceneRenderer } from '../../render/drawing/SceneRenderer.ts';
import type { Material } from '../../render/materials/Material.ts';
import { mapUV } from '../../render/parts/mapUV.ts';
import { type PartOptions, preparePart } from '../../render/parts/partKit.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { drawPixel } from '../../testing/drawPixel.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { HullLines } from '../HullLines.ts';
import { BoatMaterials } from './BoatMaterials.ts';
import { boatModule } from './boatMaterialOptions.ts';
import wind from './wind.wgsl?raw';

/**
 * Built while the module loads, before `GPU.init` has run, so the constructors have to manage
 * without a device.
 */
const materials = new BoatMaterials(new HullLines());

beforeAll(() => GPU.init());
// Validation errors don't throw in WebGPU; a scope around each test catches them, and popping it
// gives null when there was none.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** From this far the view is all but parallel. */
const DISTANCE = 100;

/** A sheet in the boat's middle plane as seen from port, without the light that falls on it; a pixel is 1 cm. */
async function look(material: Material, part: BufferGeometry, options: PartOptions = {}) {
  // The mesh below takes `part` and not the result of this call, so the options count only if
  // `preparePart` writes its attributes into the geometry it is given.
  const { min, max } = new Box3().setFromBufferAttribute(
    preparePart(part, options).getAttribute('position') as BufferAttribute,
  );
  const width = Math.round(100 * (max.z - min.z));
  const height = Math.round(100 * (max.y - min.y));
  const fov = (2 * Math.atan((max.y - min.y) / 2 / DISTANCE) * 180) / Math.PI;
  const camera = new ReversedDepthCamera(fov, width / height, 1, 1000);
  camera.position.set(DISTANCE, (min.y + max.y) / 2, (min.z + max.z) / 2);
  camera.lookAt(0, camera.position.y, camera.position.z);
  const scene = new Scene();
  material.lit = false;
  scene.add(new SceneMesh(part, material));
  const renderer = new SceneRenderer(new MeshRenderer(), scene, camera);
  // With a clear alpha of 0, texels that the material leaves undrawn stay empty; the trap test
  // finds its holes this way.
  renderer.clearColor = [0, 0, 0, 0];
  renderer.setSize(width, height);
  GPU.beginFrame();
  writeCameraUniforms(camera, width, height);
  renderer.render();
  GPU.submit();
  return readTexels(renderer.sceneRT.texture);
}

const sheet = (width: number, height: number) => new PlaneGeometry(width, height).rotateY(Math.PI / 2);

test('the hull is red below, with a navy stripe at the waterline and another under the rail', async () => {
  // The sheet spans y from −0.5 to 1.1, so row 0 is at the top and row 10 at 1.00, where navy
  // begins.
  const texelAt = await look(materials.hull, sheet(0.04, 1.6).translate(0, 0.3, 0));
  const bands: string[] = [];
  for (let row = 0; row < 160; row++) {
    const [r, , b] = texelAt(2, row);
    // A texel that fits no band, such as a blend at a border, becomes 'edge' and is passed over,
    // so it neither starts a band nor ends one.
    const color = r > 0.5 ? 'white' : r > 3 * b ? 'red' : b > r ? 'navy' : 'edge';
    if (color !== 'edge' && color !== bands.at(-1)?.split(' ')[0]) {
      // The height of its upper edge over the calm water.
      bands.push(`${color} ${(1.1 - row / 100).toFixed(2)}`);
    }
  }
  expect(bands).toEqual(['white 1.10', 'navy 1.00', 'white 0.98', 'navy 0.15', 'red 0.05']);
});

test('a trap has holes between its wires, and a frame', async () => {
  const inMetres = mapUV(sheet(0.55, 0.37), (u, v) => [0.55 * u, 0.37 * v]);
  const texelAt = await look(materials.trap, inMetres, { rough: 0.55, metal: 0.37 });
  const row = Array.from({ length: 55 }, (_, x) => (texelAt(x, 16)[3] > 0 ? '#' : ' ')).join('');
  expect(row.trim()).toHaveLength(55);
  expect(row.match(/ +/g)?.length).toBeGreaterThan(12);
});

// Some expected values go beyond 1, so the render target must hold unclamped light. Closeness to
// one digit allows 0.05 either way.
test.each([
  ['a floodlight by day', 4, 0, 1, 0.02],
  ['a floodlight at night', 4, 1, 1, 9.02],
  ['a navigation light by day', 0, 0, 1, 1.5],
  ['a navigation light at night', 0, 1, 1, 8.5],
  ['a navigation light switched off', 0, 1, 0, 0],
])('%s', async (_, pattern, night, navOn, light) => {
  sharedUniforms.night.value = night;
  materials.setNavLights(navOn > 0);
  const [r] = (await look(materials.glow, sheet(0.04, 0.04), { pattern }))(1, 1);
  // Its glass reflects a little.
  expect(r - 0.06).toBeCloseTo(light, 1);
});

test.each([
  ['hangs down in calm air', 0, [Math.cos(1.15), -Math.sin(1.15)]],
  ['streams flat in a wind', 1, [1, 0]],
])('the ensign %s', async (_, strength, [out, down]) => {
  const [x, y, z] = await drawPixel({
    modules: [boatModule('wind', wind)],
    code: `@fragment fn fs() -> @location(0) vec4f {
      let rest = vec3f(-1.2, 2.0, -4.26);
      let dir = vec3f(1.0, 0.0, 0.0);
      return vec4f(boatEnsignPosition(rest, 1.0, vec3f(-1.2, 0.0, -3.76), dir, ${strength}.0), 1.0);
    }`,
  });
  // At rest the point lies 0.5 m from the pole's axis; hanging at 1.15 rad it should be about 0.20
  // m out and 0.46 m down.
  expect(x + 1.2).toBeCloseTo(0.5 * out, 4);
  expect(y - 2).toBeCloseTo(0.5 * down, 4);
  // It flutters across the wind.
  expect(Math.abs(z + 3.76)).toBeLessThan(0.07);
});
