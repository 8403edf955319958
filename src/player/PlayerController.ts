import { type PerspectiveCamera, Vector3 } from 'three';
import type { Input } from '../input/Input.ts';
import { approach, clamp, lerp } from '../math/numbers.ts';
import type { WaterQuery } from '../ocean/query/WaterQuery.ts';
import { Colliders } from '../terrain/Colliders.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { LOOK_RATE, MAX_PITCH, PLAYER_EYE_HEIGHT, SWIM_EYE_HEIGHT } from './playerBody.ts';
import { stepSwim } from './stepSwim.ts';
import { stepWalk } from './stepWalk.ts';

/** Seconds over which the waves level out to the water that one wades or swims in. */
const MEAN_WATER_TIME = 4;
const HEAD_BOB = 0.035;
/** Per second: how fast the view settles after a change between walking and swimming. */
const SETTLE_RATE = 6;
/** The eyes come up from no lower above the feet, or they would look through the floor that these stand on. */
const LOWEST_EYES = 0.3;
/** Per second: how fast the eyes follow the feet over a step. */
const STEP_RATE = 12;
const BOARDING_REACH = 4.2;
const BOARDING_RISE = 3.2;

export type PlayerMode = 'walk' | 'swim' | 'deck' | 'boat';
export type FootstepSurface = 'sand' | 'wetsand' | 'grass' | 'wood' | 'water';

/** A key, and in English what it does now. */
export interface InteractionPrompt {
  readonly key: string;
  readonly text: string;
}

export interface PlayerSounds {
  footstep(surface: FootstepSurface): void;
  swimStroke(): void;
  /** Strength from 0 to 1. */
  splash(strength: number): void;
  engineStart(): void;
  engineStop(): void;
  submerge(): void;
  emerge(): void;
}

/** The player's life on the boat, which takes over in the modes "deck" and "boat". */
export interface Aboard {
  /** Look yaw on deck relative to the bow. */
  deckYaw: number;
  /** Writes the world point where one comes on board. */
  boardPoint(out: Vector3): Vector3;
  boardBoat(): void;
  enterBoat(): void;
  leaveHelm(): void;
  keepOffHull(player: PlayerController, dt: number): void;
  update(dt: number): void;
}

export interface PlayerControllerOptions {
  camera: PerspectiveCamera;
  input: Pick<Input, 'down' | 'hit' | 'take' | 'consumeLook' | 'consumeWheel'>;
  terrain: Pick<TerrainData, 'heightAt'>;
  colliders?: Colliders;
  query: Pick<WaterQuery, 'allocate' | 'setPoint' | 'cpu' | 'cpuValid'>;
  reef?: { floorHeightAt(x: number, z: number): number };
  audio?: PlayerSounds | null;
}

const boardPoint = new Vector3();
const BOARD_PROMPT: InteractionPrompt = { key: 'E', text: 'Board boat' };

/** The player's body on land and in the sea, and the camera that looks out of its eyes. */
export class PlayerController {
  readonly camera: PerspectiveCamera;
  readonly input: PlayerControllerOptions['input'];
  readonly terrain: PlayerControllerOptions['terrain'];
  readonly colliders: Colliders;
  readonly query: PlayerControllerOptions['query'];
  readonly reef: PlayerControllerOptions['reef'];
  audio: PlayerSounds | null | undefined;
  /** Absent as long as there is no boat. */
  aboard: Aboard | undefined;

  mode: PlayerMode = 'walk';
  /** What the player sees at the helm: the view of the helmsman, or the boat from outside. */
  camMode: 'first' | 'third' = 'third';
  /** The feet; of a swimmer a point just below the eyes. */
  readonly position = new Vector3();
  readonly velocity = new Vector3();
  /** Look direction; a yaw of 0 looks along −z. */
  yaw: number = WorldLayout.start.yaw;
  pitch = -0.05;

  grounded = false;
  /** Whether the game leaves the player strength to sprint. */
  canSprint = true;
  sprinting = false;
  /** Phase of the head's bobbing. */
  bob = 0;
  /** Metres since the last footstep or stroke. */
  stepDist = 0;
  /** What the last footstep trod on. */
  surface: FootstepSurface = 'sand';

  /** Slot of the water query, and the newest height of the water there. */
  readonly slot: number;
  waterH = 0;
  /** Height of the water without its waves; unset before the first frame. */
  waterMean: number | null = null;
  /** How deep the player wades, 1 at the hips. */
  wade = 0;
  /** A swimmer is held at the surface. */
  floating = true;
  /** A swimmer is on the way up a ladder. */
  climbing = false;
  /** The eyes were under water at the last stroke. */
  wasUnder = false;

  /** The fishing line keeps the player from boarding. */
  busy = false;
  /** On deck one who fishes is offered no leap into the sea. */
  holdsRod = false;
  prompt: InteractionPrompt | null = null;

  /** Height of the view above the eyes after a change between walking and swimming, and its rate. */
  camOff = 0;
  camOffV = 0;
  /** What is left of a step that the feet took at once and the eyes take smoothly. */
  stepOff = 0;
  /** Where the camera was put last: when it is elsewhere, somebody else has moved it. */
  _camY: number | null = null;

  constructor({
    camera,
    input,
    terrain,
    colliders = new Colliders(),
    query,
    reef,
    audio,
  }: PlayerControllerOptions) {
    this.camera = camera;
    this.input = input;
    this.terrain = terrain;
    this.colliders = colliders;
    this.query = query;
    this.reef = reef;
    this.audio = audio;
    this.slot = query.allocate('player', 1);
    const { x, z } = WorldLayout.start.position;
    this.position.set(x, Math.max(terrain.heightAt(x, z), colliders.groundHeightAt(x, z, 50)), z);
  }

  update(dt: number) {
    const { position, input } = this;
    this.query.setPoint(this.slot, position.x, position.z);
    this.waterH = this.waterHeight();
    this.waterMean = lerp(this.waterMean ?? this.waterH, this.waterH, approach(1 / MEAN_WATER_TIME, dt));
    this.prompt = null;
    if (this.mode === 'deck' || this.mode === 'boat') {
      this.aboard?.update(dt);
      return;
    }

    const look = input.consumeLook();
    this.yaw -= look.x * LOOK_RATE;
    this.pitch = clamp(this.pitch - look.y * LOOK_RATE, -MAX_PITCH, MAX_PITCH);

    if (this.nearBoat() && !this.busy) {
      this.prompt = BOARD_PROMPT;
      if (input.take('KeyE')) {
        this.aboard?.boardBoat();
        return;
      }
    }

    const { mode } = this;
    if (mode === 'walk') this.updateWalk(dt);
    else this.updateSwim(dt);
    this._placeCamera(dt, this.mode !== mode);
  }

  updateWalk(dt: number) {
    stepWalk(this, dt);
  }

  updateSwim(dt: number) {
    stepSwim(this, dt);
  }

  waterHeight(): number {
    const { query, slot } = this;
    return query.cpuValid ? query.cpu[slot * 4] : 0;
  }

  /** Height of what one stands on at a point: the ground, the reef, or a floor no higher than `maxY`. */
  groundAt(x: number, z: number, maxY: number): number {
    return Math.max(
      this.terrain.heightAt(x, z),
      this.colliders.groundHeightAt(x, z, maxY),
      this.reef?.floorHeightAt(x, z) ?? Number.NEGATIVE_INFINITY,
    );
  }

  nearBoat(): boolean {
    if (!this.aboard) return false;
    const { x, y, z } = this.aboard.boardPoint(boardPoint).sub(this.position);
    return Math.hypot(x, z) < BOARDING_REACH && Math.abs(y) < BOARDING_RISE;
  }

  /** What a foot treads on that stands `depth` metres under water. */
  surfaceType(depth: number): FootstepSurface {
    if (depth > 0.12) return 'water';
    const { x, y, z } = this.position;
    const ground = this.terrain.heightAt(x, z);
    if (this.colliders.groundHeightAt(x, z, y + 0.1) > ground + 0.05) return 'wood';
    if (ground < 0.6) return 'wetsand';
    return ground > 3.6 ? 'grass' : 'sand';
  }

  /** Puts the camera where the eyes are. `settle`: from where it was, as the body has changed its posture. */
  private _placeCamera(dt: number, settle: boolean) {
    const { camera, position } = this;
    const bob = Math.sin(this.bob) * HEAD_BOB * (1 - 0.6 * this.wade);
    const eyes = position.y + (this.mode === 'swim' ? SWIM_EYE_HEIGHT : PLAYER_EYE_HEIGHT + bob);
    if (this._camY === null || camera.position.y !== this._camY) {
      this.camOff = 0;
      this.camOffV = 0;
      this.stepOff = 0;
    } else if (settle) {
      this.camOff = Math.max(this._camY - eyes, LOWEST_EYES - PLAYER_EYE_HEIGHT);
      this.stepOff = 0;
    }

    // A critically damped spring, solved exactly.
    const decay = Math.exp(-SETTLE_RATE * dt);
    const swing = (this.camOffV + SETTLE_RATE * this.camOff) * dt;
    this.camOff = (this.camOff + swing) * decay;
    this.camOffV = (this.camOffV - SETTLE_RATE * swing) * decay;
    this.stepOff *= Math.exp(-STEP_RATE * dt);

    this._camY = eyes + this.camOff + this.stepOff;
    camera.position.set(position.x, this._camY, position.z);
    camera.rotation.set(this.pitch, this.yaw, 0, 'YXZ');
  }
}
