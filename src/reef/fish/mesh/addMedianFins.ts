/*
 * Turns each fin segment into rays that stand on the body's outline, and has `addFinMembrane`
 * stretch a skin over them. A ray's place along the segment decides its root, length and lean.
 */
import { lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import { type FinSegment, type FishShape, sampleProfile } from '../FishShape.ts';
import { addFinMembrane, pickRays } from './addFinMembrane.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import { type FishBuildOptions, fishDetail } from './fishDetail.ts';
import { fishSection } from './fishSection.ts';

type FinOptions = Required<Pick<FishBuildOptions, 'lod' | 'pose'>>;

/** Ray numbers of a segment start here after those of the one before. */
const IDS_PER_SEGMENT = 40;

/** Adds fins along the back (`side` 1) or the belly (−1). Those of a dead fish fold down. */
export function addMedianFins(
  builder: FishMeshBuilder,
  shape: FishShape,
  segments: readonly FinSegment[],
  side: 1 | -1,
  { lod, pose }: FinOptions,
) {
  const { notches, median } = fishDetail[lod];
  const isDead = pose === 'dead';
  segments.forEach(({ from, to, rays, spiny, height, rake, notch }, segment) => {
    const dorsal = spiny ? FishPart.DORSAL1 : FishPart.DORSAL2;
    const fold = isDead ? (spiny ? 0.42 : 0.22) : 0;
    const shrink = isDead ? (rays > 30 ? 0.85 : 0.95) : 1;
    const finRays = pickRays(rays, median.rays).map(id => {
      // A lone ray stands at the start of the segment, which also avoids dividing by 0.
      const s = rays > 1 ? id / (rays - 1) : 0;
      const u = lerp(from, to, s);
      const section = fishSection(shape, u);
      const bodyHeight = side > 0 ? section.upperHeight : section.lowerHeight;
      // Roots are sunk to 0.9 of the body's height, and the added tenth makes up for what that
      // hides.
      const length = (sampleProfile(height, s) + 0.1 * bodyHeight) * shrink;
      // Folding moves the lean toward 1.45 radians, almost flat: a spiny ray at 0.5 comes to 0.5 +
      // 0.42 × 0.95 = 0.899.
      const lean = lerp(lerp(rake[0], rake[1], s), 1.45, fold);
      const base = [0, side * 0.9 * bodyHeight, 0.5 - u * shape.body] as const;
      const back = length * Math.sin(lean);
      return {
        base,
        tip: [0, base[1] + side * length * Math.cos(lean), base[2] - back] as const,
        from: u * shape.body,
        to: u * shape.body + back,
        id: id + IDS_PER_SEGMENT * segment,
      };
    });
    // Below the belly `spiny` still affects the fold, but the part is the anal fin either way.
    addFinMembrane(builder, side > 0 ? dorsal : FishPart.ANAL, finRays, {
      steps: median.steps,
      notch: notches ? notch : 0,
    });
  });
}
