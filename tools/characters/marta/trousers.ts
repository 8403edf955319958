/*
 * Builds the trousers from the thickened trunk, two legs and a rolled cuff on each, then paints
 * them as washed denim. The cuffs follow the line from knee to ankle, so they stay on the legs if
 * the build changes. Faces covered by the apron or lying inside the body are marked as hidden.
 */
import { smoothstep } from '../../../src/math/numbers.ts';
import { mirror, SIDES } from '../anatomy/Physique.ts';
import { torso } from '../anatomy/torso.ts';
import type { Point } from '../Figure.ts';
import { mix } from '../kit/Frame.ts';
import { layeredNoise } from '../kit/noise.ts';
import { blendColors, type Color, type Part, type Spot, shade } from '../kit/Part.ts';
import { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { capsule, thickened, tube } from '../kit/solids.ts';
import { addLegs } from '../wardrobe/trouserLegs.ts';
import { PHYSIQUE } from './build.ts';

const INDIGO: Color = [0.13, 0.17, 0.26];
const WASHED: Color = [0.34, 0.41, 0.5];
/** The cloth's other side, which the rolled hems show. */
const INSIDE: Color = [0.52, 0.57, 0.62];

const WAIST = 104;
/**
 * Heights of the cuff's lower and upper edge. The legs end at the lower one, and the paint changes
 * at the upper one.
 */
const CUFF = { low: 26, high: 32.5 };

const trunk = torso(PHYSIQUE);

/** Work trousers, their hems rolled up over the boots. */
export const trousers: Part = {
  name: 'trousers',
  shape: trousersShape(),
  cell: 0.36,
  triangles: 2600,
  detail: 0.75,
  isHidden: ([x, y, z]) => isUnderApron(x, y, z) || (y > 78 && trunk.distance(x, y, z) < -0.5) || y > 103.4,
  side: ([, , z]) => (z > -0.5 ? 0 : 1),
  relief: ({ across, along, at }) => 0.012 * Math.sin((across + along) * 16) - 0.06 * seams(at),
  paint,
};

/**
 * Stays inside the apron's edges, so that its folds don't uncover a hole: the apron hangs down to
 * 57 and is at least 16.8 wide to each side up to height 95.
 */
function isUnderApron(x: number, y: number, z: number): boolean {
  return y > 62 && z > 4 && Math.abs(x) < 13;
}

function trousersShape(): Shape {
  const cloth = new Sculpture().add(thickened(trunk, 0.9)).keep((_, y) => y - WAIST, 0.7);
  // The legs are added to the cloth in place; nothing is returned to catch here.
  addLegs(cloth, PHYSIQUE, { loose: 1, hem: CUFF.low });
  const { knee, ankle, leg } = PHYSIQUE;
  for (const side of SIDES) {
    // Turns a height into a point on the shin: with the knee at 49 and the ankle at 9, height 29
    // is exactly halfway.
    const at = (height: number) => mirror(mix(knee, ankle, (knee[1] - height) / (knee[1] - ankle[1])), side);
    // The capsule reaches 6 beyond the cuff at both ends, so the cuts at its edges meet the
    // straight part and not the rounded caps.
    const roll = capsule(at(CUFF.high + 6), at(CUFF.low - 6), leg[2] + 2.7, leg[2] + 2.9);
    // The ring cut at 29.2, near the middle, leaves a groove between two turns of cloth.
    const cuff = new Sculpture()
      .add(roll)
      .keep((_, y) => y - CUFF.high, 0.9)
      .keep((_, y) => CUFF.low - y, 0.9)
      .cut(tube(ringRound(at(29.2), leg[2] + 3), 0.3), 0.8);
    cloth.add(cuff, 0.3);
  }
  return cloth;
}

function ringRound([x, y, z]: Point, radius: number): Point[] {
  // The last of the 21 points is a full turn from the first, which closes the ring.
  return Array.from({ length: 21 }, (_, i) => {
    const angle = (i * Math.PI) / 10;
    // Rolled by hand, it is never level.
    return [x + radius * Math.sin(angle), y + 0.5 * Math.sin(angle + 1), z + radius * Math.cos(angle)];
  });
}

/** 1 on the seam along the outer side of each leg, and in the middle behind. */
function seams([x, y, z]: Point): number {
  // 9 stands for far away: it is well beyond the 0.28 at which a seam fades out, so it yields 0.
  const outer = Math.abs(x) > 9 ? Math.abs(z + 0.5) : 9;
  const middle = z < -4 && y > 78 ? Math.abs(x) : 9;
  return smoothstep(0.28, 0.08, Math.min(outer, middle));
}

function paint({ at, across, along, hollow }: Spot) {
  const [x, y, z] = at;
  // The same wave as in the relief, so light threads and raised threads coincide.
  const twill = Math.sin((across + along) * 16);
  const cloud = layeredNoise(x / 6, y / 9, z / 6);
  // Knees and seat are bleached, and so is every ridge.
  const knee = Math.exp(-(((y - 49) / 9) ** 2)) * smoothstep(0, 6, z);
  const seat = Math.exp(-(((y - 88) / 9) ** 2)) * smoothstep(-6, -11, z);
  let color = blendColors(INDIGO, WASHED, 0.3 + 0.25 * cloud + 0.35 * (knee + seat) - 0.7 * hollow);
  if (y < CUFF.high + 0.1) {
    // Below 31.6 the cuff shows the cloth's inside; over its top edge that blends into the outer
    // colour.
    const isOutside = smoothstep(CUFF.high - 0.9, CUFF.high + 0.2, y);
    color = blendColors(blendColors(INSIDE, WASHED, 0.3 + 0.4 * cloud), color, isOutside);
  }
  return { color: shade(color, (1 + 0.06 * twill) * (1 - 0.45 * Math.max(0, hollow))), roughness: 0.9 };
}
