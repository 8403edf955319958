/*
 * Runs the rod as a small state machine and draws it with its line and bobber. Callers start the
 * windup, the release, the hooking and the landing; the update itself moves on from flick to
 * flying, from flying to floating or retrieving, and from retrieving to idle. Each frame goes from
 * the hands outward: the pose gives the rod's matrix, the bend gives the tip, and the tip is where
 * the bobber's flight, its way home and the line begin. The bend and the reel therefore work with
 * the bobber's place and the line's length from the frame before.
 */
import { type Camera, Matrix4, type Scene, Vector2, Vector3, Vector4 } from 'three';
import { approach, lerp } from '../../math/numbers.ts';
import type { WaterQuery } from '../../ocean/query/WaterQuery.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { FishFight } from '../FishFight.ts';
import type { Rod, RodState } from '../GameWorld.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { Blank } from './Blank.ts';
import { Bobber } from './Bobber.ts';
import { buildBobberGeometry } from './buildBobberGeometry.ts';
import { buildRodGeometry } from './buildRodGeometry.ts';
import { createLineMesh, FishingLine } from './FishingLine.ts';
import { Reel } from './Reel.ts';
import { type RodPose, rodPoses, wantedPose } from './rodPoses.ts';
import { HAND_HEIGHT } from './rodShape.ts';
import { rodVertex } from './rodVertex.ts';

/** Seconds until a cast has its full power. */
const WINDUP_TIME = 1.1;
/** Seconds from letting go to the bobber's flight. */
const LAUNCH_TIME = 0.09;
/** The bobber looks no smaller than at this distance (m). */
const BOBBER_VIEW = 7;

/**
 * States with a line between tip and bobber, even when the bobber is in the air. The line's
 * length, its visibility and the reel's count of line all depend on this set.
 */
const IN_WATER: ReadonlySet<RodState> = new Set(['flying', 'floating', 'retrieving', 'fighting', 'landing']);

/**
 * `rodLoop` is called on each update, `bail` just when the bail changes its way. `plop` receives
 * the bobber's own vector, which moves on afterwards.
 */
export interface RodSounds {
  rodReady(): void;
  bail(open: boolean): void;
  whoosh(power: number): void;
  lineOut(power: number): void;
  plop(position: Vector3): void;
  rodLoop(crankRate: number, drag: number, tension: number): void;
}

export interface FishingRodOptions {
  scene: Scene;
  camera: Camera;
  query: Pick<WaterQuery, 'allocate' | 'setPoint' | 'cpu' | 'cpuValid'>;
  terrain: Pick<TerrainData, 'heightAt'>;
  audio?: RodSounds | null;
}

/**
 * Scratch values shared by all rods: each is filled and used up within one step, and none may be
 * kept for later.
 */
const axis = new Vector3();
const up = new Vector3();
const right = new Vector3();
const butt = new Vector3();
const frame = new Matrix4();
const inverse = new Matrix4();
const pulled = new Vector3();
/**
 * `_pullOnRod` returns this very object, so its parts must be read before the next call.
 */
const pull = new Vector2();
const X_AXIS = new Vector3(1, 0, 0);
const Y_AXIS = new Vector3(0, 1, 0);

/** The rod in the player's hands. Everything about it that moves is bent and turned by its shaders. */
export class FishingRod implements Rod {
  state: RodState = 'stowed';
  /**
   * Seconds in the present state. It times the launch and the lift, and also drives the rod's sway
   * and the floating bobber.
   */
  t = 0;
  equipped = false;
  /**
   * From 0 to 1; it keeps its value after the release, since the flick and the launch still need
   * it.
   */
  power = 0;
  castM = 22;
  reelSpeed = 1.1;
  /**
   * Set from outside: it pulls a floating bobber under, tilts it, and bends the rod by up to 0.07
   * more for a dip of 1.
   */
  dip = 0;
  /**
   * Water above the ground at the bobber, never below 0; it keeps its last value while the query
   * has no valid result.
   */
  depth = 0;
  lineOut = 0;
  onLand: Rod['onLand'] = null;
  /** World place of the tip, where the line begins. */
  readonly tip = new Vector3();
  /**
   * The hand is cloned because the pose is eased in place, which would otherwise change the shared
   * stowed pose.
   */
  readonly pose: RodPose = { ...rodPoses.stowed, hand: rodPoses.stowed.hand.clone() };
  readonly blank = new Blank();
  readonly reel = new Reel();

  private readonly _camera: Camera;
  private readonly _query: FishingRodOptions['query'];
  private readonly _terrain: FishingRodOptions['terrain'];
  private readonly _audio: RodSounds | null;
  private readonly _slot: number;
  private readonly _bobber = new Bobber();
  private readonly _under = { water: 0, ground: 0 };
  private readonly _line = new FishingLine();
  /**
   * The material holds these same objects, so a new frame must write into their values and not
   * replace the objects.
   */
  private readonly _shape = {
    rodBend: { value: new Vector4() },
    rodShape: { value: new Vector4(3, 0, 0, 0) },
    reelAnim: { value: new Vector4() },
    reelAnim2: { value: new Vector4(0, 1, 0, 0) },
  };
  private readonly _rodMesh: SceneMesh;
  private readonly _bobberMesh: SceneMesh;
  private readonly _lineMesh: SceneMesh;
  /**
   * Undefined until the first update, so that the bail's first position makes no sound.
   */
  private _wasOpen: number | undefined;
  /**
   * Undefined while no line is out, so a new cast is not measured against the length of the last
   * one.
   */
  private _lastLength: number | undefined;

  constructor({ scene, camera, query, terrain, audio = null }: FishingRodOptions) {
    this._camera = camera;
    this._query = query;
    this._terrain = terrain;
    this._audio = audio;
    this._slot = query.allocate('bobber', 1);
    const rodMaterial = createGamePropMaterial('fishingRod', {
      clearcoat: true,
      uniforms: { rodBend: 'vec4f', rodShape: 'vec4f', reelAnim: 'vec4f', reelAnim2: 'vec4f' },
      vertex: rodVertex,
    });
    Object.assign(rodMaterial.uniformBlock.fields, this._shape);
    this._rodMesh = new SceneMesh(buildRodGeometry(), rodMaterial);
    this._bobberMesh = new SceneMesh(buildBobberGeometry(), createGamePropMaterial('bobber'));
    this._lineMesh = createLineMesh(this._line);
    this._rodMesh.name = 'FishingRod';
    this._bobberMesh.name = 'Bobber';
    // `_holdRod` writes the matrix itself; an automatic update would overwrite it from position
    // and rotation.
    this._rodMesh.matrixAutoUpdate = false;
    for (const mesh of [this._rodMesh, this._bobberMesh, this._lineMesh]) {
      // The shaders move rod and line away from their built vertices, so bounds taken from the
      // geometry could hide them wrongly.
      mesh.frustumCulled = false;
      mesh.visible = false;
      scene.add(mesh);
    }
  }

  get bobber(): Vector3 {
    return this._bobber.position;
  }

  get lineInWater(): boolean {
    return IN_WATER.has(this.state);
  }

  setGear({ castM, reelSpeed }: { castM: number; reelSpeed: number }) {
    this.castM = castM;
    this.reelSpeed = reelSpeed;
  }

  /**
   * Putting the rod away drops a cast or fight in any state. Taking it out again while it is in
   * use leaves the state as it is.
   */
  equip(on: boolean) {
    this.equipped = on;
    if (!on) this.setState('stowed');
    else {
      if (this.state === 'stowed') this.setState('idle');
      this._audio?.rodReady();
    }
  }

  setState(state: RodState) {
    this.state = state;
    this.t = 0;
  }

  startWindup(): boolean {
    if (this.state !== 'idle') return false;
    this.power = 0;
    this.setState('windup');
    return true;
  }

  release(): boolean {
    if (this.state !== 'windup') return false;
    this.setState('flick');
    return true;
  }

  /**
   * A bobber still in flight can be called back too; it then comes home without landing, and
   * `onLand` is not called.
   */
  retrieve() {
    if (this.state === 'floating' || this.state === 'flying') this.setState('retrieving');
  }

  hook(): boolean {
    if (this.state !== 'floating') return false;
    // `follow` steers from the fish's last place, so the fish has to begin where the bobber lies.
    this._bobber.fish.copy(this.bobber);
    this.setState('fighting');
    return true;
  }

  /**
   * The lift runs from the place stored here, so it must be stored before the bobber moves again.
   * Updates do not leave this state by themselves; `endFight` does.
   */
  land() {
    this._bobber.startLift();
    this.setState('landing');
  }

  endFight() {
    // With more than 3 m still out the bobber is reeled home; a fish lifted to the player is
    // nearer, and the rod is idle at once.
    this.setState(this.lineOut > 3 ? 'retrieving' : 'idle');
  }

  update(dt: number, { visible, fight = null }: { visible: boolean; fight?: FishFight | null }) {
    // A fight that is passed in counts just in the fighting state, so the steps below can test
    // `hooked` alone.
    const hooked = this.state === 'fighting' ? fight : null;
    this.t += dt;
    if (this.state === 'windup') this.power = Math.min(1, this.power + dt / WINDUP_TIME);
    this._holdRod(dt, hooked);
    this._bendRod(dt, hooked);
    this._turnReel(dt, hooked);
    // Comes after the bend, so the bobber leaves from this frame's tip, and before the measuring,
    // so water and ground are looked up at the place it starts from.
    if (this.state === 'flick' && this.t > LAUNCH_TIME) this._launch();
    this._measureWater();
    this._moveBobber(dt, hooked);
    this.lineOut = this.lineInWater ? this.tip.distanceTo(this.bobber) : 0;
    this._draw(visible, hooked);
  }

  private _holdRod(dt: number, hooked: FishFight | null) {
    const { pose, state, t, reel } = this;
    const wanted = wantedPose(state, t);
    // The flick follows its pose four times as fast as the windup, which makes the whip of the
    // cast.
    const follow = approach(state === 'flick' ? 28 : state === 'windup' ? 7 : 5, dt);
    pose.elev = lerp(pose.elev, wanted.elev, follow);
    pose.side = lerp(pose.side, wanted.side, follow);
    pose.hand.lerp(wanted.hand, follow);

    let elev =
      pose.elev + 0.012 * Math.sin(1.3 * t) + 0.006 * Math.sin(reel.crank) * Math.min(1, reel.crankRate);
    let side = pose.side + 0.01 * Math.sin(0.9 * t + 1.7);
    // A surging fish drags the tip down, by 0.35 radians at a surge of 1, while both angles swing
    // more widely.
    if (hooked) {
      elev += 0.12 * Math.sin(2.3 * t) - 0.35 * hooked.surge;
      side += 0.12 * Math.sin(1.1 * t + 2 * hooked.surge);
    }
    // Elevation is turned first, about the camera's x, then the side, so the side swing keeps the
    // tip's height. At 0 and 0 the rod points straight ahead.
    axis.set(0, 0, -1).applyAxisAngle(X_AXIS, elev).applyAxisAngle(Y_AXIS, side);
    // Takes the part along the rod out of the upward direction, leaving one at right angles to it.
    // This needs a rod that is not quite vertical.
    up.set(0, 1, 0).addScaledVector(axis, -axis.y).normalize();
    right.crossVectors(axis, up);
    butt.copy(pose.hand).addScaledVector(axis, -HAND_HEIGHT);
    // In the rod's frame y runs from butt to tip and z points upward, which is why a pull of z =
    // -1 means down.
    frame.makeBasis(right, axis, up).setPosition(butt);
    // The camera may have moved since its matrix was last worked out; the rod would trail behind
    // the view.
    this._camera.updateMatrixWorld();
    this._rodMesh.matrix.multiplyMatrices(this._camera.matrixWorld, frame);
    this._rodMesh.matrixWorldNeedsUpdate = true;
  }

  private _bendRod(dt: number, hooked: FishFight | null) {
    const { blank } = this;
    const { matrix } = this._rodMesh;
    const { x: bend, y: load } = this._pullOnRod(hooked);
    blank.update(dt, bend, load);
    // In flight the line runs free and gives no side to bend to, so the rod bends downward as it
    // does with no line out.
    if (this.lineInWater && this.state !== 'flying') {
      // Brings the bobber into the rod's frame, where x and z are the directions across the rod;
      // the part along it cannot bend it.
      pulled.copy(this.bobber).applyMatrix4(inverse.copy(matrix).invert());
      blank.turn(dt, pulled.x, pulled.z);
    } else blank.turn(dt, 0, -1);
    this._shape.rodBend.value.set(blank.direction.x, 0, blank.direction.y, blank.bend);
    this._shape.rodShape.value.x = blank.exponent;
    blank.tip(this.tip);
    this.tip.applyMatrix4(matrix);
  }

  /** How much the rod is bent (x), and loaded (y), by what happens on its line. */
  private _pullOnRod(hooked: FishFight | null): Vector2 {
    if (hooked) {
      const { tension, surge } = hooked;
      // A tension of 0.8 with a surge of 0.5 gives a bend of 0.325 and a load of 0.88. Tension
      // adds to the bend up to 1.1, while the load is full from about 0.91.
      return pull.set(0.06 + 0.3 * Math.min(tension, 1.1) + 0.05 * surge, Math.min(1, 1.1 * tension));
    }
    switch (this.state) {
      case 'retrieving':
        return pull.set(0.035, 0.15);
      case 'windup':
        return pull.set(0.02 + 0.03 * this.power, 0.15);
      case 'flick':
        // Bends backward while the rod whips forward, by 0.28 at full power, then lets the spring
        // swing through to straight.
        return pull.set(this.t < LAUNCH_TIME ? -0.2 * (0.4 + this.power) : 0, 0.55);
      case 'floating':
        return pull.set(0.012 + 0.07 * this.dip, 0.15);
      case 'landing':
        return pull.set(0.14, 0.5);
      default:
        return pull.set(0, 0.15);
    }
  }

  private _turnReel(dt: number, hooked: FishFight | null) {
    const { reel, state } = this;
    // In a fight the fish's own distance counts, because the bobber only eases after it.
    const length = hooked ? hooked.distance : this.lineOut;
    // A frame without time pays out nothing, as does the first frame with a line.
    const paidOut = this.lineInWater && dt > 0 ? length - (this._lastLength ?? length) : 0;
    this._lastLength = this.lineInWater ? length : undefined;
    reel.update(dt, state, this.t, paidOut, this.lineOut);
    if (this._wasOpen !== undefined && this._wasOpen !== reel.bailTarget)
      this._audio?.bail(reel.bailTarget === 1);
    this._wasOpen = reel.bailTarget;
    // While time stands still, as for a picture, so does the reel.
    if (dt > 0) this._audio?.rodLoop(reel.crankRate, reel.drag, hooked?.tension ?? 0);
    else this._audio?.rodLoop(0, 0, 0);
    this._shape.reelAnim.value.set(reel.rotor, reel.bail, reel.crank, reel.spool);
    this._shape.reelAnim2.value.set(reel.shift, reel.lineFill, 0, 0);
  }

  private _launch() {
    this._bobber.launch(this.tip, this._camera, this.power, this.castM);
    this.setState('flying');
    this._audio?.whoosh(this.power);
    this._audio?.lineOut(this.power);
  }

  private _measureWater() {
    const { _query: query, _under: under, bobber } = this;
    query.setPoint(this._slot, bobber.x, bobber.z);
    if (query.cpuValid) {
      // Four floats belong to each slot: the first is the water's height, and the fourth is taken
      // from it for the depth.
      under.water = query.cpu[this._slot * 4];
      this.depth = Math.max(0, under.water - query.cpu[this._slot * 4 + 3]);
    }
    under.ground = this._terrain.heightAt(bobber.x, bobber.z);
  }

  /**
   * Makes one kind of move a frame; a state set here acts from the next update. The state is
   * changed before `onLand` is called, so the listener sees it and may change it again.
   */
  private _moveBobber(dt: number, hooked: FishFight | null) {
    const { _bobber: bobber, _under: under, tip } = this;
    if (this.state === 'flying') {
      const surface = bobber.fly(dt, tip, this.castM, under);
      if (!surface) return;
      // On the ground there is nothing to wait for, so the bobber starts home at once.
      this.setState(surface === 'water' ? 'floating' : 'retrieving');
      if (surface === 'water') this._audio?.plop(this.bobber);
      this.onLand?.(surface);
    } else if (this.state === 'floating') bobber.float(dt, under.water, this.dip, this.t);
    else if (hooked) bobber.follow(dt, tip, under.water, hooked);
    else if (this.state === 'landing') bobber.lift(this._camera, this.t);
    else if (this.state === 'retrieving' && bobber.comeHome(dt, tip, this.reelSpeed, under))
      this.setState('idle');
  }

  private _draw(visible: boolean, hooked: FishFight | null) {
    const { _rodMesh: rod, _bobberMesh: bobber, _lineMesh: line, state } = this;
    // The rod is still seen while it is being put away.
    rod.visible = visible && (this.equipped || this.pose.elev > rodPoses.stowed.elev + 0.1);
    line.visible = visible && this.lineInWater;
    bobber.visible = line.visible && state !== 'landing';
    // A hooked line is fully taut from a tension of two thirds; a slack one sags most.
    const tautness = hooked ? Math.min(1, 1.5 * hooked.tension) : state === 'retrieving' ? 0.6 : 0;
    // Runs even when hidden, so the line's place in the frame before stays up to date.
    this._line.hang(this.tip, this.bobber, tautness, state === 'flying');
    bobber.position.copy(this.bobber);
    // Grows with distance beyond 7 m: at 14 m it is drawn twice as large and looks as big as at 7.
    bobber.scale.setScalar(Math.max(1, this.bobber.distanceTo(this._camera.position) / BOBBER_VIEW));
    bobber.rotation.x = 0.4 * this.dip;
  }
}
