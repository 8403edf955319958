/** What she aims for during a step of a surfacing. */
export interface WhaleKey {
  /** Seconds. */
  readonly t: number;
  /** Metres of her middle below the water. */
  readonly depth: number;
  /** Added to the slope of her way, nose up (radians). */
  readonly pitch: number;
  /** Bend of the back; below 0 the tail hangs. */
  readonly arch: number;
  /** How closely the tail follows the way of the head, 0 to 1. */
  readonly follow: number;
  /** Metres a second. */
  readonly speed: number;
  /** Strength of the tail's beat (radians). */
  readonly stroke: number;
  readonly blow?: boolean;
  readonly fluke?: boolean;
  readonly breach?: 'launch' | 'air';
  /** Lasts until she is deep enough to leap, and has room. */
  readonly runUp?: boolean;
  /** From here she goes on when something has kept her down. */
  readonly anew?: boolean;
}

/** A surfacing that runs. */
export interface WhaleSequence {
  readonly keys: readonly WhaleKey[];
  /** The current key, and the seconds spent in it. */
  index: number;
  t: number;
  /** She has fallen back into the water. */
  splashed: boolean;
}

const key = (
  [t, depth, pitch, arch, follow, speed, stroke]: readonly [
    t: number,
    depth: number,
    pitch: number,
    arch: number,
    follow: number,
    speed: number,
    stroke: number,
  ],
  flags: Pick<WhaleKey, 'blow' | 'fluke' | 'breach' | 'runUp' | 'anew'> = {},
): WhaleKey => ({ t, depth, pitch, arch, follow, speed, stroke, ...flags });

/** Between surfacings. */
export const CRUISE = key([Infinity, 9.5, 0, 0, 0.85, 2.6, 0.13]);

/** Under a boat. */
export const STAY_DOWN = key([Infinity, 7, 0, 0, 0.95, 2.6, 0.1]);

// t, depth, pitch, arch, follow, speed, stroke
const RISE = key([9, 1, 0.06, 0, 0.85, 1.5, 0.07], { anew: true });
const BLOW = key([3.5, 0.65, 0.02, 0.02, 0.85, 1.5, 0.03], { blow: true });
const DIP = key([4, 2.2, -0.14, -0.05, 0.92, 1.5, 0.04]);
const SHALLOW_DIVE = key([7, 3.4, 0, 0, 0.85, 1.5, 0.06]);
const RISE_AGAIN = key([5, 1, 0.06, 0, 0.85, 1.5, 0.06], { anew: true });
const BREACH = [
  key([7, 9, -0.2, 0, 0.6, 2.4, 0.1], { runUp: true, anew: true }),
  key([6, 9, 0.45, 0, 0.3, 3.5, 0.14], { breach: 'launch' }),
  key([6, 2, 0, 0, 0.3, 2.5, 0.05], { breach: 'air' }),
  key([6, 2.4, 0.05, 0, 0.85, 1.5, 0.05], { anew: true }),
];
const DIVE = [
  key([3, 1.25, -0.12, -0.14, 0.85, 1.8, 0.02]),
  key([4.5, 5.5, -0.95, -0.12, 0.12, 1.9, 0], { fluke: true }),
  key([6, 11, -0.45, 0, 0.6, 2.2, 0.08], { anew: true }),
  key([8, 10, 0, 0, 0.85, 2.6, 0.1], { anew: true }),
];

/** Three to six breaths, now and then a breach, and the dive with the flukes in the air. */
export function planSequence(random: () => number): WhaleSequence {
  const breaths = 3 + Math.floor(4 * random());
  const keys = [RISE, BLOW];
  for (let breath = 1; breath < breaths; breath++) {
    keys.push(DIP, { ...SHALLOW_DIVE, t: 7 + 6 * random() }, RISE_AGAIN, BLOW);
  }
  if (random() < 0.5) keys.push(...BREACH);
  keys.push(...DIVE);
  return { keys, index: 0, t: 0, splashed: false };
}
