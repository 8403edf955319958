import { GRAVITY } from '../../gpu/frameBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';

/** What a particle of spray stands for. Shaders compare these values. */
export const SprayKind = {
  /** A clear drop, millimetres across. */
  DROPLET: 0,
  /** A faint, drifting haze of very small drops. */
  MIST: 1,
  /** A torn strand of clear water, a centimetre or two thick. */
  LIGAMENT: 2,
  /** A dense white cloud of many drops. */
  SPRAY: 3,
  /** A thin, clear sheet of water, torn off by a bow. */
  SHEET: 4,
} as const;

export type SprayKind = (typeof SprayKind)[keyof typeof SprayKind];

type PerKind = readonly [droplet: number, mist: number, ligament: number, spray: number, sheet: number];

/** How each kind flies and looks, in the order of `SprayKind`. */
export const sprayKindParams = {
  /** Seconds in which the wind takes a particle along. */
  tau: [3, 0.35, 5, 1.8, 2.5],
  /** Downward acceleration, m/s². */
  grav: [GRAVITY, 0.3, GRAVITY, 8.5, GRAVITY],
  /** Turbulent acceleration, m/s². */
  turb: [0, 0.5, 0, 0.3, 0.1],
  /** Growth of the radius, per second. */
  grow: [0, 0.22, 0, 0.3, 0.7],
  /** 1 ends on water and ground; 0 skims over them. */
  dies: [1, 0, 1, 1, 1],
  /** Drops that count for foam when it falls into the water. */
  deposit: [1, 0, 3, 4, 2],
  /** Seconds of motion that its streak shows. */
  stretch: [1 / 40, 0, 1 / 40, 1 / 30, 1 / 60],
  /** Opacity. */
  alpha: [0.55, 0.06, 0.8, 0.66, 0.22],
  /** Shares of its life at which it has appeared and begins to fade. */
  fadeIn: [0.02, 0.2, 0.02, 0.12, 0.02],
  fadeOut: [0.8, 0.45, 0.8, 0.7, 0.5],
} as const satisfies Record<string, PerKind>;

/** One WGSL function for each row of the table: `sprayTau(kind)` and so on. */
export const sprayKindFunctions = Object.entries(sprayKindParams)
  .map(([name, values]) => {
    const fn = `spray${name[0].toUpperCase()}${name.slice(1)}`;
    return `fn ${fn}(kind: f32) -> f32 { return sprayByKind(kind, ${values.map(wgslFloat).join(', ')}); }`;
  })
  .join('\n');
