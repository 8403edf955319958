/*
 * Plays the life of one ghost crab as a state machine. Each `update` runs down the timer `t`, lets
 * `_act` move the crab and choose its next state, and then eases gait and stance after the speed
 * that came out. The viewer's distance and speed decide between feeding, freezing and fleeing.
 * Ground, burrows and random numbers come from the shared beach. The crab and its home refer to
 * each other, and a flight to another burrow has to change both sides.
 */
import { angleDelta, approach, clamp } from '../../math/numbers.ts';
import { CritterKind } from '../critters/CritterKind.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import { CrabAgent } from './CrabAgent.ts';
import type { CrabBeach } from './CrabBeach.ts';
import type { CrabBurrow } from './CrabHomes.ts';
import { chooseRefuge } from './chooseRefuge.ts';

/**
 * Undisturbed, a crab goes from `hidden` over `peek` and `emerge` to `idle`, and from there on a
 * `walk` or `dash` and back, or by `return` and `enter` into its hole. Alarm sends it from `peek`
 * and `emerge` straight to `enter`, and from the open to `freeze` or `flee`.
 */
type GhostState =
  'hidden' | 'peek' | 'emerge' | 'idle' | 'walk' | 'dash' | 'freeze' | 'flee' | 'return' | 'enter';

const { PI, max, sin } = Math;
/** How often a crab looks for a spot that it can reach. */
const TRIES = 4;

/** Feeds beside its burrow, freezes when somebody comes, and runs for a hole when they come closer. */
export class GhostCrab extends CrabAgent {
  readonly species = CritterKind.GHOST;
  readonly size: number;
  /**
   * Of the burrow where it was born; size and speeds keep to it when the home changes.
   */
  readonly seed: number;
  home: CrabBurrow;
  state: GhostState = 'idle';
  /** The burrow to which it flees. */
  target: CrabBurrow | undefined;
  feed = 0;

  constructor(
    burrow: CrabBurrow,
    private readonly _beach: CrabBeach,
  ) {
    // Taken from the parameter, as `this` cannot be used before `super`.
    const { rng } = _beach;
    super(burrow.x, burrow.y, burrow.z, 2 * PI * rng());
    this.home = burrow;
    burrow.crab = this;
    this.seed = burrow.seed;
    this.size = (0.034 + 0.022 * burrow.seed) * burrow.size;
    this.bodyYaw = 2 * PI * rng();
    // Only beyond 12 m may it appear in the open. The spot is tried last, since that draws random
    // numbers and sets the target.
    const isAbout = rng() < _beach.activity && burrow.distance > 12 && this._pickSpot(0.5, 4.5);
    if (isAbout) {
      this.x = this.tx;
      this.z = this.tz;
      this.t = 0.5 + 3 * rng();
    } else {
      this.state = 'hidden';
      this.visible = false;
      this.out = 0;
      this.t = 3 + 20 * rng();
    }
  }

  update(dt: number, viewer: WildlifeViewer | null) {
    this.pPhase = this.phase;
    this.t -= dt;
    this._act(dt, viewer);

    // A crab of size 0.05 at 1.2 m/s makes 1.2 / (2.4 * 0.05) = 10 steps a second; 13 is the most.
    this.advanceGait(dt, clamp(this.speed / (2.4 * this.size), 0, 13));
    this.stride += (clamp(this.speed / (10 * this.size), 0, 1) - this.stride) * approach(10, dt);
    // Crouches when frozen and stands tall only in a dash or flight, as `walk` and `return` stay
    // below 0.6 m/s.
    const lift = this.state === 'freeze' ? 0.26 : this.speed > 0.6 ? 0.4 : 0.32;
    this.lift += (lift - this.lift) * approach(8, dt);
    // `enter` draws the eyes in, and raising them here would work against it.
    if (this.state !== 'enter' && this.state !== 'peek') this.eyes += (1 - this.eyes) * approach(6, dt);
  }

  /** A crab runs sideways: it turns whichever side is nearer. */
  protected override turnToward(heading: number, dt: number) {
    // The two sides are half a turn apart, so one is always within a quarter turn. For a heading
    // of 0, a body at yaw 1 turns to PI / 2, and one at -1 to -PI / 2.
    const left = heading + PI / 2;
    const isLeft = Math.abs(angleDelta(left, this.bodyYaw)) < PI / 2;
    this.turnBody(isLeft ? left : heading - PI / 2, 14, dt);
  }

  private _act(dt: number, viewer: WildlifeViewer | null) {
    const { rng } = this._beach;
    const distance = this.threatDistance(viewer);
    const closing = viewer?.speed ?? 0;
    // For a viewer who stands still these are 6.5 and 10 m. Whoever is near is also within the
    // alert distance, so `near` is tested first below. Without a viewer the distance is huge and
    // neither holds.
    const near = distance < 6.5 + 1.2 * closing;
    const alert = distance < 10 + 1.5 * closing;

    switch (this.state) {
      case 'hidden':
        // Topped up in every frame, so it stays down for at least 4 s after the viewer has gone.
        if (distance < 10) this.t = max(this.t, 4 + 6 * rng());
        if (this.t <= 0) this._peek();
        return;
      case 'peek':
        this.out += (0.45 - this.out) * approach(3, dt);
        this.eyes = 1;
        if (alert) this._start('enter', 0.3);
        else if (this.t <= 0) this._start('emerge', 0.5);
        return;
      case 'emerge':
        // Capped at exactly 1, which the comparison below relies on; `out` ends this state, not
        // the timer.
        this.out = Math.min(1, this.out + 1.6 * dt);
        if (alert) this._start('enter', 0.3);
        else if (this.out === 1) this._start('idle', 1 + 3 * rng());
        return;
      case 'idle':
        this.feed = (this.feed + 4 * dt) % (2 * PI);
        this.claws = 0.25 + 0.25 * max(0, sin(this.feed));
        // With a top speed of 0 it brakes instead of stopping dead.
        this.moveTo(dt, 0);
        if (near) this._flee(viewer);
        else if (alert) this._start('freeze', 0.8 + 1.5 * rng());
        else if (this.t <= 0) this._wander();
        return;
      case 'walk':
      case 'dash': {
        const topSpeed = this.state === 'walk' ? 0.12 + 0.1 * this.seed : 1.2 + 0.9 * this.seed;
        const left = this.moveTo(dt, topSpeed);
        this.claws = 0.1;
        // The distance left is the one before this step. The timer ends long walks on the way: at
        // 0.22 m/s, 5 s make only 1.1 m.
        if (near) this._flee(viewer);
        else if (alert) this._start('freeze', 0.6 + 1.5 * rng());
        else if (left < 0.05 || this.t <= 0) this._start('idle', 1 + 5 * rng());
        return;
      }
      case 'freeze':
        this.moveTo(dt, 0, 30);
        this.claws = 0.05;
        // Bolts when its patience ends and the viewer is still about, even if not near.
        if (near || (alert && this.t <= 0)) this._flee(viewer);
        else if (this.t <= 0) this._start('idle', 1 + 2 * rng());
        return;
      case 'flee': {
        const left = this.moveTo(dt, 2.1 + 0.9 * this.seed, 25);
        this.claws = 0;
        this.eyes = this.target ? 0.6 : 1;
        // No timer and no look at the viewer here: it runs until it arrives. With no way out the
        // target is its own place, so it freezes at once.
        if (left >= 0.08) return;
        if (this.target) this._start('enter', 0.25);
        else this._start('freeze', 2 + 3 * rng());
        return;
      }
      // Being alert does not stop it, as it is on its way to the hole already.
      case 'return': {
        const left = this.moveTo(dt, 0.3 + 0.2 * this.seed);
        if (near) this._flee(viewer);
        else if (left < 0.05) this._start('enter', 0.4);
        return;
      }
      case 'enter':
        this._enter(dt);
        return;
    }
  }

  /**
   * `_flee` sets its state without this and leaves the timer alone.
   */
  private _start(state: GhostState, t: number) {
    this.state = state;
    this.t = t;
  }

  private _peek() {
    this._start('peek', 1.5 + 3 * this._beach.rng());
    this.x = this.home.x;
    this.y = this.home.y;
    this.z = this.home.z;
    this.visible = true;
    // It may have been drawn elsewhere before, and the jump is no movement.
    this.fresh = true;
  }

  private _enter(dt: number) {
    const { activity, rng } = this._beach;
    this.speed = 0;
    const step = approach(20, dt);
    this.x += (this.home.x - this.x) * step;
    this.z += (this.home.z - this.z) * step;
    // Fully in after 0.22 s; the state ends with this and ignores its timer.
    this.out = max(0, this.out - dt / 0.22);
    this.eyes = max(0, this.eyes - 4 * dt);
    if (this.out > 0) return;
    this.visible = false;
    // The quieter the beach, the longer: 30 * (1 - activity) adds 16.5 s at 0.45, but 1.5 s at
    // 0.95.
    this._start('hidden', 12 + 25 * rng() + 30 * (1 - activity));
  }

  private _wander() {
    const { ground, rng, time } = this._beach;
    // One draw decides: below 0.15 it goes home, up to 0.45 it dashes, else it walks. If the way
    // home is barred, a low draw becomes a dash.
    const choice = rng();
    if (choice < 0.15 && time > 2 && ground.hasClearWay(this.x, this.z, this.home.x, this.home.z)) {
      this.tx = this.home.x;
      this.tz = this.home.z;
      this._start('return', 0);
      return;
    }
    const isDash = choice < 0.45;
    const canGo = this._pickSpot(0.5, isDash ? 5 : 2.5, rng() < 0.2 ? 3 : 0);
    if (canGo) this._start(isDash ? 'dash' : 'walk', 5);
    else this._start('idle', 1);
  }

  /** Takes aim at a spot round its home, so far toward the sea; false when nothing there can be reached. */
  private _pickSpot(nearest: number, farthest: number, seaward = 0): boolean {
    const { ground, rng } = this._beach;
    for (let i = 0; i < TRIES; i++) {
      const angle = 2 * PI * rng();
      const away = nearest + (farthest - nearest) * rng();
      // Measured from the home, so that it does not drift away, while the way is tried from where
      // it stands. The old target stays if all tries fail.
      const x = this.home.x + Math.cos(angle) * away;
      const z = this.home.z + Math.sin(angle) * away + seaward;
      if (!ground.hasClearWay(this.x, this.z, x, z)) continue;
      this.tx = x;
      this.tz = z;
      return true;
    }
    return false;
  }

  private _flee(viewer: WildlifeViewer | null) {
    if (!viewer) return;
    this.state = 'flee';
    const refuge = chooseRefuge(this, viewer, this._beach);
    this.target = refuge;
    if (refuge) {
      // Cleared before the refuge is taken: if that is its own home, the other order would leave
      // the burrow without its crab.
      this.home.crab = undefined;
      refuge.crab = this;
      this.home = refuge;
      this.tx = refuge.x;
      this.tz = refuge.z;
      return;
    }
    this._runAwayFrom(viewer);
  }

  private _runAwayFrom(viewer: WildlifeViewer) {
    const { ground, rng } = this._beach;
    const away = Math.atan2(this.z - viewer.z, this.x - viewer.x);
    // It stays where it is if there is no way out.
    this.tx = this.x;
    this.tz = this.z;
    for (let i = 0; i < TRIES; i++) {
      // Up to 0.6 radians to either side of straight away from the viewer, and 4 to 9 m far.
      const angle = away + 0.6 * (2 * rng() - 1);
      const far = 4 + 5 * rng();
      const x = this.x + Math.cos(angle) * far;
      const z = this.z + Math.sin(angle) * far;
      if (!ground.hasClearWay(this.x, this.z, x, z)) continue;
      this.tx = x;
      this.tz = z;
      return;
    }
  }
}
