/*
 * Runs the whale's skinning shader in small compute programs and checks the positions that come
 * back. The first test compares them with `toWorld` on the CPU, the second with what a rigid turn
 * about the root must give.
 */
import { Vector3 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { createWhaleMaterial } from './createWhaleMaterial.ts';
import { testManifest } from './testWhale.ts';
import { WhaleBody } from './WhaleBody.ts';

/**
 * Sets up the rig straight from the test manifest and poses it once, so that a pose exists before
 * the first `live`.
 */
class TestBody extends WhaleBody {
  constructor() {
    super({});
    this._setupRig(testManifest);
    this._pose();
  }
  /**
   * One frame of a thirtieth of a second: the brain moves first, then the pose follows it.
   */
  live() {
    this.brain.update(1 / 30);
    this._pose();
  }
}

beforeAll(() => GPU.init());

test('the shader bends the skin as the spine bends, now and a frame ago', async () => {
  const body = new TestBody();
  while (body.brain.flukeUp < 0.5) body.live();
  const local = new Vector3(0.6, 1, -6.3);
  const before = body.toWorld(local, new Vector3());
  // One more frame, so that `before` belongs to the shader's pose 1 and `now` to pose 0.
  body.live();
  const now = body.toWorld(local, new Vector3());
  const { modules, uniformBlock } = createWhaleMaterial(body, undefined);
  const floats = await computeFloats(
    `for (var pose = 0u; pose < 2u; pose++) {
      let posed = whalePose(vec3f(0.6, 1.0, -6.3), vec3f(0.0, 1.0, 0.0), vec4f(-6.3, 0.0, 0.0, 0.0), pose);
      for (var i = 0u; i < 3u; i++) { result[3u * pose + i] = posed.position[i]; }
    }`,
    6,
    { modules, bindings: { mat: { uniform: uniformBlock } } },
  );
  const [x, y, z, ...last] = floats;
  expect(now.distanceTo(new Vector3(x, y, z))).toBeLessThan(1e-3);
  expect(before.distanceTo(new Vector3(...last))).toBeLessThan(1e-3);
  // Without real movement between the frames, mixed-up poses would pass unnoticed.
  expect(now.distanceTo(before)).toBeGreaterThan(0.01);
});

test('a flipper turns about its root, its tip further', async () => {
  const body = new TestBody();
  for (let frame = 0; frame < 90; frame++) body.live();
  const { modules, uniformBlock } = createWhaleMaterial(body, undefined);
  // Floats 0 to 2 tell how far the root strays, 3 to 5 how far a point a metre out moves, 6 to 8
  // how its offset differs from its normal, each for rig weights 0, 0.5 and 1.
  const floats = await computeFloats(
    `let root = vec3f(1.1, -0.29, 1.189);
    let still = whalePose(root, vec3f(0.0, 1.0, 0.0), vec4f(1.189, 0.0, 0.0, 0.0), 0u);
    for (var i = 0u; i < 3u; i++) {
      let rig = vec4f(1.189, 1.0, 0.5 * f32(i), 0.0);
      result[i] = distance(whalePose(root, vec3f(0.0, 1.0, 0.0), rig, 0u).position, still.position);
      let turned = whalePose(root + vec3f(1.0, 0.0, 0.0), vec3f(1.0, 0.0, 0.0), rig, 0u);
      let straight = whalePose(root + vec3f(1.0, 0.0, 0.0), vec3f(1.0, 0.0, 0.0), vec4f(1.189, 0.0, 0.0, 0.0), 0u);
      result[3u + i] = distance(turned.position, straight.position);
      result[6u + i] = distance(turned.position - still.position, turned.normal);
    }`,
    9,
    { modules, bindings: { mat: { uniform: uniformBlock } } },
  );
  const [root, middle, tip] = floats.subarray(3, 6);
  expect(Math.max(...floats.subarray(0, 3))).toBeLessThan(1e-5);
  expect([middle > 1.1 * root, tip > 1.1 * middle, root > 0.1]).toEqual([true, true, true]);
  // Offset and normal start as the same unit vector, so a pure rotation keeps them equal.
  expect(Math.max(...floats.subarray(6, 9))).toBeLessThan(1e-5);
});
