/*
 * Turns a speech and a time into the stance of somebody talking, in a loop of six seconds. A
 * speech holds syllables, made once when the module loads, and keys for arms, weight, nods, leans,
 * brows, looks and blinks. All of them are sampled at the same time; stand builds the body at
 * ease, and nods, leans, looks and the open mouth are added to it. The exported functions differ
 * only in the speech they pass on.
 */
import { keyed } from '../rig/keyed.ts';
import type { ArmStance, Stance } from '../rig/Stance.ts';
import { type ArmKey, hanging, moveArm } from './arms.ts';
import { blinkAt, type Look, lookAround, mouthAt, speak } from './faces.ts';
import { LIPS_MEET, plus, stand } from './standing.ts';

export const TALK_LENGTH = 6;

/**
 * The keys that keyed takes for a single number. Each value is a tuple of one, so five degrees at
 * 0.98 s reads [0.98, [5]].
 */
type Beats = Parameters<typeof keyed<readonly [number]>>[0];

/** What one says, with hands and head. */
interface Speech {
  /**
   * mouthAt does not wrap round the period, so the last syllable has to close before the loop
   * ends. With a phrase up to 5.35 s, a syllable starts before 5.25 s and moves the lips for at
   * most 1.35 × 0.27 s, so the mouth is shut by about 5.61 s.
   */
  words: ReturnType<typeof speak>;
  /** Degrees of the jaw at its widest. */
  jaw: number;
  left: readonly ArmKey[];
  right: readonly ArmKey[];
  weight: Beats;
  /** Degrees by which the head nods, and by which it leans. */
  nods: Beats;
  leans: Beats;
  brows: Beats;
  /**
   * lookAround starts from the first look in every round, so the last one must equal it and come
   * at least 0.6 s before the end, the time the head needs to settle.
   */
  looks: readonly Look[];
  /**
   * Moments when the lids start to fall. A blink takes 0.27 s and does not wrap either, so it has
   * to start before 5.73 s.
   */
  blinks: readonly number[];
}

/** Before the body, above any counter. */
const held = (reach: ArmStance['reach'], stance: Partial<ArmStance> = {}): ArmStance => ({
  reach,
  elbow: [0.3, -1, -0.6],
  palm: [-0.8, 0.5, 0.1],
  wrist: [4, 0],
  curl: [8, 16, 4],
  shoulder: [0, 2],
  ...stance,
});

/**
 * Hand shapes to lay over the defaults of held. In this one the palm faces up and the wrist bends
 * back; a negative curl stretches fingers beyond their rest.
 */
const open = { palm: [-0.15, 1, 0.25], wrist: [-12, -4], curl: [0, 8, -8] } as const;
/**
 * The palms face each other, so two such hands mark off a length between them.
 */
const flat = { palm: [-1, 0.05, 0.1], wrist: [-3, 0], curl: [2, 4, -4] } as const;
/**
 * Index finger and thumb curl by 34 and 26 degrees, the other fingers only by 14.
 */
const pinched = { palm: [-0.6, -0.35, 0.75], wrist: [-10, 4], curl: [34, 14, 26] } as const;

/** Joe offers, shows how long the fish was, and lets it go. */
const joe: Speech = {
  words: speak(
    [
      [0.25, 1.7],
      [2.05, 3.85],
      [4.25, 5.35],
    ],
    3,
  ),
  jaw: 14,
  right: [
    [0.1, hanging],
    [0.75, held([0.22, -0.32, 0.62], open)],
    [1.0, held([0.24, -0.38, 0.64], open)],
    [1.35, held([0.27, -0.32, 0.6], open)],
    [1.6, held([0.3, -0.37, 0.62], open)],
    [2.25, held([0.07, -0.27, 0.7], flat)],
    [2.75, held([0.29, -0.26, 0.66], flat)],
    [3.0, held([0.29, -0.31, 0.68], flat)],
    [3.4, held([0.31, -0.27, 0.66], flat)],
    [3.75, held([0.3, -0.32, 0.66], flat)],
    [4.7, hanging],
  ],
  left: [
    [0.2, hanging],
    [1.5, { ...hanging, reach: [0.2, -0.9, 0.22] }],
    [2.3, held([0.06, -0.29, 0.7], flat)],
    [2.8, held([0.27, -0.28, 0.66], flat)],
    [3.04, held([0.27, -0.32, 0.68], flat)],
    [3.7, held([0.3, -0.29, 0.66], flat)],
    [4.45, held([0.32, -0.34, 0.56], open)],
    [4.7, held([0.37, -0.4, 0.52], open)],
    [5.0, held([0.36, -0.38, 0.52], open)],
    [5.8, hanging],
  ],
  weight: [
    [0, [0.4]],
    [1.8, [-0.3]],
    [4.2, [0.5]],
  ],
  nods: [
    [0.1, [0]],
    [0.98, [5]],
    [1.3, [-1]],
    [1.62, [4]],
    [2.3, [-3]],
    [3.02, [4]],
    [3.35, [0]],
    [3.75, [4]],
    [4.3, [-3]],
    [4.8, [5]],
    [5.3, [1]],
  ],
  leans: [
    [0.2, [0]],
    [1.2, [4]],
    [2.7, [-3]],
    [4.7, [5]],
  ],
  brows: [
    [0, [0]],
    [0.8, [0.7]],
    [1.6, [0]],
    [2.6, [1]],
    [3.6, [0.2]],
    [4.6, [0.6]],
  ],
  looks: [
    [0, 0, 0],
    [1.95, 12, 4],
    [2.6, 0, 0],
    [4.1, 4, -10],
    [4.75, 0, 0],
  ],
  blinks: [0.9, 1.93, 4.08, 5.5],
};

/** Marta explains one fine point, points out her goods and asks what is wanted. */
const marta: Speech = {
  words: speak(
    [
      [0.15, 1.75],
      [2.0, 3.6],
      [3.95, 5.2],
    ],
    8,
  ),
  jaw: 13,
  right: [
    [0, hanging],
    [0.55, held([0.12, -0.2, 0.62], pinched)],
    [0.8, held([0.14, -0.3, 0.66], pinched)],
    [1.1, held([0.14, -0.2, 0.62], pinched)],
    [1.35, held([0.17, -0.31, 0.66], pinched)],
    [1.75, held([0.19, -0.24, 0.62], pinched)],
    [2.6, held([0.1, -0.46, 0.6], { palm: [-0.7, 0.7, 0] })],
    [3.7, held([0.12, -0.46, 0.6], { palm: [-0.7, 0.7, 0] })],
    [4.25, held([0.36, -0.36, 0.56], { ...open, shoulder: [7, 2] })],
    [4.7, held([0.39, -0.42, 0.54], { ...open, shoulder: [4, 2] })],
    [5.65, hanging],
  ],
  left: [
    [0.3, hanging],
    [1.3, held([0.09, -0.5, 0.56], { palm: [-0.5, 0.8, 0] })],
    [2.0, held([0.14, -0.36, 0.62], open)],
    [2.45, held([0.48, -0.28, 0.5], open)],
    [2.75, held([0.5, -0.34, 0.48], open)],
    [3.2, held([0.49, -0.3, 0.48], open)],
    [3.75, held([0.22, -0.44, 0.6], open)],
    [4.28, held([0.37, -0.36, 0.56], { ...open, shoulder: [7, 2] })],
    [4.75, held([0.4, -0.42, 0.54], { ...open, shoulder: [4, 2] })],
    [5.75, hanging],
  ],
  weight: [
    [0, [0.5]],
    [2.3, [0.9]],
    [4.1, [-0.3]],
  ],
  nods: [
    [0, [0]],
    [0.8, [4]],
    [1.08, [0]],
    [1.36, [4]],
    [2.1, [-2]],
    [2.75, [3]],
    [3.6, [0]],
    [4.2, [-4]],
    [4.75, [3]],
    [5.2, [0]],
  ],
  leans: [
    [0, [0]],
    [1.1, [-4]],
    [2.6, [4]],
    [4.4, [-7]],
    [5.2, [-3]],
  ],
  brows: [
    [0, [0.1]],
    [0.7, [0.6]],
    [1.7, [0]],
    [2.5, [0.5]],
    [3.5, [0]],
    [4.25, [1.1]],
    [5.2, [0.4]],
  ],
  looks: [
    [0, 0, 0],
    [2.15, 8, 30],
    [3.05, 0, 0],
  ],
  blinks: [1.8, 3.03, 5.3],
};

function talk({ words, jaw, left, right, ...speech }: Speech, t: number): Stance {
  // Takes the number out of its tuple. The period lets the last beat lead back to the first one.
  const at = (beats: Beats) => keyed<readonly [number]>(beats, t, TALK_LENGTH)[0];
  const { head, gaze } = lookAround(speech.looks, t);
  // The breath reaches 2 at six seconds, a whole number, so the chest is where it began when the
  // loop restarts.
  const stance = stand({
    breath: t / 3,
    weight: at(speech.weight),
    arms: { Left: moveArm(left, t, TALK_LENGTH), Right: moveArm(right, t, TALK_LENGTH) },
  });
  // A nod is spread over four joints whose shares add up to 1.55: a beat of 4 bends the body by
  // 6.2 degrees in all.
  const nod = at(speech.nods);
  const lean = at(speech.leans);
  const mouth = mouthAt(words, t);
  // Unlike the nod, the look is shared out to exactly 1 (0.3 + 0.7 down, 0.15 + 0.2 + 0.25 + 0.4
  // aside), because gaze holds only what the head leaves to the eyes.
  const [down, aside] = head;
  return {
    ...stance,
    spine: plus(stance.spine, 0.25 * nod, 0.15 * aside, 0),
    chest: plus(stance.chest, 0.3 * nod, 0.2 * aside + 0.4 * lean, 0.2 * lean),
    neck: plus(stance.neck, 0.3 * nod + 0.3 * down, 0.25 * aside, 0.3 * lean),
    head: plus(stance.head, 0.7 * nod + 0.7 * down - 1.2 * mouth, 0.4 * aside, 0.6 * lean),
    jaw: LIPS_MEET + jaw * mouth,
    // Vowels widen the mouth, and others round it.
    smile: 0.35 + 0.25 * Math.sin(5.2 * t) * mouth,
    brows: at(speech.brows),
    blink: blinkAt(speech.blinks, t),
    gaze,
  };
}

export const joeTalks = (t: number) => talk(joe, t);
export const martaTalks = (t: number) => talk(marta, t);
