import { smoothstep } from '../../../src/math/numbers.ts';
import type { Point } from '../Figure.ts';
import type { Frame } from '../kit/Frame.ts';
import { noise } from '../kit/noise.ts';
import { blendColors, type Color, type Paint, type Part, shade } from '../kit/Part.ts';
import { ellipsoid, union } from '../kit/solids.ts';
import { eyeCentre, type Features } from './head.ts';
import { SIDES, signOf } from './Physique.ts';

const IRIS = 0.54;
const PUPIL = 0.24;
const WHITE: Color = [0.94, 0.92, 0.89];
/** The sky in the moist dome, so that the look stays awake in the shade of a roof. */
const GLINT: Color = [0.93, 0.96, 1];

/** Both eyeballs, with the clear dome before the iris that catches the light. */
export function eyes(features: Features, frame: Frame, iris: Color): Part[] {
  const { eyeRadius } = features;
  const [aside, height, depth] = eyeCentre(features);
  return SIDES.map(side => {
    const centre: Point = [signOf(side) * aside, height, depth];
    // Each looks a little towards its neighbour, at somebody who stands before him.
    const gaze: Point = [centre[0] - 0.05 * signOf(side), height, depth + 0.42 * eyeRadius];
    return {
      name: `eye${side}`,
      frame,
      shape: union([
        { shape: ellipsoid(centre, eyeRadius), width: 0 },
        { shape: ellipsoid(gaze, 0.66 * eyeRadius), width: 0.12 },
      ]),
      cell: 0.1,
      triangles: 320,
      detail: 2.4,
      isHidden: ([, , z]) => z < depth + 0.1,
      side: () => 0,
      paint: ({ at: [x, y] }) => paintEye((x - gaze[0]) / eyeRadius, (y - gaze[1]) / eyeRadius, iris),
    };
  });
}

/** `x` and `y` run from the middle of the iris in radii of the eyeball. */
function paintEye(x: number, y: number, iris: Color): Paint {
  const away = Math.hypot(x, y);
  const angle = Math.atan2(y, x);
  const veins = smoothstep(0.25, 0.6, noise(9 * angle, 3 * away, 1)) * smoothstep(0.6, 0.95, away);
  let color = blendColors(WHITE, [0.8, 0.5, 0.44], 0.3 * smoothstep(0.6, 1, away) + 0.2 * veins);
  const t = away / IRIS;
  // Fibres run from the pupil; light that falls in from above gathers in the lower half.
  const fibres =
    1 + 0.16 * Math.sin(31 * angle + 2 * Math.sin(7 * angle)) + 0.12 * noise(6 * angle, 4 * t, 3);
  const glow = 0.85 + 0.55 * smoothstep(0.3, -0.45, y) * smoothstep(0.45, 0.75, t);
  let colored = shade(iris, fibres * glow);
  colored = blendColors(colored, [0.62, 0.5, 0.3], 0.35 * smoothstep(0.75, 0.5, t));
  colored = blendColors(colored, shade(iris, 0.22), smoothstep(0.78, 1, t));
  color = blendColors(color, colored, smoothstep(1.04, 0.95, t));
  color = blendColors(color, [0.015, 0.015, 0.02], smoothstep(PUPIL + 0.025, PUPIL - 0.02, away));
  // The upper lid shades the ball.
  color = shade(color, 1 - 0.38 * smoothstep(0.2, 0.6, y));
  const glint = smoothstep(0.13, 0.07, Math.hypot(x - 0.17, y - 0.2));
  return { color: blendColors(color, GLINT, 0.9 * glint), roughness: 0.08 };
}
