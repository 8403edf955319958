/*
 * Builds a stand of legs, braces and boards, then a tank with a lid in one of two materials, and a
 * downpipe. No frame is pushed, so x, y and z are added to each coordinate. Everything from the
 * tank upward is measured from `foot`, which is also what the caller gets back.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { hardData, type VertexData, woodData } from '../../render/kit/vertexData.ts';

const { galv } = propPalette;
const plastic = hexColor(0x2a2e2c);

const STAND = 1.7;

/** A rainwater tank on a timber stand, of corrugated metal or black plastic. Returns the height of its foot. */
export function addWaterTank(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  seed = 0.5,
  metal = true,
): number {
  const timber = { data: woodData(seed, 0.85) };
  for (const sx of [-0.62, 0.62]) {
    for (const sz of [-0.62, 0.62]) {
      // Legs run from 0.4 below y up to `STAND`, where the boards begin.
      kit.box('wood', x + sx, y + STAND / 2 - 0.2, z + sz, 0.12, STAND + 0.4, 0.12, { ...timber, grain: 1 });
    }
  }
  for (const side of [-0.62, 0.62]) {
    kit.beam('wood', [x - 0.62, y + 0.3, z + side], [x + 0.62, y + 1.5, z + side], 0.04, 0.12, timber);
  }
  for (let k = 0; k < 9; k++) {
    const data = woodData(seed + 0.1 * k, 0.85);
    kit.box('wood', x, y + STAND + 0.02, z - 0.7 + 0.175 * k, 1.5, 0.045, 0.16, { grain: 0, data });
  }

  // The boards' upper face is at `STAND` + 0.0425; the small rest keeps the tank's foot just above
  // it.
  const foot = y + STAND + 0.045;
  if (metal) {
    const sheet = (offset: number, rust: number): VertexData => [seed + offset, rust, 1, 0];
    // The shell needs no top, as the lid covers it.
    const shell = { segs: 20, capTop: false, swapUV: true, tint: galv, data: sheet(0, 0.55) };
    kit.cyl('roofMetal', x, foot, z, 0.6, 0.6, 1.25, shell);
    // The lid's lower radius of 0.62 overhangs the shell by 0.02.
    kit.cyl('roofMetal', x, foot + 1.25, z, 0.08, 0.62, 0.22, {
      segs: 20,
      tint: galv,
      data: sheet(0.5, 0.6),
    });
  } else {
    const look = { segs: 20, tint: plastic, data: hardData(seed, 0, 0, 0.55) };
    kit.cyl('hard', x, foot, z, 0.6, 0.6, 1.25, { ...look, capTop: false });
    kit.cyl('hard', x, foot + 1.25, z, 0.1, 0.6, 0.15, look);
  }
  const pipe = { tint: galv, data: hardData(seed, 0.4, 0.8, 0.4) };
  // Begins inside the shell, whose radius is 0.6, so the pipe's inner end doesn't show.
  kit.rod('hard', [x + 0.5, foot + 0.1, z], [x + 0.8, foot + 0.1, z], 0.03, 0.03, pipe);
  kit.rod('hard', [x + 0.8, foot + 0.1, z], [x + 0.8, y + 0.6, z], 0.03, 0.03, pipe);
  return foot;
}
