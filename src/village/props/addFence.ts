/*
 * Builds a fence segment by segment along a polyline. Each segment is divided into bays of about
 * two units, its posts take their height from the ground, and rails and pickets are then stretched
 * between neighbouring posts, so they follow the slope from post to post. If colliders are given,
 * a segment adds one box, in the space that `toWorld` leads to. Fewer than two points give no
 * fence.
 */
import { Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import type { Colliders } from '../../terrain/Colliders.ts';

type GroundAt = (x: number, z: number) => number;

/** Heights of the two rails. */
const RAILS = { picket: [0.25, 0.7], rail: [0.35, 0.78] } as const;

/** A fence through the points [x, z]; only a picket fence is painted. */
export function addFence(
  kit: MeshKit,
  points: readonly (readonly [x: number, z: number])[],
  groundAt: GroundAt,
  style: keyof typeof RAILS = 'picket',
  color: Rgb = propPalette.white,
  seed = 0.5,
  colliders?: Colliders,
  toWorld: (point: Vector3) => Vector3 = point => point,
) {
  const picket = style === 'picket';
  const tint = picket ? color : undefined;
  for (let segment = 0; segment + 1 < points.length; segment++) {
    const [x0, z0] = points[segment];
    const [x1, z1] = points[segment + 1];
    const length = Math.hypot(x1 - x0, z1 - z0);
    // A length of 5 gives three bays of 1.67; a very short segment still gets one, which keeps the
    // divisions by `bays` valid.
    const bays = Math.max(1, Math.round(length / 2));
    const heading = Math.atan2(x1 - x0, z1 - z0);
    const posts = Array.from({ length: bays + 1 }, (_, k) => {
      const x = lerp(x0, x1, k / bays);
      const z = lerp(z0, z1, k / bays);
      return new Vector3(x, groundAt(x, z), z);
    });
    posts.forEach(({ x, y, z }, k) => {
      // A later segment begins where the one before ended, and that post already stands. It stays
      // in `posts`, since the first bay's rails need it.
      if (segment && !k) return;
      const data = woodData(seed + 0.1 * k, 0.8, picket ? 0.5 : 0);
      // Spans from 0.13 below the ground to 0.97 above it.
      kit.box('wood', x, y + 0.42, z, 0.09, 1.1, 0.09, { grain: 1, tint, data });
    });
    for (let bay = 0; bay < bays; bay++) {
      const [a, b] = [posts[bay], posts[bay + 1]];
      for (const height of RAILS[style]) {
        const data = woodData(seed + height + bay, 0.8, picket ? 0.45 : 0);
        kit.beam('wood', [a.x, a.y + height, a.z], [b.x, b.y + height, b.z], 0.03, 0.08, { tint, data });
      }
      if (picket) addPickets(kit, a, b, heading, bay, color, seed);
    }
    // Clones are handed over, so a `toWorld` that writes to its argument can't shift the posts.
    if (colliders) addCollider(colliders, toWorld(posts[0].clone()), toWorld(posts[bays].clone()));
  }
}

function addPickets(
  kit: MeshKit,
  a: Vector3,
  b: Vector3,
  heading: number,
  bay: number,
  tint: Rgb,
  seed: number,
) {
  // A bay of 2 gets 14 pickets. Each is centred in its share of the bay, which keeps the first and
  // last half a step from the posts.
  const count = Math.floor(Math.hypot(b.x - a.x, b.z - a.z) / 0.14);
  const ry = heading + Math.PI / 2;
  for (let j = 0; j < count; j++) {
    const { x, y, z } = new Vector3().lerpVectors(a, b, (j + 0.5) / count);
    // A fixed pattern of five heights from 0.9 to 0.948, shifted from bay to bay, makes the tops
    // uneven without any random draw.
    const height = 0.9 + ((7 * j + 3 * bay) % 5) * 0.012;
    const look = { ry, tint, data: woodData(seed + 0.37 * j, 0.8, 0.45) };
    kit.box('wood', x, y + height / 2 - 0.05, z, 0.075, height, 0.022, { ...look, grain: 1 });
    // A square turned by 45 degrees forms the point: its diagonal, 0.053 × 1.414 = 0.075, equals
    // the picket's width.
    kit.box('wood', x, y + height - 0.03, z, 0.053, 0.053, 0.022, { ...look, rz: Math.PI / 4 });
  }
}

function addCollider(colliders: Colliders, a: Vector3, b: Vector3) {
  const length = Math.hypot(b.x - a.x, b.z - a.z);
  // The box is level and takes its height from the higher end, reaching 1.1 above it. The sizes
  // passed below are half extents.
  const center = new Vector3((a.x + b.x) / 2, Math.max(a.y, b.y) + 0.5, (a.z + b.z) / 2);
  colliders.addBox(center, new Vector3(0.06, 0.6, length / 2), Math.atan2(b.x - a.x, b.z - a.z), {
    tag: 'fence',
  });
}
