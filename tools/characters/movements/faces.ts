import { clamp, seededRandom, smoothstep } from '../../../src/math/numbers.ts';

/** Where somebody looks from a moment on, in degrees down and to the left. */
export type Look = readonly [time: number, down: number, left: number];

/** The eyes jump, and the head follows them most of the way. The last look should be the first one again. */
export function lookAround(looks: readonly Look[], t: number) {
  const [[, down, left]] = looks;
  const eyes = [down, left];
  const head = [down, left];
  for (let i = 1; i < looks.length; i++) {
    const [time, ...to] = looks[i];
    const [, ...from] = looks[i - 1];
    const jump = smoothstep(time, time + 0.07, t);
    const follow = smoothstep(time + 0.04, time + 0.6, t);
    for (const c of [0, 1]) {
      eyes[c] += (to[c] - from[c]) * jump;
      head[c] += (to[c] - from[c]) * follow;
    }
  }
  const turn = [0.6 * head[0], 0.75 * head[1]] as const;
  return {
    head: turn,
    gaze: [clamp(eyes[0] - turn[0], -18, 18), clamp(eyes[1] - turn[1], -28, 28)] as const,
  };
}

/** Lids fall faster than they rise. */
export function blinkAt(times: readonly number[], t: number): number {
  return Math.max(0, ...times.map(b => smoothstep(b, b + 0.08, t) * smoothstep(b + 0.27, b + 0.11, t)));
}

interface Syllable {
  time: number;
  length: number;
  openness: number;
}

/** Some words: syllables of uneven length and weight between the pauses. */
export function speak(phrases: readonly (readonly [from: number, to: number])[], seed: number): Syllable[] {
  const random = seededRandom(seed);
  return phrases.flatMap(([from, to]) => {
    const syllables: Syllable[] = [];
    for (let time = from; time < to - 0.1; ) {
      const length = 0.15 + 0.12 * random();
      // Now and then the lips close, as for an m or a p.
      syllables.push({ time, length, openness: random() < 0.2 ? 0.1 : 0.35 + 0.65 * random() });
      time += 0.92 * length;
    }
    return syllables;
  });
}

/** From 0 to 1: how far the mouth is open. */
export function mouthAt(syllables: readonly Syllable[], t: number): number {
  let open = 0;
  for (const { time, length, openness } of syllables) {
    const u = (t - time) / (1.35 * length);
    if (u > 0 && u < 1) open = Math.max(open, openness * Math.sin(Math.PI * u ** 0.8));
  }
  return open;
}
