import { clamp, smoothstep } from '../math/numbers.ts';
import { mixLevels } from './mixLevels.ts';
import type { MixStep, SoundKit } from './SoundKit.ts';

export interface ReelMotion {
  /** Turns per second. */
  crank: number;
  /** Line that the fish pulls off, m/s. */
  drag: number;
  /** 1: the line is about to snap. */
  tension: number;
}

/** The reel clicks as it is cranked and screams as a fish runs; the line creaks before it snaps. */
export class ReelSounds implements MixStep {
  constructor(
    private readonly _kit: SoundKit,
    private readonly _motion: Readonly<ReelMotion>,
  ) {}

  update() {
    const { beds } = this._kit;
    const { crank, drag, tension } = this._motion;
    const winding = smoothstep(0.05, 0.35, crank) * (0.8 + 0.2 * Math.min(1, crank));
    beds.play('reel_wind', mixLevels.reelWind, winding, 0.08, clamp(crank / 1.4, 0.45, 1.3));
    const running = smoothstep(0.05, 0.7, drag);
    beds.play('reel_drag', mixLevels.reelDrag, running, 0.06, clamp(0.7 + 0.25 * drag, 0.7, 1.25));
    const strain = smoothstep(0.7, 1, tension);
    beds.play('line_strain', mixLevels.lineStrain, strain, 0.1, 0.9 + 0.2 * strain);
  }
}
