import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { drift } from '../kit/noise.ts';
import { follow, lay, RATE, silence } from '../kit/samples.ts';
import { sing } from '../kit/sing.ts';

/** One note: hertz from its beginning to its end, and how it gets there. */
export interface Note {
  time: number;
  from: number;
  to: number;
  /** Arches over the way by this share. */
  arch?: number;
  loud?: number;
  /** Silence behind it. */
  gap?: number;
  /** Beats a second, and how deep, of a rough voice. */
  rough?: readonly [rate: number, depth: number];
}

const PARTIALS = [1, 0.05, 0.015];

/** Sings notes one after the other, no two quite alike. */
export function birdsong(notes: readonly Note[], dice: Chance, partials = PARTIALS): Float32Array {
  const out = silence(notes.reduce((sum, { time, gap = 0.03 }) => sum + time + gap, 0));
  let at = 0;
  for (const { time, from, to, arch = 0, loud = 1, gap = 0.03, rough: [rate, depth] = [0, 0] } of notes) {
    const waver = follow(drift(Math.max(512, Math.round(time * RATE)), 6, 60, dice));
    const off = dice.around(1, 0.008);
    const pitch = (t: number) => {
      const x = t / time;
      return off * from * (to / from) ** x * (1 + arch * Math.sin(Math.PI * x)) * (1 + 0.004 * waver(t));
    };
    const swell = through([0, 0], [0.22 * time, 0.95], [0.6 * time, 0.85], [time, 0]);
    const beat = (t: number) => 1 - depth * (0.5 + 0.5 * Math.cos(2 * Math.PI * rate * t));
    lay(
      out,
      at,
      sing(time, pitch, t => swell(t) * beat(t) * (1 + 0.08 * waver(t)), partials),
      loud,
    );
    at += time + gap;
  }
  return out;
}

/** The same note so many times, growing louder. */
export function trill(count: number, note: Note): Note[] {
  return Array.from({ length: count }, (_, i) => ({
    ...note,
    loud: (note.loud ?? 1) * (0.6 + (0.4 * i) / count),
  }));
}
