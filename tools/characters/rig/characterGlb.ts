/*
 * Writes a figure as a binary glTF file with skeleton, weighted skin, three textures and three
 * animation clips. The joints' order in jointsOf ties it all together: a joint's index is also its
 * node number, its place in the skin and the target of its animation channels. Movements are
 * functions of time; each is sampled at a fixed rate, posed by a Poser and stored as keys per
 * joint.
 */
import { Quaternion } from 'three';
import { GlbWriter } from '../../../src/render/files/GlbWriter.ts';
import type { GltfDocument } from '../../../src/render/files/gltfDocument.ts';
import { encodeJpeg } from '../../picture/encodeJpeg.ts';
import type { Figure } from '../Figure.ts';
import { IDLE_LENGTH, idle } from '../movements/idle.ts';
import { joeTalks, martaTalks, TALK_LENGTH } from '../movements/talk.ts';
import { WAVE_LENGTH, wave } from '../movements/wave.ts';
import { type Joint, jointsOf } from './joints.ts';
import { Poser } from './Poser.ts';
import type { Stance } from './Stance.ts';
import { weighSkin } from './weighSkin.ts';

/**
 * A clip to be sampled: stance is asked for times from 0 up to and including seconds.
 */
interface Movement {
  name: string;
  seconds: number;
  stance(t: number): Stance;
}

const COMMON: readonly Movement[] = [
  { name: 'idle_neutral_01', seconds: IDLE_LENGTH, stance: idle },
  { name: 'wave_01', seconds: WAVE_LENGTH, stance: wave },
];
/**
 * Looked up by the figure's name, so a new figure needs an entry here before it can be written.
 */
const TALKS: Readonly<Record<string, Movement>> = {
  joe: { name: 'gestic_talk_relaxed_01', seconds: TALK_LENGTH, stance: joeTalks },
  marta: { name: 'gestic_talk_neutral_01', seconds: TALK_LENGTH, stance: martaTalks },
};

/** Keys a second; blinks and syllables need them. */
const RATE = 20;

/** Gives a figure its bones and its movements: the file that the game loads. */
export function characterGlb(figure: Figure): Uint8Array {
  const talk = TALKS[figure.name];
  if (!talk) throw new Error(`characterGlb: nobody knows how ${figure.name} talks`);
  const writer = new GlbWriter();
  const joints = jointsOf(figure);
  // Joints fill the nodes from 0 on and the mesh node follows at joints.length, so a node put in
  // front would shift every reference. The scene names joint 0 as the root of the skeleton. At
  // rest joints are only moved, never turned, so an inverse bind matrix is just the negated place
  // in its last column. Textures 0, 1 and 2 are albedo, normal and orm, in the order of the
  // images.
  const document: GltfDocument = {
    scene: 0,
    scenes: [{ nodes: [0, joints.length] }],
    nodes: [...joints.map(joint => nodeOf(joint, joints)), { name: figure.name, mesh: 0, skin: 0 }],
    meshes: [{ primitives: [writeSkin(writer, figure, joints)] }],
    skins: [
      {
        joints: joints.map((_, i) => i),
        inverseBindMatrices: writer.accessor(
          new Float32Array(
            joints.flatMap(({ place: { x, y, z } }) => [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -x, -y, -z, 1]),
          ),
          'MAT4',
        ),
      },
    ],
    materials: [
      {
        name: figure.name,
        pbrMetallicRoughness: { baseColorTexture: { index: 0 }, metallicRoughnessTexture: { index: 2 } },
        normalTexture: { index: 1 },
      },
    ],
    textures: [{ source: 0 }, { source: 1 }, { source: 2 }],
    images: [
      { bufferView: writer.view(encodeJpeg(figure.albedo, 90)), mimeType: 'image/jpeg' },
      { bufferView: writer.view(encodeJpeg(figure.normal, 80)), mimeType: 'image/jpeg' },
      { bufferView: writer.view(encodeJpeg(figure.orm, 85)), mimeType: 'image/jpeg' },
    ],
    animations: [...COMMON, talk].map(movement => writeClip(writer, new Poser(figure), joints, movement)),
  };
  // Comes last, because building the document has already put the accessors and image views into
  // the writer.
  return new Uint8Array(writer.file(document));
}

function nodeOf({ name, parent, place }: Joint, joints: readonly Joint[]) {
  // The root finds no parent and keeps its own place; others store the difference, so a joint at
  // height 1.2 under one at 1.0 gets 0.2.
  const from = joints.find(joint => joint.name === parent)?.place;
  const children = joints.flatMap((joint, i) => (joint.parent === name ? [i] : []));
  return {
    name,
    translation: (from ? place.clone().sub(from) : place).toArray(),
    ...(children.length > 0 && { children }),
  };
}

function writeSkin(writer: GlbWriter, figure: Figure, joints: readonly Joint[]) {
  const { positions, normals, uvs, indices } = figure;
  const skin = weighSkin(figure, joints);
  // Smallest or largest value of each coordinate, which glTF demands for positions. For the points
  // (0, 1, 0.1), (0.1, 1, 0.1) and (0, 1.1, 0.1) the minimum is [0, 1, 0.1] and the maximum [0.1,
  // 1.1, 0.1].
  const bound = (pick: (...values: number[]) => number) =>
    [0, 1, 2].map(c =>
      positions.reduce((best, value, i) => (i % 3 === c ? pick(best, value) : best), positions[c]),
    );
  return {
    attributes: {
      POSITION: writer.accessor(positions, 'VEC3', { min: bound(Math.min), max: bound(Math.max) }),
      NORMAL: writer.accessor(normals, 'VEC3'),
      TEXCOORD_0: writer.accessor(uvs, 'VEC2'),
      JOINTS_0: writer.accessor(skin.joints, 'VEC4'),
      WEIGHTS_0: writer.accessor(skin.weights, 'VEC4', { normalized: true }),
    },
    indices: writer.accessor(positions.length / 3 < 65_536 ? Uint16Array.from(indices) : indices, 'SCALAR'),
    material: 0,
  };
}

function writeClip(
  writer: GlbWriter,
  poser: Poser,
  joints: readonly Joint[],
  { name, seconds, stance }: Movement,
) {
  // One key more than there are steps, so both ends get one: 8 s make 161 keys, 0.05 s apart.
  const count = Math.round(seconds * RATE) + 1;
  const times = Float32Array.from({ length: count }, (_, i) => (i * seconds) / (count - 1));
  const poses = Array.from(times, t => poser.pose(stance(t)));
  // All channels of the clip share these times, so each must deliver one value per key.
  const input = writer.accessor(times, 'SCALAR', { min: [0], max: [seconds] });
  const samplers: { input: number; output: number }[] = [];
  const channels: { sampler: number; target: { node: number; path: string } }[] = [];
  const write = (node: number, path: string, values: number[][], type: string) => {
    const output = writer.accessor(new Float32Array(values.flat()), type);
    // push returns the new length, so one less is the index of the sampler just added.
    channels.push({ sampler: samplers.push({ input, output }) - 1, target: { node, path } });
  };
  joints.forEach((joint, node) => {
    const turns = poses.map(({ turns }) => turns.get(joint.name) ?? new Quaternion());
    // A joint that stays unturned in the whole clip gets no channel and keeps its node's rest.
    // Both signs of w count, as q and −q are the same turn.
    if (turns.some(({ w }) => Math.abs(w) < 1 - 1e-9))
      write(
        node,
        'rotation',
        turns.map(q => q.toArray()),
        'VEC4',
      );
    // Only joints that slide have places. The list is already flat, so it is wrapped once for
    // write to flatten.
    const places = poses.flatMap(({ places }) => places.get(joint.name)?.toArray() ?? []);
    if (places.length > 0) write(node, 'translation', [places], 'VEC3');
  });
  return { name, samplers, channels };
}
