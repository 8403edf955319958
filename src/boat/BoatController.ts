import { type Object3D, type Quaternion, Vector3 } from 'three';
import { GRAVITY } from '../gpu/frameBlock.ts';
import { approach } from '../math/numbers.ts';
import { subSteps } from '../math/subSteps.ts';
import type { Colliders } from '../terrain/Colliders.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { drive, float, moor, resist, touchShapes, trim } from './boatForces.ts';
import { type BoatHydro, SEAWATER_DENSITY } from './boatHydro.ts';
import { FloatingBody } from './FloatingBody.ts';
import { Grounding } from './Grounding.ts';
import type { HullSample } from './HullLines.ts';
import { type HullQuery, HullWater } from './HullWater.ts';

const IDLE_RPM = 0.15;
/** Seconds in which the engine takes up speed, and loses it. */
const SPOOL_UP = 0.9;
const SPOOL_DOWN = 1.3;
/** Turns a minute of the propeller at full speed. */
const PROPELLER_RPM = 2400;
/** What moves along with her of the water, as shares of her mass and inertia by axis. */
const ADDED_MASS = new Vector3(0.6, 0.7, 0.05);
const ADDED_INERTIA = new Vector3(1, 0.4, 0.2);

/** What the physics needs of the boat that one sees. */
export interface FloatingModel {
  readonly group: Object3D;
  readonly hydro: BoatHydro;
  readonly hullSamples: readonly HullSample[];
  readonly propeller: Vector3;
  readonly rudder: Vector3;
  setThrottle(throttle: number): void;
  setSteering(steer: number): void;
  setPropellerRPM(rpm: number): void;
}

export interface BoatControllerOptions<Model extends FloatingModel> {
  model: Model;
  query: HullQuery;
  terrain: Pick<TerrainData, 'heightAt'>;
  colliders?: Pick<Colliders, 'resolveCapsule'>;
}

const addedMass = new Vector3();
const addedInertia = new Vector3();
const ahead = new Vector3();
const immersion = { wetness: 0, ratio: 0 };

/** Floats and drives the boat: a rigid body on the simulated sea. Forces are newtons, masses kilograms. */
export class BoatController<Model extends FloatingModel = FloatingModel> {
  readonly model: Model;
  readonly body: FloatingBody;
  readonly water: HullWater;
  /** The patches of hull that carry her, in her frame. */
  readonly samples: readonly { p: Vector3; area: number }[];
  readonly pitchStiffness: number;

  /** Thrust at full throttle, standing still; an engine upgrade raises it. */
  maxThrust = 26_000;
  /** Speed at which the propeller at full turns no longer pushes (m/s). */
  pitchSpeed = 16;

  /** From −1 astern to 1 ahead. */
  throttle = 0;
  /** From −1 to 1; positive turns the bow to port. */
  steer = 0;
  /** Engine speed from 0 to 1. */
  rpm = 0;
  thrust = 0;
  speed = 0;
  /** Somebody holds the helm. */
  driven = false;
  /** With a dry tank the engine stands still. */
  hasFuel = true;
  moored = true;
  readonly mooring = { anchor: new Vector3(), heading: 0 };
  /** Hears the hull slam into a wave, with a strength up to 1. */
  onSlam: ((strength: number) => void) | null = null;

  private readonly _ground: Grounding;
  private readonly _colliders: Pick<Colliders, 'resolveCapsule'> | undefined;

  constructor({ model, query, terrain, colliders }: BoatControllerOptions<Model>) {
    const { suggestedMass, centerOfMass, centerOfBuoyancy, inertia } = model.hydro;
    this.model = model;
    this._ground = new Grounding(terrain);
    this._colliders = colliders;
    // Her gear stands far out and high up, which makes her roll slower than the hull alone.
    const turning = new Vector3(inertia.x, inertia.y, inertia.z * 1.24);
    this.body = new FloatingBody(suggestedMass, centerOfMass.clone(), turning);
    // The patches work as if they lay a little further in: their outer parts lift out of the water first.
    const middle = centerOfBuoyancy.z;
    this.samples = model.hullSamples.map(({ position: { x, y, z }, area }) => ({
      p: new Vector3(0.79 * x, y, middle + 0.9 * (z - middle)),
      area,
    }));
    const leverage = this.samples.reduce((sum, { p, area }) => sum + area * (p.z - middle) ** 2, 0);
    this.pitchStiffness = SEAWATER_DENSITY * GRAVITY * leverage;
    this.water = new HullWater(
      query,
      this.samples.map(({ p }) => p),
    );
    this.reset();
    this.apply();
  }

  get position(): Vector3 {
    return this.body.position;
  }

  get quaternion(): Quaternion {
    return this.body.quaternion;
  }

  get velocity(): Vector3 {
    return this.body.velocity;
  }

  get angular(): Vector3 {
    return this.body.angular;
  }

  get com(): Vector3 {
    return this.body.com;
  }

  /** Moves throttle and helm toward where the hands want them. */
  setInput(throttle: number, steer: number, dt: number) {
    this.throttle += (throttle - this.throttle) * approach(2.2, dt);
    this.steer += (steer - this.steer) * approach(1.2, dt);
  }

  update(dt: number) {
    this.water.read();
    // Until the sea is known she stays where she was put.
    if (this.water.known) {
      // Time left over for the next frame would make her, and the view from her, tremble.
      const { count, h } = subSteps(dt);
      this._spoolEngine(count * h);
      for (let step = 0; step < count; step++) this._step(h);
      if (!this.isFinite()) this.reset();
      this.model.setThrottle(this.throttle);
      this.model.setSteering(this.steer);
      this.model.setPropellerRPM(this.rpm * PROPELLER_RPM * (this.throttle < 0 ? -1 : 1));
    }
    this.apply();
  }

  /** Asks the sea for its height under the hull; the query's own update sends it off. */
  queueQueries() {
    this.water.ask(this.toWorld, this.velocity);
  }

  /** Height of the water around a point near the hull; 0 before the first answer. */
  sampleWaterAt(point: Vector3): number {
    return this.water.heightNear(point, this.toWorld);
  }

  /** Turns a point of the boat's frame into one of the world. */
  readonly toWorld = (local: Vector3, out: Vector3): Vector3 => this.body.toWorld(local, out);

  forward(out: Vector3): Vector3 {
    return out.set(0, 0, 1).applyQuaternion(this.quaternion);
  }

  /** The heading: 0 when the bow looks along +z. */
  readonly getYaw = (): number => {
    const { x, z } = this.forward(ahead);
    return Math.atan2(x, z);
  };

  isFinite(): boolean {
    const { position, velocity, angular, quaternion } = this.body;
    const sum = position.x + position.y + position.z + velocity.x + velocity.y + velocity.z + quaternion.w;
    return Number.isFinite(sum + angular.x + angular.y + angular.z);
  }

  /** Puts her back to her place at the pier. */
  reset() {
    const { position, heading } = WorldLayout.boatDock;
    this.position.copy(position);
    this.quaternion.setFromAxisAngle(ahead.set(0, 1, 0), heading);
    this.velocity.set(0, 0, 0);
    this.angular.set(0, 0, 0);
    this.throttle = 0;
    this.steer = 0;
    this.rpm = 0;
    this.speed = 0;
    this._ground.reset();
    this.moored = true;
    this.mooring.anchor.copy(position);
    this.mooring.heading = heading;
  }

  /** Moves the boat that one sees. */
  apply() {
    const { group } = this.model;
    group.position.copy(this.position);
    group.quaternion.copy(this.quaternion);
    group.updateMatrixWorld();
  }

  private _spoolEngine(dt: number) {
    const wanted = this.driven && this.hasFuel ? Math.max(Math.abs(this.throttle), IDLE_RPM) : 0;
    const time = wanted > this.rpm ? SPOOL_UP : SPOOL_DOWN;
    this.rpm += (wanted - this.rpm) * (1 - Math.exp(-dt / time));
  }

  private _step(dt: number) {
    const { body } = this;
    this.water.advance(dt);
    body.beginStep();
    body.force.y -= body.mass * GRAVITY;
    float(this, immersion);
    this.speed = body.velocity.length();
    resist(this, immersion.wetness);
    this.thrust = drive(this);
    trim(this, immersion);
    if (this.moored && !this.driven) moor(this);
    this._ground.touch(this, dt);
    if (this._colliders) touchShapes(this, this._colliders, this._ground, dt);
    addedMass.copy(ADDED_MASS).multiplyScalar(immersion.wetness);
    addedInertia.copy(ADDED_INERTIA).multiplyScalar(immersion.wetness);
    body.integrate(dt, addedMass, addedInertia);
  }
}
