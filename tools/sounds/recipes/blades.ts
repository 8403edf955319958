import type { Chance } from '../kit/Chance.ts';
import { through } from '../kit/curves.ts';
import { hill, noise } from '../kit/noise.ts';
import { even, lay, RATE, shape, silence } from '../kit/samples.ts';

/** Touches a second of one blade. More of them blur to a hiss, and a step on grass to a far shot. */
const TOUCHES = 90;

/** Blades of grass bend under the heel, then under the toe, and brush along the shoe as it leaves. */
export function blades(dice: Chance, time: number): Float32Array {
  const out = silence(time);
  const brush = (from: number, to: number, count: number, loud: number) => {
    for (let i = 0; i < count; i++)
      lay(out, dice.between(from, to), blade(dice), loud * dice.octaves(0.2, 1));
  };
  const leaves = dice.around(0.13, 0.12);
  brush(0, 0.08, 16, 1);
  brush(0.08, 0.14, 10, 0.8);
  brush(leaves, leaves + 0.1, 14, 0.6);
  return even(out);
}

/** A swish of a few dry touches in one tone. */
function blade(dice: Chance): Float32Array {
  const lasts = dice.between(0.03, 0.06);
  const tone = dice.octaves(850, 4000);
  const swish = silence(lasts);
  for (let t = dice.wait(TOUCHES); t < lasts; t += dice.wait(TOUCHES)) {
    const touch = noise(Math.round(0.016 * RATE), hill(tone * dice.octaves(0.8, 1.25), 0.55), dice);
    lay(
      swish,
      t,
      shape(touch, age => Math.exp(-age / 0.004)),
      dice.octaves(0.1, 1) * dice.sign(),
    );
  }
  return shape(even(swish), through([0, 0], [0.3 * lasts, 1], [lasts, 0]));
}
