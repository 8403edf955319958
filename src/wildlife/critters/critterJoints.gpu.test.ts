/*
 * Runs the shader's joint function on the GPU and compares the joints it returns with known
 * points. It borrows the modules and uniforms of a real batch, so the limb layouts tested are
 * those that are drawn.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { CritterBatch } from './CritterBatch.ts';

beforeAll(() => GPU.init());

/**
 * Built while the module loads, before the hook above has run, so the constructor must not need a
 * ready GPU.
 */
const { material } = new CritterBatch();

/** Joints 0 to 3 and the radius of a limb. */
async function jointsOf(call: string) {
  // Floats 0 to 11 hold the joints, three each, and 12 the radius; the height of joint 2 is number
  // 7.
  const text = `let J = critterJoints(${call});
    let joints = array<vec3f, 4>(J.j0, J.j1, J.j2, J.j3);
    for (var i = 0u; i < 12u; i++) { result[i] = joints[i / 3u][i % 3u]; }
    result[12] = J.r;`;
  const { modules, uniformBlock } = material;
  const values = [
    ...(await computeFloats(text, 13, { modules, bindings: { mat: { uniform: uniformBlock } } })),
  ];
  return { joints: [0, 3, 6, 9].map(i => values.slice(i, i + 3)), radius: values[12] };
}

function expectPoint(point: number[], expected: number[]) {
  // Three digits allow a difference below 0.0005.
  for (const [i, value] of expected.entries()) expect(point[i]).toBeCloseTo(value, 3);
}

test('a standing ghost crab’s leg rises to its knee and comes down beside it', async () => {
  const { joints, radius } = await jointsOf('CRITTER_GHOST, 0u, 2.0, 0.0, 0.3, 1.0, 1.0, 0.0');
  expectPoint(joints[1], [0.82419, 0.697, 0.47428]);
  expectPoint(joints[3], [1.10405, 0.18491, 0.67407]);
  expect(radius).toBeCloseTo(0.045);
});

test('a leg in its swing lifts its foot, while the one beside it stands', async () => {
  const footOf = async (limb: number) =>
    (await jointsOf(`CRITTER_GHOST, ${limb}u, ${Math.PI / 2}, 1.0, 0.1, 1.0, 1.0, 0.0`)).joints[3][1];
  // Both limbs are taken at the same phase, so only their places in the gait set them apart.
  expect(await footOf(1)).toBeCloseTo(0, 3);
  expect(await footOf(0)).toBeGreaterThan(0.1);
});

test('a frightened hermit crab draws every limb into the mouth of its shell', async () => {
  // A leg, a claw and an eyestalk, one of each sort of limb.
  for (const limb of [0, 8, 11]) {
    const { joints } = await jointsOf(`CRITTER_HERMIT, ${limb}u, 1.0, 0.0, 0.1, 0.0, 0.0, 0.0`);
    for (const joint of joints) expectPoint(joint, [0, 0.42, 0.5]);
  }
});
