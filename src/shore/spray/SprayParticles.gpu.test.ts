/*
 * Emits particles through the public interface, steps them on the GPU and reads their slots back
 * with small compute shaders. `createSpray` wires the system to still water, a step of sand and a
 * counter in place of the foam simulation. The tests count particles in order of emission, which
 * works because `emit` fills consecutive slots and no test comes near the end of the ring.
 */
import { Matrix4, Vector3 } from 'three';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import { RenderTarget } from '../../gpu/RenderTarget.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { computeFloats } from '../../testing/computeFloats.ts';
import { SprayKind, SprayParticles } from './SprayParticles.ts';

const ORIGIN = new Vector3();
/** Sand on the side of positive x, half a metre above the water; deep water on the other. */
const stillWater = new ShaderModule({
  name: 'stillWater',
  code: `
fn waterQueryHeightAtXZ(p: vec2f) -> f32 { return 0.0; }
fn terrainHeightAt(p: vec2f) -> f32 { return select(-100.0, 0.5, p.x > 0.0); }`,
});
/**
 * Takes the randomness out of spread, speed and size so that exact numbers can be expected; a life
 * of 4 s outlasts the longest run of 60 frames, one second.
 */
const EXACT = { spread: 0, jitter: 0, sizeJitter: 0, life: 4 };

beforeAll(() => GPU.init());
beforeEach(() => {
  sharedUniforms.windSpeed.value = 0;
  sharedUniforms.dt.value = 1 / 60;
});

function createSpray() {
  const drops = new StorageBuffer({ label: 'drops', count: 1, type: 'atomic<u32>' });
  const spray = new SprayParticles({
    query: { module: stillWater },
    terrain: { module: stillWater },
    sceneCopy: new RenderTarget(1, 1, { depth: 'depth32float' }),
  });
  // Must be set before the first `run`: the first update builds the kernel and looks for this
  // module only then. All drops go into one counter, wherever they fall.
  spray.shoreSim = {
    depositModule: new ShaderModule({
      name: 'deposit',
      bindings: { drops: { storage: drops, access: 'read_write' } },
      code: 'fn shoreSimDepositAt(xz: vec2f, n: u32) { atomicAdd(&drops[0], n); }',
    }),
  };
  return {
    spray,
    // Submitting after each update makes every pass a frame of its own, with its own requests and
    // uniforms.
    run(frames: number) {
      for (let i = 0; i < frames; i++) {
        spray.update();
        GPU.submit();
      }
    },
    fallen: async () => (await computeFloats('result[0] = f32(drops[0]);', 1, readable({ drops })))[0],
    /** Position, velocity and life of the n-th particle that was emitted. */
    async particle(n: number) {
      // Slots filled by `emit` follow the `NG` slots that belong to shaders, hence the offset.
      const floats = await computeFloats(
        `let p = pos[${spray.NG + n}]; let v = vel[${spray.NG + n}];
        result[0] = p.x; result[1] = p.y; result[2] = p.z;
        result[3] = v.x; result[4] = v.y; result[5] = v.z; result[6] = info[${spray.NG + n}].y;`,
        7,
        readable({ pos: spray.positions, vel: spray.velocities, info: spray.infos }),
      );
      return { p: [...floats.slice(0, 3)], v: [...floats.slice(3, 6)], life: floats[6] };
    },
  };
}

/**
 * WGSL allows atomics only in read-write storage and reads them with `atomicLoad`; viewing the
 * same buffer as plain `u32` lets the test index it directly.
 */
function readable(buffers: Record<string, StorageBuffer>) {
  const entries = Object.entries(buffers).map(([name, storage]) => {
    const type = storage.type.startsWith('atomic') ? 'u32' : storage.type;
    return [name, { storage, type }] as const;
  });
  return { bindings: Object.fromEntries(entries) };
}

test('a drop falls as the air lets it', async () => {
  const { spray, run, particle } = createSpray();
  spray.emit(new Vector3(0, 10, 0), ORIGIN, 1, 0.002, SprayKind.DROPLET, EXACT);
  run(1);
  const first = await particle(0);
  // The velocity changes first and then moves the drop: 9.81 / 60 = 0.1635 m/s, and 10 - 0.1635 /
  // 60 = 9.99728 m.
  expect(first.p[1]).toBeCloseTo(9.99728, 5);
  expect(first.v[1]).toBeCloseTo(-0.1635, 5);
  run(59);
  const later = await particle(0);
  // Without air the same steps would end near 5.013 m at 9.81 m/s; the difference is drag.
  expect(later.p[1]).toBeCloseTo(5.5168, 3);
  expect(later.v[1]).toBeCloseTo(-8.3621, 3);
});

test('requests share the frame, each with its own place', async () => {
  const { spray, run, particle } = createSpray();
  spray.emit(ORIGIN, new Vector3(0, 9, 0), 2, 0.01, SprayKind.SPRAY, {
    ...EXACT,
    to: new Vector3(-10, 0, 0),
  });
  spray.emit(new Vector3(-50, 0, 0), new Vector3(0, 9, 0), 1, 0.01, SprayKind.SPRAY, EXACT);
  run(1);
  // The first request takes slots 0 and 1 and the second takes slot 2, so slot 3 is still empty,
  // with a life of 0.
  expect((await particle(0)).p[0]).toBeCloseTo(-5.6847, 3);
  expect((await particle(2)).p[0]).toBeCloseTo(-50, 3);
  expect((await particle(3)).life).toBe(0);
  // The next frame goes on behind them.
  spray.emit(new Vector3(-70, 0, 0), new Vector3(0, 9, 0), 1, 0.01, SprayKind.SPRAY, EXACT);
  run(1);
  expect((await particle(3)).p[0]).toBeCloseTo(-70, 3);
  expect((await particle(2)).p[0]).toBeCloseTo(-50, 3);
});

test('each kind leaves its own foam on the water and none on the sand; mist rides on', async () => {
  const kinds = [SprayKind.DROPLET, SprayKind.LIGAMENT, SprayKind.SPRAY, SprayKind.SHEET];
  const { spray, run, particle, fallen } = createSpray();
  // Slots 0 to 3 start above deep water and 4 to 7 above sand, whose surface is only 0.1 m below
  // them; the mist comes last, in slot 8.
  for (const x of [-5, 5]) {
    for (const kind of kinds) spray.emit(new Vector3(x, 0.6, 0), ORIGIN, 1, 0.01, kind, EXACT);
  }
  spray.emit(new Vector3(-5, 0.1, 0), new Vector3(0, -2, 0), 1, 0.1, SprayKind.MIST, EXACT);
  run(60);
  // Only the four particles over the water add to the sum; the sand and the mist must add nothing.
  expect(await fallen()).toBe(1 + 3 + 4 + 2);
  expect((await particle(0)).life).toBe(0);
  // Thrown down at 2 m/s from 0.1 m, it would pass the surface within about 0.05 s if nothing held
  // it up.
  const mist = await particle(8);
  expect(mist.life).toBeGreaterThan(0);
  expect(mist.p[1]).toBeGreaterThan(0);
});

test('the boat throws spray back and swallows it', async () => {
  const { spray, run, particle } = createSpray();
  spray.setBodyShape({
    zAft: -4,
    zShoulder: 1,
    zStem: 4,
    halfBeam: 1.2,
    wlShoulder: 1,
    wlStem: 3.5,
    wlHalfBeam: 1,
    ySheerAft: 1,
    ySheerStem: 1.4,
    yBottom: -0.5,
    boxMin: new Vector3(-0.8, 1, -2),
    boxMax: new Vector3(0.8, 3, 0),
  });
  // Far from the origin, so that mixing up world and hull coordinates would fail; negative x also
  // keeps the boat over deep water.
  const boat = new Matrix4().makeTranslation(-100, 0, 0);
  const drive = new Vector3(0, 0, 6);
  // `at` and `out` are in the boat's frame. In the cabin case x = 0.7 is inside the wall at 0.8,
  // and the particle should come out just beyond it, at 0.82. A null `out` means that the boat
  // must not touch it.
  const cases = [
    // Beside the keel, on deck, in the cabin, and clear of the boat.
    { at: [0.9, 0.2, 0], way: [-3, 0, 0], out: [1.0, 0.2, 0] },
    { at: [0, 0.95, -3], way: [0, -3, 0], out: [0, 1.1, -3] },
    { at: [0.7, 2, -1], way: [-3, 0, 0], out: [0.82, 2, -1] },
    { at: [1.3, 0.2, 3.4], way: [0, 0, 0], out: null },
  ];
  const emit = () => {
    for (const { at, way } of cases) {
      const from = new Vector3(...at).applyMatrix4(boat);
      spray.emit(from, new Vector3(...way), 1, 0.01, SprayKind.DROPLET, EXACT);
    }
  };
  spray.setBody(boat, drive);
  emit();
  run(1);
  for (const [i, { out, way }] of cases.entries()) {
    const { p, v, life } = await particle(i);
    // A particle that hits the boat is left with less than 0.1 s to live, while a free one keeps
    // nearly all of its 4 s. Soft checks let the remaining cases run after a failure.
    expect.soft(life < 0.1, `case ${i}`).toBe(out !== null);
    if (!out) continue;
    // Adding 100 to x undoes the boat's translation, so both points are compared in its frame.
    expect
      .soft(Math.hypot(p[0] + 100 - out[0], p[1] - out[1], p[2] - out[2]), `case ${i}`)
      .toBeLessThan(0.12);
    // It no longer moves into the hull, and half follows the boat.
    expect.soft(v[0] * way[0] + v[1] * way[1]).toBeLessThan(0.3);
    // Half of the 6 m/s in `drive`; the particles were thrown without any speed along z.
    expect.soft(v[2]).toBeCloseTo(3, 1);
  }
  spray.setBody(undefined, ORIGIN);
  emit();
  run(1);
  // The second round starts behind the first, so this slot holds the first case again, which now
  // flies through the place where the hull was.
  expect((await particle(cases.length)).life).toBeGreaterThan(1);
});
