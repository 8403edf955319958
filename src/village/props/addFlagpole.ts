/*
 * Draws a pole with a brass knob and a tapering pennant. Pole and knob follow the kit's frame, but
 * the pennant is only placed by it and keeps the world's axes.
 */
import { Matrix4 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import { gridShape } from '../../render/kit/shapes/gridShape.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';

const LENGTH = 1.3;
const HOIST = 0.55;

/** A pole with a pennant, which its material lets stream with the wind. */
export function addFlagpole(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  height = 5,
  color: Rgb = propPalette.red,
  seed = 0.5,
) {
  const { white, brass } = propPalette;
  // Starts 0.3 below y and is 0.3 longer, so its top stays at y + height, where the knob sits.
  kit.cyl('wood', x, y - 0.3, z, 0.035, 0.06, height + 0.3, {
    segs: 7,
    tint: white,
    data: woodData(seed, 0.6, 0.6),
  });
  kit.lathe(
    'hard',
    x,
    y + height,
    z,
    [
      [0, 0],
      [0.05, 0.02],
      [0.05, 0.06],
      [0, 0.09],
    ],
    { segs: 8, tint: brass, data: hardData(seed, 0.2, 0.9, 0.35) },
  );

  const flag = gridShape(10, 3, (i, j) => {
    const out = (LENGTH * i) / 10;
    // Tapers from 0.55 at the pole to a quarter of that, 0.1375, at the tip.
    const tall = HOIST * (1 - (0.75 * i) / 10);
    return { p: [out, (0.5 - j / 3) * tall, 0], n: [0, 0, 1], uv: [out, (tall * j) / 3] };
  });
  // Along the world's axes whatever the kit's frame: the wind knows no other.
  const pole = kit.toWorld(x, y + height - 0.1 - HOIST / 2, z);
  // The inverse cancels the current frame. `pole` has to be computed before this, while the frame
  // still applies.
  kit.push(kit.frame.clone().invert());
  kit.add('flag', flag, new Matrix4().setPosition(pole), color, out => [seed, out, pole.x, pole.z]);
  kit.pop();
}
