/*
 * Draws single birds from above into a small picture and reads the pixels back, to check the bird
 * shader together with the records that feed it. Each test sets up a pose, passes it through
 * `look`, and compares colour, coverage or motion. The batch, scene and renderer are shared, and
 * `look` begins the batch anew, so a picture holds just the one bird. The last test needs no
 * picture and only counts records.
 */
import { OrthographicCamera, Scene, Vector3, WebGPUCoordinateSystem } from 'three';
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { writeCameraUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { halfFloats } from '../../testing/halfFloats.ts';
import { BirdPose, snapshotPose } from '../flight/BirdPose.ts';
import { setWingPose } from '../flight/poseWings.ts';
import { BirdBatch } from './BirdBatch.ts';
import { BirdKind } from './BirdKind.ts';

const SIZE = 64;
/** Half of what the picture shows (m). */
const REACH = 0.6;

const camera = new OrthographicCamera(-REACH, REACH, REACH, -REACH, 0, 20);
// Must be set before the projection matrix is computed, as WebGPU's depth runs from 0 to 1 and not
// from −1 to 1.
camera.coordinateSystem = WebGPUCoordinateSystem;
camera.updateProjectionMatrix();
camera.position.y = 10;
camera.rotation.x = -Math.PI / 2;

/**
 * Made while the module loads, before `GPU.init` has run, so constructing a batch must not need
 * the device.
 */
const batch = new BirdBatch();
batch.material.lit = false;
const scene = new Scene().add(batch.mesh);
const renderer = new MeshRenderer();

beforeAll(() => GPU.init());
// WebGPU does not throw validation errors. The scope collects them, and the pop after each test
// must find none; push and pop have to stay paired.
beforeEach(() => GPU.requireDevice().pushErrorScope('validation'));
afterEach(async () => expect(await GPU.requireDevice().popErrorScope()).toBeNull());

/** Colours and motion of a bird as seen from above, four numbers a pixel. */
async function look(pose: BirdPose) {
  batch.begin();
  batch.write(pose);
  batch.commit();
  const target = new RenderTarget(SIZE, SIZE, {
    colors: ['rgba16float', 'rgba16float', 'rgba8unorm'],
    depth: 'depth32float',
  });
  GPU.beginFrame();
  writeCameraUniforms(camera, SIZE, SIZE);
  renderer.render(scene, {
    camera,
    depthFormat: 'depth32float',
    depthCompare: 'less-equal',
    clearDepth: 1,
    colorFormats: target.formats,
    colorViews: target.textures.map(texture => texture.view()),
    clearColors: target.textures.map(() => [0, 0, 0, 0]),
    depthView: target.depthTexture?.view(),
  });
  GPU.submit();
  // Leaves out the third target, whose bytes are not half floats.
  const [color, motion] = await Promise.all(
    target.textures.slice(0, 2).map(async texture => halfFloats((await readTexture(texture)).data)),
  );
  return { color, motion };
}

/** The motion of every pixel that the bird covers. */
function motions({ motion }: { motion: readonly number[] }) {
  const list: [number, number][] = [];
  // The targets are cleared to 0, so a fourth number other than 0 marks a pixel that the bird
  // covers.
  for (let i = 0; i < motion.length; i += 4) if (motion[i + 3]) list.push([motion[i], motion[i + 1]]);
  return list;
}

function restingGull() {
  const pose = new BirdPose(BirdKind.GULL, 0.2);
  snapshotPose(pose);
  return pose;
}

test('a folded wing lies where it belongs, however its bones are turned', async () => {
  const pose = restingGull();
  const spread = await look(pose);
  pose.fold = 1;
  const folded = await look(pose);
  setWingPose(pose, 0.9, -0.7, 0.4, 1.1, 0.8, -0.6, 0.3);
  snapshotPose(pose);
  const turned = await look(pose);
  // With `fold` at 1 the bones' turns must not show at all, hence exact equality and no tolerance.
  expect(turned.color).toEqual(folded.color);
  expect(motions(spread).length).toBeGreaterThan(1.5 * motions(folded).length);
});

test('a bird that glides on moves as one, and one that beats its wings moves those', async () => {
  const pose = restingGull();
  // Only the previous place is moved. The picture is 1.2 m wide, so 0.3 m to the right is a motion
  // of 0.3 / 1.2 = 0.25.
  pose.pPos.x = -0.3;
  const glide = motions(await look(pose));
  expect(glide.length).toBeGreaterThan(200);
  for (const [x, y] of glide) {
    expect(x).toBeCloseTo(0.25, 3);
    expect(y).toBeCloseTo(0, 3);
  }

  // Takes back the glide, then turns the wing's previous joints alone. The wings now show motion,
  // while the body's pixels must stay at rest.
  pose.pPos.x = 0;
  pose.pQA.setFromAxisAngle(new Vector3(0, 1, 0), 0.4);
  pose.pQB.copy(pose.pQA);
  pose.pQC.copy(pose.pQA);
  const beat = motions(await look(pose)).map(([x, y]) => Math.hypot(x, y));
  expect(Math.max(...beat)).toBeGreaterThan(0.05);
  expect(beat.filter(speed => speed < 1e-4).length).toBeGreaterThan(30);
});

test('both wings are alike', async () => {
  const pose = restingGull();
  setWingPose(pose, 0.3, 0.2, 0.1, 0.4, 0.5, -0.2);
  const { motion } = await look(pose);
  const covers = (x: number, y: number) => motion[4 * (y * SIZE + x) + 3];
  let differing = 0;
  for (let y = 0; y < SIZE; y++) {
    // Compares each pixel of the left half with its mirror image: column 0 with 63, and 31 with
    // 32. This needs the bird centred at x = 0.
    for (let x = 0; x < SIZE / 2; x++) differing += Number(covers(x, y) !== covers(SIZE - 1 - x, y));
  }
  // A pixel on the very edge may fall to either side.
  expect(differing).toBeLessThan(6);
});

test('birds beyond the frame’s last place are left out, until the next frame', () => {
  const small = new BirdBatch({ capacity: 2 });
  const pose = restingGull();
  // The third write finds no free record and is dropped without an error; `begin` then frees both
  // places.
  for (let i = 0; i < 3; i++) small.write(pose);
  expect(small.count).toBe(2);
  small.begin();
  small.write(pose);
  expect(small.count).toBe(1);
});
