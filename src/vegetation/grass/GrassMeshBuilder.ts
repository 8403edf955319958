import type { InstancedBufferGeometry } from 'three';
import { MeshWriter } from '../../render/shapes/MeshWriter.ts';
import { patchGeometry } from '../../render/shapes/patchGeometry.ts';
import type { BladeShape } from './grassSlots.ts';

type Three = readonly [x: number, y: number, z: number];
type Four = readonly [x: number, y: number, z: number, w: number];

/** What a vertex belongs to (`aBlade.y`). */
export const GrassBladeKind = { GRASS: 0, OAT_STALK: 1, OAT_HEAD: 2, CREEPER: 3, FLOWER: 4 } as const;

/**
 * Positions are metres from the slot.
 * `aSide`: way from a blade's middle to its edge; then −1 on the left edge of a blade or leaf, 1 on the right one,
 * else 0. On a spikelet the last is the way from its top to its tip, 0 to 1.
 * `aSlot`: x and z in the patch, the slot's random number and its tier.
 * `aBlade`: height fraction, kind, random number, and the tier, or for flat outlines 1 in their middle.
 */
const CHANNELS = { position: 3, normal: 3, aSide: 4, aSlot: 4, aBlade: 4 } as const;

const UP: Three = [0, 1, 0];
const NO_SIDE: Four = [0, 0, 0, 0];

export interface FanOptions {
  center: readonly [x: number, z: number];
  radius: number;
  /** Unit direction of its tip. */
  direction: readonly [x: number, z: number];
  /** Rise toward the tip. */
  lift: number;
  /** Of its corners, from the tip on. */
  angles: readonly number[];
  /** Radius by the angle from the tip, as a share. */
  outline: (angle: number) => number;
  rnd: number;
  y: number;
  heightFraction?: number;
}

/** Collects the vertices of a patch of grass. */
export class GrassMeshBuilder {
  private readonly _mesh = new MeshWriter(CHANNELS);

  /** Vertices so far. */
  get count(): number {
    return this._mesh.vertexCount;
  }

  /** Returns the new vertex's index. */
  v(position: Three, normal: Three, aSide: Four, aSlot: Four, aBlade: Four): number {
    const { channels, vertexCount } = this._mesh;
    channels.position.pushAll(position);
    channels.normal.pushAll(normal);
    channels.aSide.pushAll(aSide);
    channels.aSlot.pushAll(aSlot);
    channels.aBlade.pushAll(aBlade);
    return vertexCount;
  }

  /** A vertex that no one widens, lit from above. */
  flat(position: Three, aSlot: Four, aBlade: Four): number {
    return this.v(position, UP, NO_SIDE, aSlot, aBlade);
  }

  tri(a: number, b: number, c: number) {
    this._mesh.triangle(a, b, c);
  }

  /** A bent blade with a pair of vertices at each height fraction of `profile` and one at its tip. */
  blade(slot: Four, kind: number, profile: readonly number[], width: number, shape: BladeShape) {
    const { dx, dz, lean, h, curve, rnd, base, tier } = shape;
    let left = 0;
    let right = 0;
    for (const [row, g] of profile.entries()) {
      const away = (Math.sin(lean) * g + curve * g * g) * h;
      const position: Three = [
        base[0] + dx * away,
        (Math.cos(lean) * g - 0.35 * curve * g * g) * h,
        base[1] + dz * away,
      ];
      const outward = Math.sin(lean) + 2 * curve * g;
      const upward = Math.cos(lean) - 0.7 * curve * g;
      const length = Math.hypot(outward, upward);
      const normal: Three = [(-dx * upward) / length, outward / length, (-dz * upward) / length];
      const aBlade: Four = [g, kind, rnd, tier];
      if (row === profile.length - 1) {
        this.tri(left, right, this.v(position, normal, NO_SIDE, slot, aBlade));
        return;
      }
      const half = width * (1 - g ** 1.6) * (0.75 + 0.25 * (1 - g));
      const nextLeft = this.v(position, normal, [dz * half, 0, -dx * half, -1], slot, aBlade);
      const nextRight = this.v(position, normal, [-dz * half, 0, dx * half, 1], slot, aBlade);
      if (row > 0) {
        this.tri(left, right, nextRight);
        this.tri(left, nextRight, nextLeft);
      }
      left = nextLeft;
      right = nextRight;
    }
  }

  /** A leaf or a flower: an outline around its middle, lit as if folded along it. */
  fan(slot: Four, kind: number, options: FanOptions) {
    const { center, radius, direction, lift, angles, outline, rnd, y, heightFraction = 0.1 } = options;
    const [ca, sa] = direction;
    const middle = this.flat([center[0], y, center[1]], slot, [heightFraction, kind, rnd, 1]);
    for (const [k, angle] of angles.entries()) {
      const along = Math.cos(angle) * radius * outline(angle);
      const across = Math.sin(angle) * radius * outline(angle) * 0.85;
      const fold = 1.8 * Math.sin(angle);
      this.v(
        [
          center[0] + along * ca - across * sa,
          y + (along / radius + 0.6) * radius * lift,
          center[1] + along * sa + across * ca,
        ],
        [fold * sa, 1, -fold * ca],
        [0, 0, 0, Math.sin(angle)],
        slot,
        [heightFraction + 0.05 * Math.max(0, along / radius), kind, rnd, 0],
      );
      this.tri(middle, middle + 1 + ((k + 1) % angles.length), middle + 1 + k);
    }
  }

  /** A flat band along points. */
  ribbon(slot: Four, kind: number, points: readonly Three[], halfWidth: number, rnd: number) {
    for (const [k, [x, y, z]] of points.entries()) {
      const from = points[Math.max(0, k - 1)];
      const to = points[Math.min(points.length - 1, k + 1)];
      const length = Math.hypot(to[0] - from[0], to[2] - from[2]) || 1;
      const sx = (-(to[2] - from[2]) / length) * halfWidth;
      const sz = ((to[0] - from[0]) / length) * halfWidth;
      const a = this.flat([x - sx, y, z - sz], slot, [0.05, kind, rnd, 0]);
      const b = this.flat([x + sx, y, z + sz], slot, [0.05, kind, rnd, 0]);
      if (k === 0) continue;
      this.tri(a - 2, b, b - 2);
      this.tri(a - 2, a, b);
    }
  }

  build(): InstancedBufferGeometry {
    return patchGeometry(this._mesh);
  }
}
