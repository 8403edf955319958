/*
 * Builds a character file for each villager and plays its clips back through the skinning code.
 * Every 0.05 s it checks that the feet stay planted and that hands and fingertips keep clear of
 * the trunk and the counter. A one-triangle skin is enough, since only joint positions are
 * measured.
 */
import { expect, test } from 'vitest';
import { SkinPose } from '../../../src/render/skinned/SkinPose.ts';
import { type GlbAnimation, parseSkinnedGlb } from '../../../src/render/skinned/skinnedGlb.ts';
import type { Picture } from '../../picture/encodeJpeg.ts';
import { landmarksOf } from '../anatomy/landmarks.ts';
import { torso } from '../anatomy/torso.ts';
import type { Figure } from '../Figure.ts';
import * as joe from '../joe/build.ts';
import * as marta from '../marta/build.ts';
import { characterGlb } from './characterGlb.ts';

/**
 * Grey, with three bytes for each of the 64 pixels.
 */
const picture: Picture = { width: 8, height: 8, rgb: new Uint8Array(192).fill(128) };

/** A villager's joints, with one triangle for a skin. */
function skeletonOf(name: string, { PHYSIQUE, FEATURES }: typeof joe): Figure {
  return {
    name,
    landmarks: landmarksOf(PHYSIQUE, FEATURES),
    eyeRadius: 0.02,
    positions: new Float32Array([0, 1, 0.1, 0.1, 1, 0.1, 0, 1.1, 0.1]),
    normals: new Float32Array([0, 0, 1, 0, 0, 1, 0, 0, 1]),
    uvs: new Float32Array(6),
    parts: new Uint8Array(3),
    partNames: ['sweater'],
    indices: new Uint32Array([0, 1, 2]),
    albedo: picture,
    normal: picture,
    orm: picture,
  };
}

const villagers = [
  { name: 'joe', build: joe, talk: 'gestic_talk_relaxed_01', counter: { height: 1.05, edge: 0.45 } },
  { name: 'marta', build: marta, talk: 'gestic_talk_neutral_01', counter: { height: 0.9, edge: 0.35 } },
];

test.each(villagers)(
  '$name moves like somebody who stands behind a counter',
  ({ name, build, talk, counter }) => {
    // Takes the whole underlying buffer, which fits because the returned array covers all of it.
    const glb = parseSkinnedGlb(characterGlb(skeletonOf(name, build)).buffer as ArrayBuffer);
    expect(glb.animations.map(clip => [clip.name, clip.duration])).toEqual([
      ['idle_neutral_01', 8],
      ['wave_01', 2.5],
      [talk, 6],
    ]);
    const pose = new SkinPose(glb, glb.skins[0]);
    // Plays one clip alone at full weight, so nothing is blended in. placeOf reads whichever pose
    // was set last.
    const poseAt = (clip: GlbAnimation, time: number) =>
      pose.update([{ clip, time, weight: 1, target: 1, fade: 1, loop: true, speed: 1, ended: false }]);
    const placeOf = (joint: string) => {
      // Each joint has a matrix of 16 numbers by columns, with its position at 12 to 14: for node
      // 3 that is 60 to 62.
      const at = 16 * glb.nodes.findIndex(node => node.name === joint) + 12;
      return [pose.world[at], pose.world[at + 1], pose.world[at + 2]] as const;
    };
    poseAt(glb.animations[0], 0);
    // The feet in the first moment of the idle clip are the measure for all clips, so changing
    // from one to another must not shift them either.
    const feet = ['footLeft', 'footRight'].map(foot => [foot, placeOf(foot)] as const);
    const trunk = torso(build.PHYSIQUE);

    for (const clip of glb.animations) {
      poseAt(clip, 0);
      // Copied, to keep the first moment while poseAt moves on.
      const start = [...pose.world];
      for (let t = 0; t <= clip.duration; t += 0.05) {
        poseAt(clip, t);
        const when = `${clip.name} at ${t.toFixed(2)} s`;
        for (const [foot, [x, y, z]] of feet) {
          const [fx, fy, fz] = placeOf(foot);
          expect(Math.hypot(fx - x, fy - y, fz - z), `${when}: ${foot}`).toBeLessThan(0.004);
        }
        for (const hand of ['handLeft', 'handRight', 'fingersTipLeft', 'fingersTipRight']) {
          const [x, y, z] = placeOf(hand);
          // The trunk is measured in centimetres and the joints in metres. The distance must
          // exceed 2 cm.
          expect(trunk.distance(100 * x, 100 * y, 100 * z), `${when}: ${hand} in the body`).toBeGreaterThan(
            2,
          );
          // Counts from 4 cm before the edge. With an edge of 0.45 and a height of 1.05, a hand at
          // z 0.42 must be above 1.10; elsewhere the 9 lets it pass.
          const isOverCounter = z > counter.edge - 0.04;
          expect(isOverCounter ? y : 9, `${when}: ${hand} in the counter`).toBeGreaterThan(
            counter.height + 0.05,
          );
        }
      }
      // The wave is compared with its own start, so this demands a closed loop only of idling and
      // talking.
      const end = clip.name === 'wave_01' ? start : [...pose.world];
      expect(Math.max(...end.map((value, i) => Math.abs(value - start[i]))), clip.name).toBeLessThan(1e-4);
    }
  },
);
