/*
 * Runs a hermit crab as a machine of four states. Idle and walk take turns, a viewer who comes
 * close forces withdrawn from whichever other state it is in, and emerge leads back to idle.
 * `update` lets the state act first and then eases the pose toward the speed and `out` it left.
 * The states share the countdown `t`, which emerge ignores: it ends when `out` is back at 1.
 */
import { approach, clamp } from '../../math/numbers.ts';
import { CritterKind } from '../critters/CritterKind.ts';
import type { WildlifeViewer } from '../WildlifeViewer.ts';
import { CrabAgent } from './CrabAgent.ts';
import type { CrabBeach } from './CrabBeach.ts';
import type { HermitHome } from './CrabHomes.ts';

type HermitState = 'idle' | 'walk' | 'withdrawn' | 'emerge';

const { PI, cos, max, min, sin } = Math;

/** Carries its shell about at a crawl, and draws back into it when somebody comes. */
export class HermitCrab extends CrabAgent {
  readonly species = CritterKind.HERMIT;
  readonly size: number;
  readonly seed: number;
  readonly home: HermitHome;
  state: HermitState = 'idle';

  constructor(
    home: HermitHome,
    private readonly _beach: CrabBeach,
  ) {
    const { ground, rng } = _beach;
    super(home.x, ground.heightAt(home.x, home.z), home.z, 2 * PI * rng());
    this.home = home;
    home.crab = this;
    this.seed = home.seed;
    this.size = 0.028 + 0.016 * home.seed;
    this.lift = 0.08;
    this.t = 5 * rng();
    const angle = 2 * PI * rng();
    this.bodyYaw = angle;
    const x = home.x + cos(angle) * 2 * rng();
    const z = home.z + sin(angle) * 2 * rng();
    // When the way is blocked, the crab simply starts at its home.
    if (ground.hasClearWay(home.x, home.z, x, z)) {
      this.x = x;
      this.z = z;
    }
  }

  update(dt: number, viewer: WildlifeViewer | null) {
    // Kept before the gait moves on, so that a record can hold both this frame's phase and the
    // last.
    this.pPhase = this.phase;
    this.t -= dt;
    this._act(dt, viewer);

    this.advanceGait(dt, clamp(this.speed / (1.6 * this.size), 0, 6));
    this.stride += (clamp(this.speed / (3 * this.size), 0, 1) - this.stride) * approach(6, dt);
    // The body sinks to the ground once the crab is at least half hidden: `out` 0.8 aims at 0.112,
    // `out` 0.4 at 0.
    this.lift += ((this.out > 0.5 ? 0.14 * this.out : 0) - this.lift) * approach(6, dt);
    this.claws = 0.15;
    this.eyes = this.out;
  }

  protected override turnToward(heading: number, dt: number) {
    this.turnBody(heading, 3, dt);
  }

  private _act(dt: number, viewer: WildlifeViewer | null) {
    const { rng } = this._beach;
    const distance = this.threatDistance(viewer);
    // A viewer at rest scares it within 2.2 m, one moving at a speed of 3 within 4 m.
    const scared = distance < 2.2 + 0.6 * (viewer?.speed ?? 0);
    if (scared && this.state !== 'withdrawn') {
      this._start('withdrawn', 8 + 10 * rng());
      return;
    }
    switch (this.state) {
      case 'idle':
        this.moveTo(dt, 0);
        if (this.t <= 0) this._wander();
        return;
      case 'walk': {
        const left = this.moveTo(dt, 0.035 + 0.03 * this.seed, 0.3);
        if (left < 0.03 || this.t <= 0) this._start('idle', 3 + 12 * rng());
        return;
      }
      case 'withdrawn':
        this.speed = 0;
        this.out = max(0, this.out - 4 * dt);
        // Somebody within 4 m holds the countdown at 6 s or more, so the crab can't emerge beside
        // them.
        if (distance < 4) this.t = max(this.t, 6 + 8 * rng());
        if (this.t <= 0) this._start('emerge', 0);
        return;
      case 'emerge':
        this.out = min(1, this.out + 0.4 * dt);
        if (this.out === 1) this._start('idle', 2 + 4 * rng());
        return;
    }
  }

  private _start(state: HermitState, t: number) {
    this.state = state;
    this.t = t;
  }

  private _wander() {
    const { ground, rng } = this._beach;
    const angle = 2 * PI * rng();
    const away = 3 * rng();
    const x = this.home.x + cos(angle) * away;
    const z = this.home.z + sin(angle) * away;
    // The target lies round the home, but the way must be clear from where the crab stands now;
    // otherwise it tries again after a second.
    if (!ground.hasClearWay(this.x, this.z, x, z)) {
      this._start('idle', 1);
      return;
    }
    this.tx = x;
    this.tz = z;
    // The 20 s end a walk that doesn't reach its target.
    this._start('walk', 20);
  }
}
