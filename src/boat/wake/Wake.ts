import { Vector3 } from 'three';
import { frameBlock, GRAVITY } from '../../gpu/frameBlock.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformHandle } from '../../gpu/UniformBlock.ts';
import { clamp, smoothstep } from '../../math/numbers.ts';
import type { Colliders } from '../../terrain/Colliders.ts';
import type { BoatController, FloatingModel } from '../BoatController.ts';
import type { HullLines } from '../HullLines.ts';
import { bakeHullMap } from './hullMap.ts';
import { bakePileMap } from './pileMap.ts';
import { WakeField } from './WakeField.ts';
import { wakeCommonModule, wakeGrid } from './wakeGrid.ts';
import { createWakeParams } from './wakeParams.ts';
import wakeReadersCode from './wakeReaders.wgsl?raw';

/** Seconds after which the water behind a boat at rest is left alone, and how long the wake takes to fade before. */
const SETTLE_TIME = 40;
const FADE_TIME = 4;
/** Nobody sees the wake of a boat that drifts farther away than this (m). */
const SIGHT = 600;
/** Cells that the boat may stray from the middle of the window. */
const LEEWAY = 170;
const SHORTEST_STEP = 1 / 240;
const LONGEST_STEP = 1 / 30;
/** Seconds over which the mean height beside the hull is taken. */
const NEAR_TIME = 0.25;

export interface WakeOptions {
  boat: BoatController<FloatingModel & { readonly lines: HullLines }>;
  /** The open sea has none. */
  terrainGPU?: { readonly module: ShaderModule };
  colliders?: Pick<Colliders, 'cylinders'>;
}

const forward = new Vector3();

/** The waves and the white water that the boat leaves behind, in a window of sea that goes with her. */
export class Wake {
  readonly field: WakeField;
  /** The WGSL module `wake`, through which the sea shows all this. */
  readonly module: ShaderModule;
  /** Gains of the waves and of the foam. */
  readonly amplitude: UniformHandle<number>;
  readonly foamGain: UniformHandle<number>;

  /** Share of the speed's pressure that the rising bottom feels. */
  dynamicPressure = 0.35;
  /** Share of the hull's weight that the water's surface shows. */
  sourceGain = 0.72;
  sleeping = true;
  /** Seconds since the boat last moved. */
  idleTime = Number.POSITIVE_INFINITY;

  private readonly _boat: WakeOptions['boat'];
  private readonly _params = createWakeParams();
  /** Middle of the window in cells. */
  private readonly _center = { x: 0, z: 0 };
  private _primed = false;

  constructor({ boat, terrainGPU, colliders }: WakeOptions) {
    const { lines } = boat.model;
    const { step: params, readers } = this._params;
    const piles = bakePileMap(colliders?.cylinders ?? []);
    params.fields.pileBox.value.set(...piles.box);
    this._boat = boat;
    this.amplitude = params.fields.amplitude;
    this.foamGain = params.fields.foamGain;
    this.field = new WakeField({
      params,
      hull: bakeHullMap(lines),
      zAft: lines.zAft,
      piles,
      terrain: terrainGPU?.module,
    });
    this.module = new ShaderModule({
      name: 'wake',
      deps: [wakeCommonModule],
      uniforms: readers,
      uniformName: 'wakeParams',
      bindings: {
        wakeDisplay: { texture: this.field.display },
        wakeNear: { texture: this.field.near },
        wakeAerTex: { texture: this.field.aeration },
      },
      code: wakeReadersCode,
    });
  }

  /** Once a frame, after the boat has moved. */
  update(dt: number) {
    const { fields } = this._params.step;
    const { x, z } = this._boat.velocity;
    const speed = Math.hypot(x, z);
    this.idleTime = this._isActive(speed) ? 0 : this.idleTime + dt;
    if (this.idleTime > SETTLE_TIME) {
      this.sleeping = true;
      fields.amount.value = 0;
      if (!this._primed) this._step();
      return;
    }
    // While time stands still, so does the water.
    if (!(dt > 0)) return;

    const wakesUp = this.sleeping;
    this.sleeping = false;
    fields.amount.value = Math.min(1, (SETTLE_TIME - this.idleTime) / FADE_TIME);
    fields.dt.value = clamp(dt, SHORTEST_STEP, LONGEST_STEP);
    const starts = this._moveWindow(wakesUp);
    fields.reset.value = starts ? 1 : 0;
    fields.nearRate.value = starts ? 1 : 1 - Math.exp(-fields.dt.value / NEAR_TIME);
    this._placeBoat();
    this._pressWater(speed);
    this._churnWater(speed);
    this._step();
  }

  private _isActive(speed: number): boolean {
    const { driven, throttle, position } = this._boat;
    if (position.distanceTo(frameBlock.fields.cameraPos.value) > SIGHT) return false;
    return speed > 0.5 || (driven && Math.abs(throttle) > 0.04);
  }

  private _step() {
    this._primed = true;
    this.field.step();
  }

  /** Keeps the boat inside the window; true when the water there starts from rest. */
  private _moveWindow(wakesUp: boolean): boolean {
    const { origin, prev, center } = this._params.step.fields;
    const { cell, n } = wakeGrid;
    const middle = this._center;
    const x = this._boat.position.x / cell;
    const z = this._boat.position.z / cell;
    const starts = wakesUp || Math.abs(x - middle.x) > n || Math.abs(z - middle.z) > n;
    if (starts) {
      middle.x = Math.round(x);
      middle.z = Math.round(z);
    } else {
      middle.x = clamp(middle.x, Math.ceil(x - LEEWAY), Math.floor(x + LEEWAY));
      middle.z = clamp(middle.z, Math.ceil(z - LEEWAY), Math.floor(z + LEEWAY));
    }
    prev.value.copy(origin.value);
    origin.value.set(middle.x - n / 2, middle.z - n / 2);
    if (starts) prev.value.copy(origin.value);
    center.value.set(middle.x * cell, middle.z * cell);
    return starts;
  }

  private _placeBoat() {
    const { boatPos, boatRot } = this._params.step.fields;
    const { x, z } = this._boat.position;
    this._boat.forward(forward);
    const yaw = Math.atan2(forward.x, forward.z);
    boatPos.value.set(x, z);
    boatRot.value.set(Math.cos(yaw), Math.sin(yaw));
  }

  /** How the hull presses on the water: at speed she rises, and lifts her bow. */
  private _pressWater(speed: number) {
    const { trim, dyn, hollow, hollowK, source } = this._params.step.fields;
    const planing = smoothstep(3, 10, speed);
    const pushing = smoothstep(2, 9, speed);
    trim.value.set(-0.08 * planing, 0, -0.035 * planing);
    dyn.value = (this.dynamicPressure * speed * speed) / (2 * GRAVITY);
    hollow.value = 0.35 + 0.015 * speed * speed;
    hollowK.value = 0.3 * pushing;
    source.value = this.sourceGain * (1 + 0.2 * pushing);
  }

  private _churnWater(speed: number) {
    const { wash, washW, bow, speed: shaderSpeed } = this._params.step.fields;
    const { driven, throttle, rpm } = this._boat;
    shaderSpeed.value = speed;
    wash.value = (driven ? Math.abs(throttle) * rpm : 0) + 0.5 * smoothstep(1.5, 7, speed);
    washW.value = 0.7 + 0.6 * smoothstep(2, 9, speed);
    bow.value = smoothstep(3.5, 9, speed);
  }
}
