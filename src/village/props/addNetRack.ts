/*
 * Builds two posts with a level pole between them and drapes a net over it, with floats along both
 * hems. The frame is pushed at height 0, so ground heights enter the coordinates directly instead
 * of through the frame. The net is one grid whose rows run from one hem up, over the pole and down
 * to the other hem: `hang` shapes the sides and `bend` the part on the pole. Net, vertex data and
 * floats are all measured from `top`.
 */
import { clamp } from '../../math/numbers.ts';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { type GridVertex, gridShape } from '../../render/kit/shapes/gridShape.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import { addBuoy } from './buoys.ts';

const twine = hexColor(0x3f6f5f);

const DROP = 1.6;
/** Radius at which the net lies over the pole. */
const OVER_POLE = 0.046;

/** A net hung over a pole to dry, along x. `groundAt` answers in the rack's own frame, turned but not raised. */
export function addNetRack(
  kit: MeshKit,
  x: number,
  groundY: number,
  z: number,
  yaw: number,
  width = 3.2,
  color: Rgb = twine,
  seed = 0.5,
  groundAt?: (x: number, z: number) => number,
) {
  kit.pushAt(x, 0, z, yaw);
  const ends = [-width / 2, width / 2];
  // Each post asks for its own ground; without `groundAt` both stand at `groundY`.
  const grounds = ends.map(end => groundAt?.(end, 0) ?? groundY);
  const posts = { data: woodData(seed, 0.85) };
  ends.forEach((end, k) => {
    // Sunk by 0.4, a post of 2.4 ends 2 above its ground.
    kit.cyl('wood', end, grounds[k] - 0.4, 0, 0.055, 0.065, 2.4, { ...posts, segs: 6 });
    kit.box('wood', end, grounds[k] + 1.93, 0, 0.08, 0.08, 0.6, { ...posts, grain: 2 });
  });
  // The mean of both grounds keeps the pole level even if the posts stand at different heights.
  const ground = (grounds[0] + grounds[1]) / 2;
  const reach = width / 2 + 0.2;
  kit.rod('wood', [-reach, ground + 2, 0], [reach, ground + 2, 0], 0.04, 0.04, {
    capBot: true,
    data: woodData(seed + 0.3, 0.8),
  });

  const top = ground + 2.04;
  // `a` runs along the pole and `v` across the net: 0 and 1 are the hems, 0.5 the pole. At v =
  // 0.25 `down` is 0.5, so the net is about 0.8 below the top. Billow grows with `down`, which
  // keeps the net steady near the pole.
  const hang = (a: number, v: number): GridVertex => {
    const side = v < 0.5 ? 1 : -1;
    const down = 2 * Math.abs(v - 0.5);
    const billow = 0.04 * Math.sin(23 * a + 3 * v) + 0.05 * Math.sin(7.3 * a);
    const along = (a - 0.5) * (width - 0.3);
    const height = top - DROP * down + 0.1 * down * Math.sin(Math.PI * a);
    const out = 0.04 + 0.22 * down + billow * down;
    return { p: [along, height, side * out], n: [0, 0.2, side], uv: [along, 2 * DROP * v] };
  };
  /** `angle` from one side of the pole over its top to the other. */
  const bend = (a: number, angle: number): GridVertex => {
    const along = (a - 0.5) * (width - 0.3);
    const [y, z] = [Math.sin(angle), Math.cos(angle)];
    // Continues the sides' texture by arc length; at the top of the pole it is `DROP`, the value
    // `hang` would give at v = 0.5.
    const v = DROP + OVER_POLE * (angle - Math.PI / 2);
    return { p: [along, ground + 2 + OVER_POLE * y, OVER_POLE * z], n: [0, y, z], uv: [along, v] };
  };
  // Six rows down each side, five over the pole.
  const net = gridShape(18, 16, (i, j) => {
    if (j < 6) return hang(i / 18, j / 12);
    // Rows 6 to 10 go over the pole in steps of 45 degrees. Row 11 resumes at v = 7/12, mirroring
    // row 5 at 5/12.
    return j > 10 ? hang(i / 18, (j - 4) / 12) : bend(i / 18, ((j - 6) * Math.PI) / 4);
  });
  kit.part('net', net, 0, 0, 0, {
    tint: color,
    // The second value rises from 0 at the pole to 0.8 at the hem. The clamp matters on the pole,
    // where the net rises slightly above `top`.
    data: (_x, y) => [seed, 0.8 * clamp((top - y) / DROP, 0, 1), 0.045, 0],
  });
  for (const side of [-1, 1]) {
    for (let k = 0; k < 5; k++) {
      const along = ((k + 0.5) / 5 - 0.5) * (width - 0.4);
      const { orange } = propPalette;
      // A float is 0.2 tall, so from 1.66 below the top it spans the hem, which lies 1.5 to 1.6
      // below.
      addBuoy(kit, along, top - 1.66, 0.27 * side, orange, orange, 2, seed + 0.1 * k, { rx: 0.2 * side });
    }
  }
  kit.pop();
}
