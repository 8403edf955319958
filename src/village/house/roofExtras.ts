/*
 * Adds what stands on or beside a finished roof: stovepipe, chimney, antenna, and a gutter with
 * its rain barrel. Each function works from the roof's ridge, slope and eave, and swaps its axes
 * when the ridge does not run along the front. Meshes are placed in the house's own axes, while
 * the barrel and its collider need world positions.
 */
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import type { House } from './House.ts';

const SOOT = hexColor(0x3a3632);
const RUBBLE = hexColor(0xd8d0c0);
const CAPSTONE = hexColor(0xc8c0b0);
const CHIMNEY_POT = hexColor(0xa86a4a);

export function addStovepipe({ kit, rand, spec, roof }: House) {
  const { w, d } = spec;
  const [x, z] = roof.ridgeAlongFront ? [0.22 * w, -0.22 * d] : [-0.22 * w, 0.18 * d];
  // The roof falls by its slope for every metre away from the ridge: 1.1 m off at a slope of 0.5
  // lies 0.55 below it.
  const roofY = roof.ridgeY - Math.abs(roof.ridgeAlongFront ? z : x) * roof.slope;
  const top = roof.ridgeY + 0.7;
  // Made once, so pipe, hat and collar share one random value; the antenna and gutter draw anew
  // for each part.
  const iron = { tint: SOOT, data: hardData(rand.next(), 0.75, 0.6, 0.55) };
  // Starts 0.3 below the roof's surface, so that no gap shows on the downhill side.
  kit.cyl('hard', x, roofY - 0.3, z, 0.08, 0.08, top - roofY + 0.3, { segs: 10, capTop: false, ...iron });
  kit.cyl('hard', x, top + 0.02, z, 0.02, 0.2, 0.14, { segs: 10, capBot: true, ...iron });
  kit.cyl('hard', x, roofY - 0.02, z, 0.1, 0.2, 0.08, { segs: 10, ...iron });
}

/** A stone chimney outside one of the side walls. */
export function addChimney({ kit, rand, frame, spec, roof }: House, side: number) {
  // Half the stack's width of 0.72 is 0.36, so its inner face touches the wall: for w = 4 it spans
  // 2 to 2.72.
  const x = side * (spec.w / 2 + 0.36);
  const z = roof.ridgeAlongFront ? 0 : -spec.d / 4;
  const bottom = frame.gAt(x, z) - 0.3;
  const top = roof.ridgeY + (roof.form === 'gable' ? 0.7 : 0.3);
  const middle = (bottom + top) / 2;
  // Courses lie level: the grain runs across, not up the stack.
  kit.box('stone', x, middle, z, 0.72, top - bottom, 0.82, {
    grain: 2,
    tint: RUBBLE,
    data: [rand.next(), 2, 0, 0],
  });
  kit.box('stone', x, top + 0.04, z, 0.84, 0.08, 0.94, {
    grain: 2,
    tint: CAPSTONE,
    data: [rand.next(), 0, 0, 0],
  });
  kit.cyl('stone', x, top + 0.08, z, 0.1, 0.12, 0.3, {
    segs: 8,
    tint: CHIMNEY_POT,
    data: [rand.next(), 1, 0, 0],
  });
  // Covers the stack alone; capstone and pot lie above it.
  frame.addBoxL(x, middle, z, 0.36, (top - bottom) / 2, 0.41, { tag: 'chimney' });
}

export function addAntenna({ kit, rand, spec, roof }: House) {
  const [x, z] = roof.ridgeAlongFront ? [-0.3 * spec.w, 0] : [0, -0.3 * spec.d];
  const foot = roof.ridgeY;
  const metal = () => ({ tint: propPalette.galv, data: hardData(rand.next(), 0.5, 0.8, 0.4) });
  // The mast's tip lies 2.4 above the ridge, clear of the boom at 2.25.
  kit.cyl('hard', x, foot - 0.1, z, 0.02, 0.025, 2.5, { segs: 6, ...metal() });
  for (const [height, length] of [
    [2.2, 1.2],
    [1.9, 1],
    [1.6, 0.8],
  ]) {
    const y = foot + height;
    kit.rod('hard', [x, y, z - length / 2], [x, y, z + length / 2], 0.008, 0.008, { segs: 4, ...metal() });
  }
  const boom = foot + 2.25;
  kit.rod('hard', [x, boom, z], [x + 0.9, boom, z], 0.012, 0.012, metal());
}

/** A gutter along the back eave, its pipe, and the barrel that catches the rain. */
export function addGutter({ ctx, kit, rand, frame, roof }: House) {
  // Returns before anything is drawn from the random stream, so such a roof leaves the later draws
  // unchanged.
  if (roof.thatch || !roof.ridgeAlongFront) return;
  const y = roof.eaveY - 0.12;
  const z = -(roof.halfZ + 0.06);
  const end = roof.halfX - 0.1;
  const metal = () => ({ tint: propPalette.galv, data: hardData(rand.next(), 0.55, 0.8, 0.4) });
  kit.rod('hard', [-end, y, z], [end, y, z], 0.06, 0.06, { segs: 8, capBot: true, ...metal() });

  const pipeX = roof.halfX - 0.25;
  const ground = frame.gAt(pipeX, z);
  // The pipe ends 0.95 above the ground, just over the barrel's collider, which stops at 0.9.
  kit.rod('hard', [pipeX, y, z], [pipeX, ground + 0.95, z], 0.04, 0.04, metal());
  const barrel = frame.toW(pipeX, z - 0.05);
  // Taken under the barrel's own middle, 0.05 further out than the pipe, and sunk 2 cm so that it
  // does not hover.
  const stands = ctx.terrain.heightAt(barrel.x, barrel.z) - 0.02;
  ctx.inst.add('barrel', barrel.x, stands, barrel.z, rand.range(0, 6), [0.9, 0.85, 0.8]);
  ctx.colliders.addCylinder(barrel.x, barrel.z, 0.32, ground - 0.1, ground + 0.9, { tag: 'barrel' });
}
