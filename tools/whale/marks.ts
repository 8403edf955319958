import { clamp, lerp, smoothstep } from '../../src/math/numbers.ts';
import { colour } from '../picture/colour.ts';
import { noise } from '../props/noise.ts';
import type { Canvas, Spot } from './Canvas.ts';
import { dim, tint } from './hide.ts';

const SCAR = colour('969b9b');
const SHELL = colour('aaa592');
const SHELL_MOUTH = colour('2b2825');

/** Metres between the dots of a line. */
const STEP = 0.0015;
const NEIGHBOURS = [-1, 0, 1].flatMap(dx => [-1, 0, 1].map(dy => [dx, dy]));

/** A knob of the head, the size of a fist, that rises out of the skin around it. A hair grows from its middle. */
export function tubercle(canvas: Canvas, spot: Spot, radius: number, height: number) {
  canvas.dab(spot, 4.5 * radius, (texel, x, y) => {
    const uneven = 1 + 0.25 * noise(6 * x + 90 * spot.along, 6 * y, 90 * spot.around);
    const away = Math.hypot(x, y) / (radius * uneven);
    const knob = Math.exp(-(away ** 2.6));
    const hair = smoothstep(0.2, 0.08, away);
    canvas.relief[texel] += height * (0.75 * knob + 0.25 * Math.exp(-((away / 2) ** 2))) - 0.002 * hair;
    dim(canvas, texel, (1 + 0.3 * knob) * (1 - 0.4 * hair));
  });
}

/** A cone of ribbed plates with a dark opening. */
export function barnacle(canvas: Canvas, spot: Spot, radius: number) {
  const turn = 40 * spot.along;
  canvas.dab(spot, 1.4 * radius, (texel, x, y) => {
    const ribs = Math.cos(6 * Math.atan2(y, x) + turn);
    const away = Math.hypot(x, y) / (radius * (1 + 0.08 * ribs));
    const wall = smoothstep(1.1, 0.62, away);
    const opening = smoothstep(0.42, 0.26, away);
    tint(canvas, texel, SHELL, wall * (0.72 + 0.18 * ribs));
    tint(canvas, texel, SHELL_MOUTH, 0.85 * opening);
    canvas.roughness[texel] = lerp(canvas.roughness[texel], 0.85, wall);
    canvas.relief[texel] += 0.55 * radius * (wall - 0.6 * opening);
  });
}

/** What a barnacle leaves behind when it has fallen off. */
export function ringScar(canvas: Canvas, spot: Spot, radius: number, strength: number) {
  canvas.dab(spot, 1.9 * radius, (texel, x, y) => {
    const worn = noise(45 * x, 45 * y, 90 * spot.around);
    const away = Math.hypot(x, y) / radius + 0.35 * worn;
    const ring = smoothstep(0.45, 0.1, Math.abs(away - 1)) * smoothstep(-0.5, 0.3, worn);
    tint(canvas, texel, SCAR, strength * (ring + 0.25 * smoothstep(1, 0.6, away)));
  });
}

export interface Scratch extends Spot {
  /** Radians from the way along the part. */
  direction: number;
  /** Radians by which it turns on its way. */
  bend: number;
  length: number;
  strength: number;
}

/** Thin pale lines, drawn together so that none is broken where it crosses another or itself. */
export function drawScratches(canvas: Canvas, scratches: readonly Scratch[]) {
  const ink = new Float32Array(canvas.relief.length);
  for (const scratch of scratches) draw(canvas, scratch, ink);
  canvas.each(texel => {
    if (ink[texel] > 0) tint(canvas, texel, SCAR, ink[texel]);
  });
}

function draw(
  canvas: Canvas,
  { along, around, direction, bend, length, strength }: Scratch,
  ink: Float32Array,
) {
  for (let way = 0; way < length; way += STEP) {
    const [byAlong, byAround] = canvas.steps(canvas.texelAt({ along, around }));
    const share = way / length;
    const turned = direction + bend * share;
    along += (STEP * Math.cos(turned)) / byAlong.length / (canvas.width - 1);
    around += (STEP * Math.sin(turned)) / byAround.length / (canvas.height - 1);
    if (along <= 0 || along >= 1) return;
    const pressure =
      strength * Math.min(1, 5 * share * (1 - share)) * (0.75 + 0.35 * noise(9 * way, 90 * direction, 0));
    const x = along * (canvas.width - 1);
    const y = around * (canvas.height - 1);
    const [column, row] = [Math.round(x), Math.round(y)];
    for (const [dx, dy] of NEIGHBOURS) {
      if (column + dx < 0 || column + dx >= canvas.width) continue;
      const share = clamp(1.35 - Math.hypot(x - column - dx, y - row - dy), 0, 1);
      for (const texel of canvas.texelsAt(column + dx, row + dy)) {
        ink[texel] = Math.max(ink[texel], pressure * share);
      }
    }
  }
}
