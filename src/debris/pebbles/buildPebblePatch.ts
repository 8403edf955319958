import type { InstancedBufferGeometry } from 'three';
import { ParkMiller } from '../../math/ParkMiller.ts';
import { bestCandidatePoints } from '../../placement/bestCandidatePoints.ts';
import { type MeshData, meshData } from '../../render/kit/shapes/MeshData.ts';
import { MeshWriter } from '../../render/shapes/MeshWriter.ts';
import { patchGeometry } from '../../render/shapes/patchGeometry.ts';
import { writeFaceNormal, writeNormals } from '../../render/shapes/surfaceMath.ts';
import { stoneGeometry } from '../builders/stone.ts';

/** Side of the patch in metres. */
export const PEBBLE_CELL = 4;

/** Metres that a pebble may have drifted from its slot. */
export const PEBBLE_DRIFT = 0.35;

/** What a slot of the patch holds; the shaders know these numbers by the same names. */
export const PebbleType = { SMALL: 0, COBBLE: 1, CHIP: 2 } as const;

const SLOTS = 212;
const COBBLES = 18;
const CHIPS = 44;
const SEED = 1234567;

/** `aSlot`: x and z in the patch, one to spare, and the pebble's type. */
const CHANNELS = { position: 3, normal: 3, aSlot: 4 } as const;

/** The stones and shell grit of one square of beach, each of unit size about its slot. */
export function buildPebblePatch(): InstancedBufferGeometry {
  const random = new ParkMiller(SEED);
  const mesh = new MeshWriter(CHANNELS);
  const slots = bestCandidatePoints(() => random.rnd(), SLOTS, PEBBLE_CELL, 12);
  slots.forEach(([x, z], slot) => {
    const { type, shape } = pebbleAt(slot);
    const first = mesh.vertexCount;
    mesh.channels.position.pushAll(shape.p);
    mesh.channels.normal.pushAll(shape.n);
    for (let k = 0; k < shape.vertexCount; k++) mesh.channels.aSlot.pushAll([x, z, 0, type]);
    for (const index of shape.idx) mesh.indices.push(first + index);
  });
  return patchGeometry(mesh);
}

function pebbleAt(slot: number): { type: number; shape: MeshData } {
  if (slot < COBBLES) {
    return { type: PebbleType.COBBLE, shape: stoneGeometry(30 + (slot % 6), 1, slot % 2 ? 0.5 : 0.05) };
  }
  if (slot < COBBLES + CHIPS) return { type: PebbleType.CHIP, shape: buildPebbleChip(slot % 7) };
  return { type: PebbleType.SMALL, shape: stoneGeometry(20 + (slot % 7), 0, slot % 3 ? 0.1 : 0.8) };
}

const RIM = 6;
const face = new Float64Array(3);

/** A flat flake with six corners. */
export function buildPebbleChip(variant: number): MeshData {
  const p = [0, 0.3, 0];
  for (let j = 0; j < RIM; j++) {
    const angle = ((j + 0.12 * ((7 * variant + 3 * j) % 5)) / RIM) * 2 * Math.PI;
    const radius = 0.65 + (0.45 * ((13 * variant + 7 * j) % 9)) / 9;
    p.push(radius * Math.cos(angle), 0, radius * Math.sin(angle));
  }
  const idx = Array.from({ length: RIM }, (_, j) => [0, 1 + ((j + 1) % RIM), 1 + j]).flat();
  for (let k = 0; k < idx.length; k += 3) {
    writeFaceNormal(p, 3 * idx[k], 3 * idx[k + 1], 3 * idx[k + 2], face);
    if (face[1] < 0) [idx[k + 1], idx[k + 2]] = [idx[k + 2], idx[k + 1]];
  }
  const n = new Float32Array(p.length);
  writeNormals(p, idx, n);
  // So flat a thing is shaded softly.
  for (let k = 0; k < n.length; k += 3) {
    const up = Math.abs(n[k + 1]) + 0.6;
    const length = Math.hypot(n[k], up, n[k + 2]);
    n[k] /= length;
    n[k + 1] = up / length;
    n[k + 2] /= length;
  }
  return meshData(p, n, new Float32Array(2 * (RIM + 1)), idx);
}
