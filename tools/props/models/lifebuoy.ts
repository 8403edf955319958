import { Vector3 } from 'three';
import { lerp, smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import { hangRope } from '../hangRope.ts';
import { lineWidth, toLetters } from '../lettering.ts';
import { paintedCanvas } from '../materials/canvas.ts';
import { rope } from '../materials/rope.ts';
import { noise } from '../noise.ts';
import type { Prop } from '../Prop.ts';
import { loft } from '../shapes/loft.ts';
import { tube } from '../shapes/tube.ts';

/** From the middle of the ring to the middle of its roll, and the half sizes of the roll, across and through. */
const RING = 0.303;
const WIDE = 0.069;
const THICK = 0.059;
const ROPE = 0.0055;
/** Each rope's length, compared with the way round the ring: top, left, bottom, right. */
const SLACK = [1.03, 1.05, 1.13, 1.07];

/** Angles of the four bands, counterclockwise from the right. */
const BANDS = [0.25, 0.75, 1.25, 1.75].map(turn => turn * Math.PI);
/** Half of a band, as an angle. */
const BAND = 0.145;

const white = paintedCanvas({ paint: colour('c6bfad'), faded: colour('a99b7a'), letters });
const red = paintedCanvas({ paint: colour('8f2517'), faded: colour('a9523c') });

/** A ring of cork in painted canvas, with a rope to grab. */
export const lifebuoy: Prop = {
  min: [-0.3904, -0.4622, -0.0706],
  max: [0.3926, 0.379, 0.0844],
  hidden: [0, 0, -1],
  triangles: 3500,
  build(model) {
    for (const band of BANDS) {
      const [from, to] = [band + BAND - 0.03, band + Math.PI / 2 - BAND + 0.03];
      model.add(
        loft(
          sections(from, to, 60, angle => {
            // The bands draw the cloth together, which throws folds toward them.
            const away = Math.max(0, Math.min(angle - from, to - angle) - 0.03);
            return around => {
              const fold = noise(9 * Math.cos(around) + 20, 9 * Math.sin(around), 3 * angle + 5 * band);
              return -0.0035 * Math.exp(-away / 0.05) + 0.0045 * fold * Math.exp(-away / 0.13);
            };
          }),
          { open: true },
        ),
        white,
      );
      model.add(
        loft(
          sections(band - BAND, band + BAND, 30, angle => around => {
            const hem = smoothstep(BAND, BAND - 0.012, Math.abs(angle - band));
            const pull = 0.0012 * noise(7 * Math.cos(around), 7 * Math.sin(around), 14 * angle);
            // The rope runs under the band, along the outside of the ring.
            const bulge = 1.7 * ROPE * Math.exp(-(((WIDE * Math.sin(around)) / (1.5 * ROPE)) ** 2));
            return lerp(-0.004, 0.0022 + pull + Number(Math.cos(around) > 0) * bulge, hem);
          }),
          { open: true },
        ),
        red,
        { detail: 1.15 },
      );
    }
    for (const path of grabRope()) {
      model.add(tube(path, ROPE, { sides: 8, steps: 40 }), rope(ROPE), { detail: 0.9 });
    }
  },
};

/** Cross sections of the roll; `swell` says how far its skin stands out at a place around it. */
function sections(
  from: number,
  to: number,
  count: number,
  swell: (angle: number) => (around: number) => number,
) {
  return Array.from({ length: count + 1 }, (_, i) => {
    const angle = lerp(from, to, i / count);
    const out = swell(angle);
    return Array.from({ length: 36 }, (_, k) => {
      const around = Math.PI * (1.5 + (2 * k) / 36);
      const more = out(around);
      const radius = RING + (WIDE + more) * Math.cos(around);
      return new Vector3(
        radius * Math.cos(angle),
        radius * Math.sin(angle),
        (THICK + more) * Math.sin(around),
      );
    });
  });
}

/** The four lengths of rope between the bands, each as it hangs over the ring. */
function grabRope(): Vector3[][] {
  const held = (angle: number) => {
    const radius = RING + WIDE + 0.4 * ROPE;
    return new Vector3(radius * Math.cos(angle), radius * Math.sin(angle), 0);
  };
  return BANDS.map((band, i) => {
    const [from, to] = [band + BAND - 0.02, band + Math.PI / 2 - BAND + 0.02];
    const start = Array.from({ length: 29 }, (_, k) => {
      const point = held(lerp(from, to, k / 28)).multiplyScalar(1.01 + 0.03 * Math.sin((Math.PI * k) / 28));
      return point.setZ((i === 0 ? -0.012 : 0.012) * Math.sin((Math.PI * k) / 28));
    });
    return hangRope(start, (RING + WIDE) * (to - from) * SLACK[i], outOfRing);
  });
}

function outOfRing(point: Vector3) {
  const away = Math.hypot(point.x, point.y);
  const [across, through] = [away - RING, point.z];
  const depth = Math.hypot(across / (WIDE + ROPE), through / (THICK + ROPE));
  if (depth >= 1) return;
  const radius = RING + across / depth;
  point.set((point.x / away) * radius, (point.y / away) * radius, through / depth);
}

const NAME = 'SALTMERE';
const TALL = 0.046;

/** The harbour's name over the upper half of the front. */
function letters(x: number, y: number, z: number): number {
  if (z < 0 || y < 0) return 0;
  const along = (Math.PI / 2 - Math.atan2(y, x)) * RING;
  const high = Math.hypot(x, y) - RING;
  const distance = toLetters(NAME, along / TALL + lineWidth(NAME) / 2, high / TALL + 0.5);
  return smoothstep(0.1, 0.07, distance);
}
