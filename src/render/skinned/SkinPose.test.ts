/*
 * Checks with small hand-made clips how playing, blending and sampling fit together. The player
 * turns time steps into weighted layers, the pose turns those layers into joint matrices, and the
 * expected numbers are read straight from the matrix data. The last test calls the track sampling
 * directly.
 */
import { expect, test, vi } from 'vitest';
import { ClipPlayer } from './ClipPlayer.ts';
import { SkinPose } from './SkinPose.ts';
import { sampleTrack } from './sampleTrack.ts';
import { type GlbAnimation, type GlbChannel, identityMatrices, type ParsedGlb } from './skinnedGlb.ts';

/**
 * With a single key the track gives `x` at whatever time it is sampled, so the poses depend on the
 * layer weights alone.
 */
const clipAt = (name: string, x: number, duration = 1): GlbAnimation => ({
  name,
  duration,
  channels: [
    {
      node: 0,
      path: 'translation',
      times: new Float32Array([0]),
      values: new Float32Array([x, 0, 0]),
      step: false,
    },
  ],
});

/** A root with one child 2 m above it; the joint is the child. */
function makePose(): SkinPose {
  const node = { name: '', r: [0, 0, 0, 1], s: [1, 1, 1] };
  const skin = { name: '', joints: [1], inverseBindMatrices: identityMatrices(1) };
  const gltf: ParsedGlb = {
    json: {},
    nodes: [
      { ...node, t: [0, 0, 0], children: [1] },
      { ...node, t: [0, 2, 0], children: [] },
    ],
    roots: [0],
    meshes: [],
    skins: [skin],
    animations: [],
    materials: [],
    textures: [],
    images: [],
  };
  return new SkinPose(gltf, skin);
}

test('clips fade into each other and are completed by the rest pose', () => {
  const player = new ClipPlayer();
  const pose = makePose();
  const step = (dt: number) => {
    player.update(dt);
    pose.update(player.layers);
    // One joint takes 32 floats: the current matrix in 0 to 15, the previous one in 16 to 31. The
    // translation is at 12 to 14 of a matrix, hence 12 and 28.
    const [current, previous] = [pose.jointData.slice(12, 15), pose.jointData.slice(28, 31)];
    return { current: [...current], previous: [...previous] };
  };
  const a = clipAt('a', 1);
  const b = clipAt('b', 3);
  player.play(a);
  expect(step(0)).toEqual({ current: [1, 2, 0], previous: [1, 2, 0] });
  const layer = player.play(b);
  // 1.5 = 1 × 0.75 + 3 × 0.25, so `b` has a quarter of the weight after 0.1 s.
  expect(step(0.1)).toEqual({ current: [1.5, 2, 0], previous: [1, 2, 0] });
  expect(player.current).toBe('b');
  expect(player.play(b, { from: 0.9 })).toBe(layer);
  step(0.4);
  expect(player.layers).toEqual([layer]);
  pose.restart();
  expect(step(0).previous).toEqual([3, 2, 0]);

  // A lone layer of weight 0.25 gives 3 × 0.25 = 0.75; the rest of the weight goes to the rest
  // pose, whose x is 0.
  pose.update([{ ...layer, weight: 0.25 }]);
  expect(pose.jointData[12]).toBe(0.75);
});

test('a clip that does not loop ends once, and may start the next', () => {
  const player = new ClipPlayer();
  const wave = clipAt('wave', 1);
  player.onClipEnd = vi.fn(() => void player.play(clipAt('idle', 0)));
  const layer = player.play(wave, { loop: false });
  player.update(0.6);
  expect(player.onClipEnd).not.toHaveBeenCalled();
  player.update(0.6);
  player.update(0.1);
  expect(player.onClipEnd).toHaveBeenCalledExactlyOnceWith('wave');
  expect([layer.time, layer.ended, player.current]).toEqual([1, true, 'idle']);
});

test('tracks interpolate the short way round, and steps hold', () => {
  const half = Math.SQRT1_2;
  const turn: GlbChannel = {
    node: 0,
    path: 'rotation',
    times: new Float32Array([0, 1, 2]),
    // A quarter turn about y, written with the opposite sign, and back.
    values: new Float32Array([0, 0, 0, 1, 0, -half, 0, -half, 0, 0, 0, 1]),
    step: false,
  };
  const out = new Float32Array(4);
  // The later time comes first, so the remembered key segment lies past 0.5 and the search must
  // start over.
  for (const t of [1.5, 0.5]) {
    sampleTrack(turn, t, out);
    expect(Math.abs(out[1])).toBeCloseTo(Math.sin(Math.PI / 8), 5);
    // Equal signs of y and w mean a positive turn about y, whichever of the two opposite
    // quaternions comes out.
    expect(Math.sign(out[1])).toBe(Math.sign(out[3]));
  }
  sampleTrack({ ...turn, step: true }, 0.9, out);
  expect([...out]).toEqual([0, 0, 0, 1]);
  sampleTrack(turn, 7, out);
  expect([...out]).toEqual([0, 0, 0, 1]);
});
