/*
 * Builds a slab from two grids of the same size, flesh above and skin below, with rows from the
 * cut behind the head to the tail. Strips along the front and both sides join the grids through
 * vertices they already have. The tail fin then lies flat across the end, its rays spread along x
 * instead of standing upright.
 */
import type { BufferGeometry } from 'three';
import { lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import { addFinMembrane } from './addFinMembrane.ts';
import { FishMeshBuilder } from './FishMeshBuilder.ts';
import { fishSection } from './fishSection.ts';

const DETAIL = [
  { stations: 16, across: 8, tailRays: 13 },
  { stations: 7, across: 4, tailRays: 5 },
] as const;

/** A fish without its head, split along the back and laid open with the flesh up, as it hangs to dry. */
export function buildFilletGeometry(shape: FishShape, { lod = 0 }: { lod?: 0 | 1 } = {}): BufferGeometry {
  const { stations, across, tailRays } = DETAIL[lod];
  const { body } = shape;
  const cut = shape.opercle + 0.02;
  const heightAt = (u: number) => {
    const { upperHeight, lowerHeight } = fishSection(shape, u);
    return upperHeight + lowerHeight;
  };
  /** Half of what was once the way around the body. */
  const openedWidth = (u: number) => {
    // Runs from 0 at the cut to 1 at the tail. The spread falls with it from 0.68 to 0.224 of the
    // body's height at the cut, but the width never drops below 0.55 of the local height.
    const n = (u - cut) / (1 - cut);
    const spread = 0.8 * heightAt(cut) * (1 - 0.72 * n ** 1.1) * (1 - 0.15 * (1 - n) ** 2);
    return Math.max(0.55 * heightAt(u), spread);
  };
  const cupping = (u: number, q: number) => 0.012 * q * q * (1 - 0.5 * u);

  const builder = new FishMeshBuilder();
  const flesh: number[][] = [];
  const skin: number[][] = [];
  for (let e = 0; e <= stations; e++) {
    // The exponent below 1 makes the first step the longest and sets rows closer toward the tail:
    // with 7 stations the first step covers 0.19 of the way instead of 0.14.
    const u = lerp(cut, 1, (e / stations) ** 0.85);
    const width = openedWidth(u);
    const { halfWidth } = fishSection(shape, u);
    const columns = Array.from({ length: 2 * across + 1 }, (_, i) => (i - across) / across);
    const add = (part: number) =>
      columns.map(t => {
        const q = Math.abs(t);
        // Half the slab's thickness. A halfWidth of 0.08 gives a slab 0.04 thick in the middle and
        // 0.01 at the sides; the minimum keeps flesh and skin 0.004 apart where the body is thin.
        const half = Math.max(0.004, 0.5 * halfWidth * (1 - 0.75 * q * q)) / 2;
        // In the front row alone the sides trail behind the middle, by up to 0.04, which rounds
        // the cut.
        const z = 0.5 - u * body - (e ? 0 : 0.04 * q * q);
        const y = cupping(u, q);
        return part === FishPart.FILLET
          ? builder.v(t * width, y + half, z, u * body, part, t, z)
          : builder.v(t * width, y - half, z, u * body, part, q * width, 1 - 2 * q);
      });
    flesh.push(add(FishPart.FILLET));
    skin.push(add(FishPart.BODY));
  }
  builder.rows(flesh);
  // Turned around, so that the skin faces down while the flesh faces up.
  builder.rows(skin.map(row => row.toReversed()));
  // The cut edges are flesh, so its vertices come first. Toward the tail the fin covers the edge.
  const edge = (grid: readonly number[][], at: number) => grid.map(row => row[at]);
  builder.rows([flesh[0].toReversed(), skin[0].toReversed()]);
  builder.rows([edge(flesh, 0), edge(skin, 0)]);
  builder.rows([edge(flesh, 2 * across).reverse(), edge(skin, 2 * across).reverse()]);

  const z = 0.5 - body + 0.01;
  const root = 0.9 * openedWidth(1);
  const { caudal } = shape;
  const isBlunt = caudal.shape === 'rounded' || caudal.shape === 'truncate';
  const rays = Array.from({ length: tailRays }, (_, id) => {
    const t = (2 * id) / (tailRays - 1) - 1;
    const n = Math.abs(t);
    const length = 0.9 * caudal.len * (isBlunt ? 1 - 0.2 * t * t : lerp(caudal.fork, 1, n ** 1.3));
    // The root takes the same curve as the last row, so the fin starts between flesh and skin.
    const y = cupping(1, n);
    return {
      base: [root * t, y, z] as const,
      tip: [0.8 * caudal.span * t, y + 0.004, z - length] as const,
      from: body,
      to: body + length,
      id,
    };
  });
  addFinMembrane(builder, FishPart.CAUDAL, rays, { steps: 1, notch: 0.08 });
  return builder.build();
}
