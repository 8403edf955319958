/*
 * Owns both flocks and is the scene they share: terrain, colliders, wave probe, random numbers and
 * time. Each frame it measures every flock, updates those near the camera, then draws the birds
 * and finally lets the probe send off the points set meanwhile. A flock too far away keeps its
 * state until the camera comes back.
 */
import type { Camera, Vector3Like } from 'three';
import { seededRandom, smoothstep } from '../../math/numbers.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { ContactShadows } from '../contactShadows/ContactShadows.ts';
import type { BirdPose } from '../flight/BirdPose.ts';
import type { Heights } from '../gradientAt.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import type { Shorebird } from './Shorebird.ts';
import { type FlockPlace, ShorebirdFlock } from './ShorebirdFlock.ts';
import type { ShoreScene } from './ShoreScene.ts';
import { measureSlope, type Slope } from './waterline.ts';

const { beach, pier } = WorldLayout;

/** One on either side of the pier. */
const places: readonly FlockPlace[] = [
  { x: 22, range: [beach.xMin + 15, pier.x - 9], n: 12 },
  { x: 115, range: [pier.x + 9, beach.xMax - 8], n: 9 },
];

/** From the camera, in metres: flocks farther away stand still, birds farther away aren't seen. */
const ACTIVE_DISTANCE = 310;
const DRAW_DISTANCE = 190;
/**
 * Birds shrink from here to the drawing distance, so that they don't vanish at full size.
 */
const FADE_DISTANCE = 152;
/** z of the beach's waterline, roughly. */
const SHORE_Z = -40;

const slope: Slope = { x: 0, z: 0, rise: 0 };

/** Draws the birds of a frame. */
interface PoseBatch {
  write(pose: BirdPose): void;
}

export interface ShorebirdsOptions {
  terrain: Heights;
  colliders?: ShoreScene['colliders'];
  probe?: ShoreScene['probe'];
  seed?: number;
}

/** The sanderlings of the bay, who run with the waves. */
export class Shorebirds implements ShoreScene {
  readonly terrain: Heights;
  readonly colliders: ShoreScene['colliders'];
  readonly probe: ShoreScene['probe'];
  readonly rng: () => number;
  time = 0;
  readonly flocks: readonly ShorebirdFlock[];
  readonly birds: readonly Shorebird[];

  constructor({ terrain, colliders, probe, seed = 17 }: ShorebirdsOptions) {
    this.terrain = terrain;
    this.colliders = colliders;
    this.probe = probe;
    this.rng = seededRandom(seed);
    let firstIndex = 0;
    // The flocks get this object as their scene and draw random numbers at once, so `terrain` and
    // `rng` must be set before. Indices run on from flock to flock: 0 to 11, then 12 to 20.
    this.flocks = places.map(place => {
      const flock = new ShorebirdFlock(place, firstIndex, this);
      firstIndex += place.n;
      return flock;
    });
    this.birds = this.flocks.flatMap(flock => flock.birds);
  }

  /** Once a frame, between the batch's `begin` and `commit`. */
  update(
    dt: number,
    viewer: WildlifeViewer | null,
    batch: PoseBatch,
    camera: Camera,
    shadows?: ContactShadows,
  ) {
    this.time += dt;
    const { position } = camera;
    for (const flock of this.flocks) {
      // Needed even for a resting flock, as the distance is taken from the mean x of its birds.
      flock.measure();
      const distance = Math.hypot(flock.cx - position.x, SHORE_Z - position.z);
      if (distance <= ACTIVE_DISTANCE) flock.update(dt, viewer, this);
    }
    for (const bird of this.birds) this._draw(bird, batch, position, shadows);
    this.probe?.update();
  }

  private _draw(
    bird: Shorebird,
    batch: PoseBatch,
    camera: Readonly<Vector3Like>,
    shadows: ContactShadows | undefined,
  ) {
    const pose = bird.f.P;
    const { x, y, z } = pose.pos;
    const distance = Math.hypot(x - camera.x, y - camera.y, z - camera.z);
    // One that was never posed has no place yet.
    if (distance >= DRAW_DISTANCE || pose.fresh) return;
    const { scale0 } = bird;
    // The edges are reversed: 1 up to 152 m, 0.5 at 171 m and 0 at 190 m.
    const shrinking = smoothstep(DRAW_DISTANCE, FADE_DISTANCE, distance);
    pose.scale = scale0 * shrinking;
    // Both scales must agree, or the pose would seem to change size between two frames.
    pose.pScale = pose.scale;
    batch.write(pose);
    // The shrinking is for the batch alone; left in place, it would stay on the bird's pose.
    pose.scale = scale0;
    // Birds in the air cast no contact shadow.
    if (!shadows || bird.state !== 'feed') return;
    const size = 0.06 * scale0;
    const { rise, x: upX, z: upZ } = measureSlope(this.terrain, bird.x, bird.z, slope);
    shadows.add(bird.x, bird.y, bird.z, size, size, 0.85, rise * upX, rise * upZ);
  }
}
