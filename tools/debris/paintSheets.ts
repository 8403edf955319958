/*
 * Paints the sheets of a model into three square maps of one layout and encodes them. Each net
 * goes through two passes: the first asks its sheet for colour, roughness and height at each
 * texel, the second derives normals and occlusion from the heights, which by then are known on all
 * sides. Colours stay as painted until the second pass has shaded them and turns them to sRGB in
 * place. Texels that no net covers are filled before encoding.
 */
import { clamp } from '../../src/math/numbers.ts';
import { toSrgb } from '../picture/colour.ts';
import { encodeJpeg } from '../picture/encodeJpeg.ts';
import { fillGaps } from '../picture/fillGaps.ts';
import type { Net } from './Net.ts';
import type { Finish } from './Sheet.ts';
import { MAP_SIDE } from './sewSheets.ts';

/** Texels painted beyond each border, so that smaller mip levels mix in nothing foreign. */
const MARGIN = 5;
/** Texels to each side over which a hollow is deeper than its surroundings. */
const HOLLOW = 5;

/** The colour, the normals, and occlusion with roughness, as JPEG files. */
export function paintSheets(nets: readonly Net[]): Record<'albedo' | 'normal' | 'arm', Buffer> {
  const count = MAP_SIDE * MAP_SIDE;
  const albedo = new Float32Array(3 * count);
  const normal = albedo.slice();
  const arm = albedo.slice();
  const painted = new Float32Array(count);
  for (const net of nets) paintNet(net, { albedo, normal, arm, painted });
  const finish = (image: Float32Array, quality: number) => {
    fillGaps(image, painted, MAP_SIDE);
    // Clamped before scaling, because a Uint8Array wraps: 1.02 would become 260 and be stored as
    // 4.
    const rgb = Uint8Array.from(image, value => Math.round(255 * clamp(value, 0, 1)));
    return encodeJpeg({ width: MAP_SIDE, height: MAP_SIDE, rgb }, quality);
  };
  return { albedo: finish(albedo, 82), normal: finish(normal, 78), arm: finish(arm, 66) };
}

function paintNet(net: Net, maps: Record<'albedo' | 'normal' | 'arm' | 'painted', Float32Array>) {
  const [left, top, width, height] = net.sheet.area;
  const wide = width + 2 * MARGIN;
  const high = height + 2 * MARGIN;
  const heights = new Float32Array(wide * high);
  // Shares of the sheet at a texel's centre. In the margin they leave 0 to 1: at a width of 400, x
  // = 0 gives -4.5 / 400, about -0.011, so the sheet and the net are asked about places just
  // outside.
  const place = (x: number, y: number) => [(x - MARGIN + 0.5) / width, (y - MARGIN + 0.5) / height] as const;
  // One object serves all texels, so a field that `paint` leaves alone keeps the value of the
  // texel before.
  const finish: Finish = { r: 0, g: 0, b: 0, roughness: 1, height: 0 };
  for (let y = 0; y < high; y++) {
    for (let x = 0; x < wide; x++) {
      const texel = (top - MARGIN + y) * MAP_SIDE + left - MARGIN + x;
      net.sheet.paint(...place(x, y), finish);
      heights[y * wide + x] = finish.height;
      maps.albedo.set([finish.r, finish.g, finish.b], 3 * texel);
      maps.arm[3 * texel + 1] = finish.roughness;
      maps.painted[texel] = 1;
    }
  }
  // Rows first, then columns: two passes of 11 reads each give the mean of a square of 11 by 11.
  const around = blur(blur(heights, wide, 1, HOLLOW), wide, wide, HOLLOW);
  for (let y = 0; y < high; y++) {
    for (let x = 0; x < wide; x++) {
      const texel = (top - MARGIN + y) * MAP_SIDE + left - MARGIN + x;
      const i = y * wide + x;
      const [s, t] = place(x, y);
      const size = net.texelAt(s, t);
      const right = heights[x + 1 < wide ? i + 1 : i] - heights[x > 0 ? i - 1 : i];
      const down = heights[y + 1 < high ? i + wide : i] - heights[y > 0 ? i - wide : i];
      // Heights and `size` share one unit. A rise of 2 over two texels of size 1 gives a slope of
      // -1, which is stored as 0.5 - 0.5 / 1.414 = 0.146.
      const slope = [-right / (2 * size), -down / (2 * size), 1];
      const length = Math.hypot(...slope);
      maps.normal.set(
        slope.map(value => 0.5 + (0.5 * value) / length),
        3 * texel,
      );
      const hollow = clamp((around[i] - heights[i]) / (HOLLOW * size), -0.3, 1);
      // Level and raised places keep full light; a hollow of 0.5 leaves 1 - 0.55 = 0.45.
      const light = clamp(1 - 1.1 * hollow, 0.15, 1);
      maps.arm[3 * texel] = light * net.openAt(s, t);
      // Nobody reads the third channel: between the others it costs least.
      maps.arm[3 * texel + 2] = (maps.arm[3 * texel] + maps.arm[3 * texel + 1]) / 2;
      for (let k = 3 * texel; k < 3 * texel + 3; k++)
        maps.albedo[k] = toSrgb(maps.albedo[k] * (0.45 + 0.55 * light));
    }
  }
}

/** Means over `reach` neighbours each way, `step` apart in the list. */
function blur(values: Float32Array, wide: number, step: number, reach: number): Float32Array {
  const count = step === 1 ? wide : values.length / wide;
  return values.map((_, i) => {
    const at = step === 1 ? i % wide : Math.floor(i / wide);
    let sum = 0;
    // Past either end of a line its last value counts again, so that no read strays into the next
    // row.
    for (let k = -reach; k <= reach; k++) sum += values[i + step * (clamp(at + k, 0, count - 1) - at)];
    return sum / (2 * reach + 1);
  });
}
