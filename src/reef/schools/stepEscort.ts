/*
 * Keeps small fish in company with a whale. attachEscort must run first: it picks a slot for each
 * fish in the whale's own coordinates, puts the fish there and marks the group as attached. On
 * each later step escortTarget turns the slot into a place in the world, and the fish is either
 * set on it or drawn to it by a spring. The fourth number of a slot tells which, and group.ball
 * tells how far the swimmers give way.
 */
import { Vector3 } from 'three';
import { clamp, lerp } from '../../math/numbers.ts';
import type { EscortedWhale } from './EscortedWhale.ts';
import type { SchoolFish } from './SchoolFish.ts';
import type { SchoolGroup } from './SchoolGroup.ts';

/** A remora's middle is so far from the skin that it sticks to (m). */
const STAND_OFF = 0.12;

const point = new Vector3();
const target = new Vector3();
const axis = new Vector3();
const velocity = new Vector3();

/** Gives each fish of the whale's company its place beside the whale, and puts it there. */
export function attachEscort({ slot, pos, prev, vel }: SchoolFish, group: SchoolGroup, whale: EscortedWhale) {
  const { zHead, manifest } = whale;
  const { random, species, name, offset, count } = group;
  const length = zHead - manifest.notchZ;
  const skin = whale.meshes.at(-1)?.geometry.attributes;
  // An empty list sends remoras on to the branches for swimming fish.
  const belly = species.mode === 'remora' ? findBelly(whale) : [];
  for (let k = offset; k < offset + count; k++) {
    const side = random() < 0.5 ? -1 : 1;
    if (skin && belly.length > 0) {
      const vertex = belly[Math.floor(random() * belly.length)];
      // The place is a skin vertex moved out along its normal, so a remora lies against the body
      // and not in it.
      point.fromBufferAttribute(skin.normal, vertex).multiplyScalar(STAND_OFF);
      point.add(target.fromBufferAttribute(skin.position, vertex));
      setSlot(slot, k, point.x, point.y, point.z, -1);
    } else if (name === 'juvenile') {
      const x = side * (0.3 + 0.9 * random());
      const y = spineHeight(whale, zHead) + (random() - 0.6) * 1.2;
      setSlot(slot, k, x, y, zHead, 0.6 + 1.2 * random());
    } else if (random() < 0.55) {
      const x = side * (0.4 + 1.8 * random());
      const y = spineHeight(whale, zHead) + (random() - 0.5) * 1.6;
      setSlot(slot, k, x, y, zHead, 1.2 + 2.8 * random());
    } else {
      // Flank places lie 24 to 38 % of the body length behind the head, and 4.6 to 6.8 m to the
      // side.
      const z = zHead - length * (0.24 + 0.14 * random());
      const x = side * (4.6 + 2.2 * random());
      setSlot(slot, k, x, spineHeight(whale, z) + (random() - 0.5) * 1.4, z, 0);
    }
    escortTarget(slot, k, whale, target).toArray(pos, 3 * k);
    // With prev equal to pos, the jump to the whale doesn't count as movement.
    target.toArray(prev, 3 * k);
  }
  vel.fill(0, 3 * offset, 3 * (offset + count));
  group.ball = 0;
  group.attached = true;
}

/** Pilot fish and young jacks keep their places, and make room while the whale breathes; remoras stick to it. */
export function stepEscort(fish: SchoolFish, group: SchoolGroup, whale: EscortedWhale, dt: number) {
  const { slot, pos, vel, seed, size } = fish;
  const { brain } = whale;
  const surfaces = brain.state === 'surface' && brain.water - brain.position.y < 3;
  group.ball += (Number(surfaces) - group.ball) * Math.min(1, dt * (surfaces ? 1.5 : 0.3));
  const { ball, species, offset, count } = group;
  for (let k = offset; k < offset + count; k++) {
    const at = 3 * k;
    escortTarget(slot, k, whale, target);
    if (slot[4 * k + 3] < 0) {
      // The velocity is the distance to be covered over dt, so it must be taken before pos is
      // overwritten. The lower bound keeps a dt of 0 from dividing by zero.
      vel[at] = (target.x - pos[at]) / Math.max(dt, 0.001);
      vel[at + 1] = (target.y - pos[at + 1]) / Math.max(dt, 0.001);
      vel[at + 2] = (target.z - pos[at + 2]) / Math.max(dt, 0.001);
      target.toArray(pos, at);
      continue;
    }
    if (ball > 0.01) {
      // The same slot with x = 0 lies in the whale's middle plane; the fish gives way horizontally
      // from there. With a ball of 1 and a seed of 0.5 it goes 4.5 m out and 2.5 m down.
      whale.toWorld(point.set(0, slot[4 * k + 1], slot[4 * k + 2]), axis);
      const x = target.x - axis.x;
      const z = target.z - axis.z;
      const aside = (ball * (3 + 3 * seed[k])) / (Math.hypot(x, z) + 0.001);
      target.x += x * aside;
      target.y -= ball * (1.5 + 2 * seed[k]);
      target.z += z * aside;
    }
    target.y = Math.min(target.y, brain.water - 0.45);
    velocity.fromArray(vel, at);
    // Damping works against the whale's velocity, not against rest, so a fish in its place keeps
    // pace without lagging.
    velocity.x += ((target.x - pos[at]) * 1.8 + (brain.velocity.x - velocity.x) * 1.6) * dt;
    velocity.y += ((target.y - pos[at + 1]) * 1.8 + (brain.velocity.y - velocity.y) * 1.6) * dt;
    velocity.z += ((target.z - pos[at + 2]) * 1.8 + (brain.velocity.z - velocity.z) * 1.6) * dt;
    // The whale's own speed is added to the limit, or a fast whale would leave its company behind.
    velocity.clampLength(0, species.burst * size[k] + brain.velocity.length());
    velocity.toArray(vel, at);
    pos[at] += velocity.x * dt;
    pos[at + 1] = Math.min(pos[at + 1] + velocity.y * dt, brain.water - 0.35);
    pos[at + 2] += velocity.z * dt;
  }
}

/** Where a fish wants to be in the world: at a point of the whale, or ahead of its head. */
function escortTarget(slot: Float32Array, k: number, whale: EscortedWhale, out: Vector3): Vector3 {
  whale.toWorld(point.set(slot[4 * k], slot[4 * k + 1], slot[4 * k + 2]), out);
  // A positive lead is metres ahead along the whale's z axis, turned by its first rotation; zero
  // and negative leads add nothing.
  const lead = slot[4 * k + 3];
  return lead > 0 ? out.add(point.set(0, 0, lead).applyQuaternion(whale.rot[0])) : out;
}

/** The vertices of the whale's belly, behind its head. */
function findBelly({ zHead, manifest, meshes }: EscortedWhale): number[] {
  const mesh = meshes.at(-1);
  if (!mesh) return [];
  const { position, normal } = mesh.geometry.attributes;
  const length = zHead - manifest.notchZ;
  const belly: number[] = [];
  for (let i = 0; i < position.count; i++) {
    const back = (zHead - position.getZ(i)) / length;
    // Normals with y below -0.75 point steeply down. The indices fit only the last mesh, which
    // attachEscort reads too.
    if (normal.getY(i) < -0.75 && back > 0.18 && back < 0.6) belly.push(i);
  }
  return belly;
}

function spineHeight({ zHead, dz, rest }: EscortedWhale, z: number): number {
  // The upper bound stays just under the last index so that i + 1 exists: 10 entries give at most
  // 8.999, and so entries 8 and 9.
  const at = clamp((zHead - z) / dz, 0, rest.length - 1.001);
  const i = Math.floor(at);
  return lerp(rest[i].y, rest[i + 1].y, at - i);
}

/**
 * A negative lead glues the fish to its slot, zero lets it swim at the slot, and a positive one
 * puts it that far ahead.
 */
function setSlot(slot: Float32Array, k: number, x: number, y: number, z: number, lead: number) {
  slot[4 * k] = x;
  slot[4 * k + 1] = y;
  slot[4 * k + 2] = z;
  slot[4 * k + 3] = lead;
}
