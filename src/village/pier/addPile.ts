import { Vector3 } from 'three';
import { propPalette } from '../../render/kit/propColors.ts';
import { hardData, woodData } from '../../render/kit/vertexData.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { pierDims } from './pierDims.ts';
import { freshWood, weatheredTint } from './weatheredWood.ts';

const { iron, rope, ropeDark, rubber } = propPalette;

interface PileOptions {
  r?: number;
  /** A rail or a beam lies on top: no cap. */
  flatTop?: boolean;
}

/** A log rammed into the sea floor. One that ends under the deck may carry what a harbour hangs on its piles. */
export function addPile(ctx: VillageBuildContext, x: number, z: number, top: number, options: PileOptions) {
  const { B, terrain, colliders, rand } = ctx;
  const ground = terrain.heightAt(x, z);
  const bottom = ground - 1.5;
  const r = options.r ?? pierDims.pileR * rand.range(0.84, 1.16);
  const isTall = top > pierDims.deck;
  const data = woodData(rand.next(), rand.range(0.8, 1));
  const lean = isTall ? 0.008 : 0.028;
  const rx = rand.range(-lean, lean);
  const rz = rand.range(-lean, lean);
  // It leans about its top, where it meets the timbers; the foot strays unseen.
  const foot = footOfLeaning(x, top, z, top - bottom, rx, rz);
  B.cyl('wood', foot.x, foot.y, foot.z, r * rand.range(0.86, 0.95), r * 1.06, top - bottom, {
    segs: 10,
    capTop: !isTall || options.flatTop === true,
    rx,
    rz,
    tint: weatheredTint(rand),
    data,
  });
  if (!isTall) {
    if (rand.chance(0.18) && top - ground > 2.5) addSisterPost(ctx, x, z, r, ground, top);
    if (rand.chance(0.1)) addRopeTurns(ctx, x, z, r);
    else if (rand.chance(0.05)) addRubberRing(ctx, x, z, r);
  } else if (!options.flatTop) {
    B.cyl('wood', x, top, z, 0.5 * r, 0.93 * r, 0.07, { segs: 10, tint: weatheredTint(rand), data });
  }
  colliders.addCylinder(x, z, r + 0.02, bottom, top, { tag: 'pile' });
}

/** Where a leaning post starts so that its top stays in place. */
function footOfLeaning(x: number, top: number, z: number, height: number, rx: number, rz: number): Vector3 {
  const up = new Vector3(-Math.sin(rz), Math.cos(rz) * Math.cos(rx), Math.cos(rz) * Math.sin(rx));
  return new Vector3(x, top, z).addScaledVector(up, -height);
}

/** A younger post bolted to a pile that has grown weak. */
function addSisterPost(
  ctx: VillageBuildContext,
  x: number,
  z: number,
  r: number,
  ground: number,
  top: number,
) {
  const { B, rand } = ctx;
  const angle = rand.range(0, 2 * Math.PI);
  const dx = Math.cos(angle);
  const dz = Math.sin(angle);
  const off = r + 0.08;
  const foot = ground - 0.5;
  const head = top - rand.range(0.05, 0.4);
  const rx = rand.range(-0.01, 0.01);
  const rz = rand.range(-0.01, 0.01);
  B.cyl('wood', x + off * dx, foot, z + off * dz, 0.075, 0.085, head - foot, {
    segs: 7,
    rx,
    rz,
    ...freshWood(rand, 0.2, 0.45),
  });
  const reach = (r + 0.18) / 2;
  for (const y of [0.6, head - 0.3]) {
    if (y - foot < 0.2) continue;
    B.rod(
      'hard',
      [x + (off / 2 - reach) * dx, y, z + (off / 2 - reach) * dz],
      [x + (off / 2 + reach) * dx, y, z + (off / 2 + reach) * dz],
      0.012,
      0.012,
      { segs: 5, tint: iron, data: hardData(rand.next(), 0.95, 0.4, 0.7) },
    );
  }
}

function addRopeTurns({ B, rand }: VillageBuildContext, x: number, z: number, r: number) {
  const lowest = rand.range(0.7, 1.4);
  for (let turn = 0; turn < 3; turn++) {
    B.torus('rope', x, lowest + 0.035 * turn, z, r + 0.02, 0.018, {
      radial: 5,
      tubular: 14,
      rx: rand.range(-0.08, 0.08),
      tint: rand.chance(0.5) ? rope : ropeDark,
      data: [rand.next(), 0, 0, 0],
    });
  }
}

/** An old tyre that floats up and down a pile. */
function addRubberRing({ B, rand }: VillageBuildContext, x: number, z: number, r: number) {
  B.torus('hard', x, rand.range(0.3, 0.9), z, r + 0.2, 0.1, {
    radial: 6,
    tubular: 14,
    rx: rand.range(-0.25, 0.25),
    rz: rand.range(-0.2, 0.2),
    tint: rubber,
    data: hardData(rand.next(), 0, 0, 0.85),
  });
}
