/*
 * Keeps the crabs alive round the camera and hands them to the batch for drawing. The constructor
 * places all burrows and haunts once; after that `update` runs the whole frame. Every quarter of a
 * second it first looks round: it gathers the burrows near the camera, forgets crabs left behind
 * and lets new ones be born. Then all crabs act, and at last they are written with their shadows.
 * The object itself is the beach that its crabs get, so they read its near burrows, activity and
 * time, and share its random numbers.
 */
import type { Camera, Vector3Like } from 'three';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { clamp, seededRandom, smoothstep } from '../../math/numbers.ts';
import { compare, sortInPlace } from '../../render/drawing/sortInPlace.ts';
import { CellMap } from '../../terrain/CellMap.ts';
import type { ContactShadows } from '../contactShadows/ContactShadows.ts';
import type { CritterBatch } from '../critters/CritterBatch.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import type { CrabBeach } from './CrabBeach.ts';
import { CrabGround, type CrabGroundOptions } from './CrabGround.ts';
import type { CrabBurrow, HermitHome } from './CrabHomes.ts';
import { createCritterRecord, writeBurrow, writeCrab } from './crabRecords.ts';
import { GhostCrab } from './GhostCrab.ts';
import { HermitCrab } from './HermitCrab.ts';
import { placeBurrows, placeHermitHomes } from './placeCrabHomes.ts';

const MAX_GHOSTS = 32;
const MAX_HERMITS = 14;
/** Metres from the camera within which crabs are born, and beyond which they are forgotten. */
const GHOST_BIRTH = 36;
/**
 * Four metres beyond the birth distance, so that a camera swaying at the edge does not make and
 * drop the same crab in turn.
 */
const GHOST_END = 40;
const HERMIT_BIRTH = 28.8;
const HERMIT_END = 32.8;
/** Seconds between two looks round for those who come and go. */
const SCAN_PERIOD = 0.25;
/** Side of the cells in which the burrows are kept, in metres. */
const CELL = 12;

export interface CrabsOptions extends CrabGroundOptions {
  seed?: number;
}

/** The crabs of the bay's beach. Their burrows and haunts are always there; they live only round the camera. */
export class Crabs implements CrabBeach {
  readonly ground: CrabGround;
  readonly rng: () => number;
  readonly burrows: readonly CrabBurrow[];
  readonly homes: readonly HermitHome[];
  private readonly _grid = new CellMap<CrabBurrow>(CELL);
  readonly ghosts: GhostCrab[] = [];
  readonly hermits: HermitCrab[] = [];
  readonly nearBurrows: CrabBurrow[] = [];
  activity = 0.45;
  time = 0;
  /** Seconds to the next look round. */
  scan = 0;
  private readonly _record = createCritterRecord();

  constructor({ seed = 5, ...options }: CrabsOptions) {
    this.ground = new CrabGround(options);
    // One sequence serves the burrows, then the haunts, then the lives of the crabs; another order
    // or number of draws while placing would move the homes.
    this.rng = seededRandom(seed);
    this.burrows = placeBurrows(this.ground, this.rng);
    this.homes = placeHermitHomes(this.ground, this.rng);
    for (const burrow of this.burrows) {
      const { x, z } = burrow;
      // Filed under the whole square from which it can be near, so that asking at the camera's
      // place alone finds it. The square is wider than the circle, hence the check of distance in
      // `_gather`.
      this._grid.add(burrow, x - GHOST_BIRTH, z - GHOST_BIRTH, x + GHOST_BIRTH, z + GHOST_BIRTH);
    }
  }

  /** Once a frame, between the batch's `begin` and `commit`. */
  update(
    dt: number,
    viewer: WildlifeViewer | null,
    batch: CritterBatch,
    camera: Camera,
    shadows?: ContactShadows,
  ) {
    this.time += dt;
    const { night, sunDir } = sharedUniforms;
    // Rises from 0 to 1 as the sun sinks from 0.35 to 0.05. Halfway, at 0.2, it is 0.5, which by
    // day makes an activity of 0.45 + 0.5 * 0.5 = 0.7.
    const dusk = smoothstep(0.35, 0.05, sunDir.value.y);
    this.activity = clamp(0.45 + 0.5 * Math.max(night.value, dusk), 0, 0.95);
    // Starts at 0, so the first frame looks round at once and its newborn crabs already act in it.
    this.scan -= dt;
    if (this.scan <= 0) {
      this.scan = SCAN_PERIOD;
      this._assign(camera.position);
    }
    for (const crab of this.ghosts) crab.update(dt, viewer);
    for (const crab of this.hermits) crab.update(dt, viewer);
    this._draw(batch, camera.position, shadows);
  }

  private _assign(camera: Readonly<Vector3Like>) {
    const { nearBurrows, homes, ghosts, hermits } = this;
    // Must come before the births: a new ghost crab reads the distance of its burrow, and the
    // order, nearest first, decides who gets the last places.
    this._gather(camera);
    forget(ghosts, camera, GHOST_END);
    for (const burrow of nearBurrows) {
      if (ghosts.length >= MAX_GHOSTS) break;
      // A burrow whose crab has fled to another one is free again, and gets a new crab here.
      if (burrow.resident && !burrow.crab) ghosts.push(new GhostCrab(burrow, this));
    }
    forget(hermits, camera, HERMIT_END);
    for (const home of homes) {
      if (hermits.length >= MAX_HERMITS) break;
      if (!home.crab && distanceOf(home, camera) < HERMIT_BIRTH) hermits.push(new HermitCrab(home, this));
    }
  }

  private _gather(camera: Readonly<Vector3Like>) {
    const { nearBurrows } = this;
    // Emptied and refilled in place; between two looks the list and its distances stay as they
    // were.
    nearBurrows.length = 0;
    for (const burrow of this._grid.near(camera.x, camera.z)) {
      burrow.distance = distanceOf(burrow, camera);
      if (burrow.distance < GHOST_BIRTH) nearBurrows.push(burrow);
    }
    sortInPlace(nearBurrows, byDistance);
  }

  /** Burrows and ghost crabs come first, in case the batch is full. */
  private _draw(batch: CritterBatch, camera: Readonly<Vector3Like>, shadows: ContactShadows | undefined) {
    // One record serves them all, so each is written to the batch before the next fills it.
    const { _record: record, ground } = this;
    for (const burrow of this.nearBurrows) {
      if (writeBurrow(record, burrow, ground, camera)) batch.write(record);
    }
    for (const crab of this.ghosts) {
      if (!crab.visible || !writeCrab(record, crab, ground, camera)) continue;
      batch.write(record);
      const { x, y, z, slope } = crab;
      const { scale } = record;
      // None until the crab is a good third out of its hole, and full from 0.8 on; one that peeks,
      // at 0.45, hardly darkens the sand.
      const darkness = smoothstep(0.35, 0.8, crab.out);
      shadows?.add(x, y, z, 0.75 * scale, (crab.lift + 0.12) * scale, darkness, slope.x, slope.z);
    }
    for (const crab of this.hermits) {
      if (!writeCrab(record, crab, ground, camera)) continue;
      batch.write(record);
      const { x, y, z, slope } = crab;
      shadows?.add(x, y, z, 0.8 * record.scale, 0.45 * record.scale, 0.9, slope.x, slope.z);
    }
  }
}

const byDistance = (a: CrabBurrow, b: CrabBurrow) => compare(a.distance, b.distance);

interface Place {
  readonly x: number;
  readonly z: number;
}

function distanceOf({ x, z }: Place, camera: Readonly<Vector3Like>): number {
  return Math.hypot(x - camera.x, z - camera.z);
}

/** Lets go of those whose home is left behind. */
function forget(crabs: { home: Place & { crab: unknown } }[], camera: Readonly<Vector3Like>, end: number) {
  // Closes the gaps in place and keeps the order; `kept` never overtakes the loop, so no crab is
  // overwritten before its turn.
  let kept = 0;
  for (const crab of crabs) {
    // Measured from the home, not from the crab. Freeing the home lets another crab be born there
    // later.
    if (distanceOf(crab.home, camera) > end) crab.home.crab = undefined;
    else crabs[kept++] = crab;
  }
  crabs.length = kept;
}
