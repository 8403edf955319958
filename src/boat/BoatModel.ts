import { type BufferGeometry, Group, Object3D, Vector3 } from 'three';
import { clamp } from '../math/numbers.ts';
import { RenderLayer } from '../render/drawing/renderLayers.ts';
import { BoatPartBuckets } from '../render/parts/partKit.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import { ApparentWind } from './ApparentWind.ts';
import type { FloatingModel } from './BoatController.ts';
import { boatColliders } from './boatColliders.ts';
import { measureHydro } from './boatHydro.ts';
import { BOAT_BUCKETS, type BoatBucket, type BoatRig } from './boatParts.ts';
import { buildDeckGear } from './gear/buildDeckGear.ts';
import { HullLines } from './HullLines.ts';
import { buildWheelhouse } from './house/buildWheelhouse.ts';
import { buildHullParts } from './hull/buildHullParts.ts';
import { createHullVolume } from './hullVolume.ts';
import { BoatMaterials } from './materials/BoatMaterials.ts';
import { buildThrottle, buildWheel } from './moving/helm.ts';
import { buildPropeller, propellerSpec } from './moving/propeller.ts';
import { buildRadar } from './moving/radar.ts';
import { buildRudder, rudderSpec } from './moving/rudder.ts';
import { roofTopY } from './wheelhouse.ts';

const TURN = 2 * Math.PI;
/** Turns of the wheel from amidships to hard over. */
const WHEEL_TURNS = 0.75;
const THROTTLE_TILT = 0.6;
/** Turns a second. */
const RADAR_SPEED = 24 / 60;
/** Faster than this the eye sees the propeller turn any way it likes. */
const VISIBLE_SPIN = 5;

/** The player's lobster boat as one sees her, and what others need to know of her, all in her own frame. */
export class BoatModel implements FloatingModel {
  readonly lines = new HullLines();
  readonly materials = new BoatMaterials(this.lines);
  /** Her place in the world is this group's. */
  readonly group = new Group();
  readonly meshes = new Map<string, SceneMesh>();
  readonly wheelPivot = new Object3D();
  readonly wheelMesh: SceneMesh;
  readonly throttleMesh: SceneMesh;
  readonly radarMesh: SceneMesh;
  readonly propMesh: SceneMesh;
  readonly rudderMesh: SceneMesh;

  readonly dimensions = { houseRoofHeight: roofTopY(0) } as const;
  readonly hydro = measureHydro(this.lines);
  readonly hullSamples = this.lines.buildHullSamples(8);
  readonly colliders = boatColliders(this.lines);
  readonly helmEye = new Vector3(-0.55, 1.85, 0.3);
  /** Where one stands after stepping aboard. */
  readonly boardPoint = new Vector3(0, this.lines.deckY, -1.75);
  /** On the rail, where one leaves her. */
  readonly exitPoints = exitPoints(this.lines);
  readonly propeller = new Vector3(...propellerSpec.position);
  readonly rudder = new Vector3(...rudderSpec.pivot);

  private readonly _wind = new ApparentWind();
  /** Turns a minute, negative astern. */
  private _rpm = 0;

  constructor() {
    this.group.name = 'LobsterBoat';
    const rig = this._buildHull();
    this.wheelPivot.name = 'boat-wheel-pivot';
    this.wheelPivot.position.copy(rig.wheelCenter);
    this.wheelPivot.quaternion.setFromUnitVectors(new Vector3(0, 0, 1), rig.wheelAxis);
    this.group.add(this.wheelPivot);
    this.wheelMesh = this._hang('wheel', buildWheel(), 'wood', new Vector3(), this.wheelPivot);
    this.throttleMesh = this._hang('throttle', buildThrottle(), 'fittings', rig.throttlePivot);
    this.radarMesh = this._hang('radar', buildRadar(), 'fittings', rig.radarPivot);
    this.propMesh = this._hang('propeller', buildPropeller(), 'fittings', this.propeller);
    this.rudderMesh = this._hang('rudder', buildRudder(), 'fittings', this.rudder);
    this.materials.flagPivot.value.copy(rig.flagPivot);
  }

  /** Turns wheel and rudder, from −1 to 1. */
  setSteering(steer: number) {
    const turned = clamp(steer, -1, 1);
    this.wheelMesh.rotation.z = -turned * WHEEL_TURNS * TURN;
    this.rudderMesh.rotation.y = -turned * rudderSpec.maxAngle;
  }

  /** Moves the lever, from −1 astern to 1 ahead. */
  setThrottle(throttle: number) {
    this.throttleMesh.rotation.x = clamp(throttle, -1, 1) * THROTTLE_TILT;
  }

  setPropellerRPM(rpm: number) {
    this._rpm = rpm;
  }

  /** Turns what turns and lets the ensign fly, after the physics has moved her. */
  update(dt: number) {
    if (!(dt > 0)) return;
    const spin = VISIBLE_SPIN * Math.tanh(this._rpm / 60 / VISIBLE_SPIN);
    this.propMesh.rotation.z = wrapTurn(this.propMesh.rotation.z + spin * TURN * dt);
    this.radarMesh.rotation.y = wrapTurn(this.radarMesh.rotation.y + RADAR_SPEED * TURN * dt);
    this.group.updateWorldMatrix(true, false);
    this._wind.update(this.group, dt);
    this.materials.flagDir.value.copy(this._wind.direction);
    this.materials.flagWind.value = this._wind.strength;
  }

  /** The closed body from which the sea is kept out. */
  createHullVolumeGeometry(): BufferGeometry {
    return createHullVolume(this.lines);
  }

  /** Adds one mesh for each material. */
  private _buildHull(): BoatRig {
    const parts = new BoatPartBuckets<BoatBucket>();
    const rig: Partial<BoatRig> = {};
    buildHullParts(parts, this.lines);
    buildWheelhouse(parts, this.lines, rig);
    buildDeckGear(parts, this.lines, rig);
    for (const bucket of BOAT_BUCKETS) {
      const geometry = parts.merged(bucket);
      if (geometry) this._hang(bucket, geometry, bucket, new Vector3());
    }
    return completeRig(rig);
  }

  private _hang(
    name: string,
    geometry: BufferGeometry,
    bucket: BoatBucket,
    position: Vector3,
    parent: Object3D = this.group,
  ): SceneMesh {
    const mesh = new SceneMesh(geometry, this.materials[bucket]);
    mesh.name = `boat-${name}`;
    mesh.position.copy(position);
    mesh.castShadow = bucket !== 'glass';
    if (bucket === 'glass') mesh.renderOrder = 1;
    // What one looks through comes after the water.
    if (bucket === 'glass' || bucket === 'trap') mesh.layers.set(RenderLayer.TRANSPARENT);
    parent.add(mesh);
    this.meshes.set(name, mesh);
    return mesh;
  }
}

function completeRig(rig: Partial<BoatRig>): BoatRig {
  const { wheelCenter, wheelAxis, throttlePivot, radarPivot, flagPivot } = rig;
  if (!wheelCenter || !wheelAxis || !throttlePivot || !radarPivot || !flagPivot) {
    throw new Error('BoatModel: a builder left out a pivot of the rig');
  }
  return { wheelCenter, wheelAxis, throttlePivot, radarPivot, flagPivot };
}

function exitPoints(lines: HullLines): Vector3[] {
  return [-3, -2, -1.2].flatMap(z => {
    const t = lines.tAtSheerZ(z);
    return [1, -1].map(side => new Vector3(side * (lines.sheerX(t) - 0.035), lines.sheerY(t) + 0.05, z));
  });
}

function wrapTurn(angle: number): number {
  return ((angle % TURN) + TURN) % TURN;
}
