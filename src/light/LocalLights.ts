import { type Camera, Color, MathUtils, Vector3 } from 'three';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { smoothstep } from '../math/numbers.ts';
import { sortInPlace } from '../render/drawing/sortInPlace.ts';
import { lightingHooks } from '../render/lighting/lightingHooks.ts';
import { type LampShelter, writeShelter } from './LampShelter.ts';
import { FLASH, localLightParams, MAX_LOCAL_LIGHTS } from './localLightParams.ts';
import { localLightsModule } from './localLightsModule.ts';

/** Seconds by which the flashlight's beam lags behind the eyes. */
const FLASH_LAG = 0.06;
/** Weaker lamps take no slot. */
const FAINTEST = 1e-4;
/** A lamp without a cone shines everywhere. */
const NO_INNER_CONE = -1.5;
const NO_OUTER_CONE = -2;

/** A small light of the world. Its owner may change it at any time, and moves it by its own `position`. */
export interface LocalLightSource {
  position: Vector3;
  /** Linear. */
  color: { readonly r: number; readonly g: number; readonly b: number };
  intensity: number;
  /** Metres at which the light ends. */
  range: number;
  kind?: string;
  /** How strongly the flame wavers. */
  flicker?: number;
  /** Where in its wavering the flame starts; random unless given. */
  phase?: number;
  enabled?: boolean;
  /** Called before the lamp is measured in a frame. */
  update?: () => void;
  /** The axis of a spot, in the world. */
  dir?: Vector3;
  cosInner?: number;
  cosOuter?: number;
  /** What stands around the lamp. */
  shelter?: LampShelter;
  /** 0 darkens the lamp, which keeps its place among the others. */
  scale?: number;
  /** Squared distance to the camera, as measured last. */
  d2?: number;
}

/** How brightly the lamps of the world burn at this hour. */
function lampStrength(): number {
  return smoothstep(0, 0.3, sharedUniforms.night.value);
}

const right = new Vector3();
const up = new Vector3();
const forward = new Vector3();
const eye = new Vector3();

const nearestFirst = (a: LocalLightSource, b: LocalLightSource) => (a.d2 ?? 0) - (b.d2 ?? 0);

/** The lamps of the world, of which the nearest light each frame, and the player's flashlight. */
export class LocalLights {
  readonly sources: LocalLightSource[] = [];
  enabled = true;
  /** Of all lamps but the flashlight. */
  strength = 1;
  readonly flashlight = {
    on: false,
    intensity: 55,
    range: 30,
    color: new Color(1, 0.71, 0.49),
    cosInner: Math.cos(MathUtils.degToRad(9)),
    cosOuter: Math.cos(MathUtils.degToRad(35)),
    position: new Vector3(),
    dir: new Vector3(0, 0, -1),
    /** False: the beam leaps to where the eyes look. */
    primed: false,
  };
  /** Seconds, by which flames waver. */
  time = 0;
  private readonly _candidates: LocalLightSource[] = [];

  constructor() {
    lightingHooks.set('localLights', localLightsModule);
  }

  add<Source extends LocalLightSource>(source: Source): Source {
    source.phase ??= Math.random() * 100;
    this.sources.push(source);
    return source;
  }

  /** Returns the new state. */
  toggleFlashlight(on = !this.flashlight.on): boolean {
    this.flashlight.on = on;
    this.flashlight.primed = false;
    return on;
  }

  /** Comes after all that carries lamps has moved. */
  update(camera: Camera, dt: number) {
    this.time += dt;
    camera.updateMatrixWorld();
    eye.setFromMatrixPosition(camera.matrixWorld);
    const hasFlash = this.flashlight.on && this.enabled;
    FLASH.on.value = Number(hasFlash);
    if (hasFlash) this._aimFlashlight(camera, dt);
    const first = Number(hasFlash);
    const night = lampStrength() * this.strength;
    localLightParams.fields.count.value =
      night > 0.002 && this.enabled ? this._packLamps(first, night) : first;
  }

  /** The torch is held low and to the right. */
  private _aimFlashlight(camera: Camera, dt: number) {
    const { flashlight } = this;
    const { position, dir, color, range, cosInner, cosOuter } = flashlight;
    camera.matrixWorld.extractBasis(right, up, forward);
    right.normalize();
    up.normalize();
    forward.normalize().negate();
    if (!flashlight.primed) dir.copy(forward);
    flashlight.primed = true;
    dir.lerp(forward, 1 - Math.exp(-dt / FLASH_LAG)).normalize();
    position.copy(eye).addScaledVector(right, 0.2).addScaledVector(up, -0.22).addScaledVector(forward, 0.15);

    const strength = flashlight.intensity * (0.08 + 0.92 * smoothstep(0, 0.6, sharedUniforms.night.value));
    writeShelter(0, undefined);
    this._fillSlot(0, position, range, color, strength, dir, cosInner, cosOuter);
    FLASH.pos.value.copy(position);
    FLASH.dir.value.copy(dir);
    FLASH.col.value.copy(color).multiplyScalar(strength);
    FLASH.cone.value.set(cosInner, cosOuter);
  }

  /** Fills the slots from `first` on with the nearest lamps; returns how many are in use. */
  private _packLamps(first: number, night: number): number {
    const { _candidates: candidates, sources } = this;
    let count = 0;
    for (const source of sources) {
      if (source.enabled === false) continue;
      source.update?.();
      source.d2 = source.position.distanceToSquared(eye);
      candidates[count++] = source;
    }
    candidates.length = count;
    sortInPlace(candidates, nearestFirst);

    const free = MAX_LOCAL_LIGHTS - first;
    // The nearest lamp that finds no slot: those before it fade toward its distance, or they would pop.
    const cutoff = count > free ? Math.sqrt(candidates[free].d2 ?? 0) : 0;
    let slot = first;
    for (let i = 0; i < Math.min(free, count); i++) {
      const lamp = candidates[i];
      const fade = cutoff ? smoothstep(cutoff, 0.8 * cutoff, Math.sqrt(lamp.d2 ?? 0)) : 1;
      const strength = lamp.intensity * night * fade * this._flicker(lamp) * (lamp.scale ?? 1);
      if (strength <= FAINTEST) continue;
      const { position, range, color, dir, cosInner = NO_INNER_CONE, cosOuter = NO_OUTER_CONE } = lamp;
      writeShelter(slot, lamp.shelter);
      this._fillSlot(slot++, position, range, color, strength, dir, cosInner, dir ? cosOuter : NO_OUTER_CONE);
    }
    return slot;
  }

  private _flicker({ flicker = 0, phase = 0 }: LocalLightSource): number {
    return 1 + flicker * Math.sin(9 * this.time + phase) * Math.sin(5.3 * this.time + 0.37 * phase);
  }

  private _fillSlot(
    slot: number,
    position: Vector3,
    range: number,
    { r, g, b }: LocalLightSource['color'],
    strength: number,
    dir: Vector3 | undefined,
    cosInner: number,
    cosOuter: number,
  ) {
    const { pos, col, dir: axis } = localLightParams.fields;
    pos.value[slot].set(position.x, position.y, position.z, range * range);
    col.value[slot].set(r * strength, g * strength, b * strength, cosInner);
    axis.value[slot].set(dir?.x ?? 0, dir?.y ?? -1, dir?.z ?? 0, cosOuter);
  }
}
