import { CatmullRomCurve3, Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import type { Sheet } from './Sheet.ts';
import { outerShell, throat } from './shellColours.ts';

/** How much a whorl grows in a turn. */
const GROWTH = 1.55;
const TURNS = 5.6;
/** Where the last whorl opens into the lip, round the axis from above. */
const MOUTH = 0.95;
/** How far the throat can be looked into. */
const DEPTH = 4;
const THICKNESS = 0.024;

/** The outline of the last whorl from its suture over the shoulder to the tip of the canal: along the axis, and off it. */
const OUTLINE = new CatmullRomCurve3(
  [
    [0.35, 0.138],
    [0.4, 0.2],
    [0.47, 0.226],
    [0.6, 0.2],
    [0.76, 0.145],
    [0.92, 0.085],
    [1.07, 0.045],
    [1.2, 0.004],
  ].map(([x, y]) => new Vector3(x, y, 0)),
);
/** Where fingers grow out of the lip: place on the outline, length, and how far they point to the canal. */
const FINGERS = [
  [0.05, 0.3, -1.1],
  [0.2, 0.15, -0.5],
  [0.34, 0.15, -0.12],
  [0.48, 0.15, 0.1],
  [0.61, 0.15, 0.3],
  [0.74, 0.15, 0.5],
  [0.9, 0.13, 0.9],
] as const;

const spot = new Vector3();

/** A point of the spiral, `turned` radians from the mouth; `inset` lies within the wall. */
function whorl(turned: number, t: number, inset: number, out: Vector3) {
  const scale = GROWTH ** (turned / (2 * Math.PI));
  OUTLINE.getPoint(clamp(t, 0, 1), spot);
  const angle = MOUTH + turned;
  const knob = Math.exp(-(((t - 0.2) / 0.08) ** 2)) * (0.5 + 0.5 * Math.cos(7 * angle)) ** 2;
  const radius = scale * (spot.y * (1 + 0.24 * knob * smoothstep(0.1, 0.6, scale)) - inset);
  out.set(scale * spot.x, radius * Math.cos(angle), radius * Math.sin(angle));
}

/** A point of the lip, from the mouth (0) to its edge (1). */
function lip(q: number, t: number, inset: number, out: Vector3) {
  whorl(0, t, 0, out);
  const full = Math.sin(Math.PI * clamp(0.06 + 0.9 * t, 0, 1)) ** 0.6;
  const bend = q * q * 0.5;
  // It leaves the whorl downward, and flares out level.
  const width = 0.2 * full;
  out.y += width * (-Math.sin(MOUTH) * (q - bend) + 0.1 * bend);
  out.z += width * (Math.cos(MOUTH) * (q - bend) + 1.5 * bend);
  const { x } = spot;
  let ridge = 0;
  for (const [place, length, lean] of FINGERS) {
    const within = Math.exp(-(((t - place) / 0.045) ** 4));
    const reach = length * within * smoothstep(0.25, 1, q) ** 1.2;
    const far = reach / length;
    // It narrows toward its tip.
    out.x += 0.85 * far ** 0.7 * (OUTLINE.getPoint(place, spot).x - x);
    out.x += reach * (lean + 0.35 * far * Math.sign(lean));
    out.z += reach * (1.15 - 0.45 * Math.abs(lean));
    out.y += reach * (0.1 + 0.3 * far);
    ridge += within * Math.min(1, 3 * q) * (1 - 0.6 * q);
  }
  out.y += 0.02 * ridge;
  const lean = smoothstep(0, 0.6, q);
  out.y -= inset * lerp(Math.cos(MOUTH), 1, lean);
  out.z -= inset * Math.sin(MOUTH) * (1 - lean);
}

/** A spider conch: whorls with knobs, a flared lip with seven fingers, and the throat under it. */
export function conch(): Sheet[] {
  const first = GROWTH ** -TURNS;
  const turnedAt = (s: number) => {
    const root = lerp(Math.sqrt(first), 1, s);
    return (2 * Math.PI * Math.log(root * root)) / Math.log(GROWTH);
  };
  // Of the older whorls only the shoulders show.
  const shownAt = (turned: number) =>
    lerp(0.42, 1, smoothstep(-2 * Math.PI - 0.7, -2 * Math.PI - 0.1, turned));
  const wall = (q: number, t: number) => THICKNESS * (1 - q ** 3) * Math.min(1, 12 * t, 12 * (1 - t));
  return [
    {
      area: [8, 8, 1008, 492],
      cells: [190, 24],
      bend(s, t, out) {
        const turned = turnedAt(s);
        whorl(turned, (1 - t) * shownAt(turned), 0, out);
        return true;
      },
      paint(s, t, finish) {
        const turned = turnedAt(clamp(s, 0, 1));
        outerShell(turned, (1 - t) * shownAt(turned), 0, finish);
      },
    },
    {
      area: [8, 516, 440, 500],
      cells: [16, 140],
      bend(s, t, out) {
        lip(s, 1 - t, 0, out);
        return true;
      },
      paint: (s, t, finish) => outerShell(0.9 * s, 1 - t, s, finish),
    },
    {
      area: [464, 516, 552, 500],
      cells: [34, 140],
      bend(s, t, out) {
        const q = 1 - s / 0.45;
        if (q >= 0) lip(q, 1 - t, wall(q, 1 - t), out);
        else whorl((DEPTH * q * 0.45) / 0.55, 1 - t, wall(0, 1 - t), out);
        return true;
      },
      paint: (s, t, finish) => throat(s, 1 - t, finish),
    },
  ];
}
