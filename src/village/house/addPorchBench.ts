/*
 * Builds a bench from two seat boards, two side panels and a leaning back on two uprights, then
 * adds one box as its collider.
 */
import { woodData } from '../../render/kit/vertexData.ts';
import type { House } from './House.ts';

/**
 * Negative turns about x tip the top toward -z, away from the sitter. Back and uprights share the
 * angle to stay parallel.
 */
const LEAN = -0.12;

/** A bench in the house's accent colour that stands on (x, y, z) and looks to +z. */
export function addPorchBench({ kit, rand, style, frame }: House, x: number, y: number, z: number) {
  // A function, so that each board draws its own seed.
  const painted = () => ({
    tint: style.accent,
    data: woodData(rand.next(), 0.8, 0.8 * style.trimPaint),
  });
  for (const dz of [-0.06, 0.07]) {
    kit.box('wood', x, y + 0.43, z + dz, 1.3, 0.035, 0.11, { grain: 0, ...painted() });
  }
  for (const dx of [-0.55, 0.55]) {
    kit.box('wood', x + dx, y + 0.21, z, 0.06, 0.42, 0.3, { grain: 1, ...painted() });
  }
  kit.box('wood', x, y + 0.72, z - 0.17, 1.3, 0.12, 0.03, { grain: 0, rx: LEAN, ...painted() });
  for (const dx of [-0.55, 0.55]) {
    kit.box('wood', x + dx, y + 0.6, z - 0.15, 0.05, 0.36, 0.03, { grain: 1, rx: LEAN, ...painted() });
  }
  frame.addBoxL(x, y + 0.4, z, 0.65, 0.4, 0.18, { tag: 'bench' });
}
