/*
 * Builds driftwood and shells from the mesh kit out of the placements of the scanned models, at
 * the sizes that those models have. Each placement sets up its frame on the kit's stack, adds its
 * parts in that frame and takes it down again. The branch limbs are made once and reused.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import { DebrisKind, debrisData } from '../builders/debrisData.ts';
import { DRIFT_LOGS, driftLogGeometry } from '../builders/driftLog.ts';
import { taperedTube } from '../builders/loftRings.ts';
import { turbanGeometry } from '../builders/shell.ts';
import { ScanAssetId, type ScanPlacement, scanAssets } from './scanAssets.ts';

const WEATHERED: Rgb = [0.86, 0.82, 0.77];

/** A forked branch, 1 long: the points of its limbs, and how thick they start. */
const LIMBS = (
  [
    [
      0.045,
      [-0.5, -0.17, 0.03],
      [-0.2, 0.01, 0.06],
      [0.08, 0.03, -0.03],
      [0.32, -0.1, 0.02],
      [0.5, -0.2, 0.1],
    ],
    [0.03, [-0.2, 0.01, 0.06], [-0.02, 0.1, 0.18], [0.12, 0.05, 0.3], [0.3, 0.1, 0.36]],
    [0.026, [0.08, 0.03, -0.03], [0.2, 0.02, -0.16], [0.36, -0.12, -0.24], [0.44, -0.2, -0.34]],
  ] as const
).map(([radius, ...points]) => {
  const path = points.map(point => new Vector3(...point));
  // Each point's radius depends on its place in the list: in a limb of four points that starts at
  // 0.03 they are 0.03, 0.024, 0.018 and 0.012.
  return taperedTube(
    path,
    path.map((_, k) => radius * (1 - (0.6 * k) / (path.length - 1))),
    7,
  );
});

/** Driftwood and conches of the kit's own making, where those of the models are to lie. */
export function layPlainModels(kit: MeshKit, placements: readonly ScanPlacement[]) {
  for (const { asset, x, y, z, yaw, pitch, roll, sx, sy, sz, rnd } of placements) {
    const [length, height, width] = scanAssets[asset].size;
    // Two frames, so that the piece is rolled and pitched within the frame that is already placed
    // and turned by yaw. Both are popped at the end of the loop.
    kit.pushAt(x, y, z, yaw).pushAt(0, 0, 0, 0, roll, pitch);
    if (asset === ScanAssetId.SHELL) {
      // A quarter turn lays the shell's upright axis along the length, starting from half a length
      // out so that it runs back across the middle.
      kit.pushAt(length / 2, 0, 0, 0, 0, Math.PI / 2);
      const data = debrisData(rnd, DebrisKind.SHELL, 1 + rnd, length);
      // The quarter turn swaps two axes: the geometry's y takes the length and its x the height.
      const scale = { sx: height * sy * 1.4, sy: length * sx, sz: width * sz };
      kit.part('nature', turbanGeometry(), 0, 0, 0, { ...scale, data });
      // Takes off the shell's own third frame. Without it the two pops below would leave one
      // behind, and the next piece would be laid inside it.
      kit.pop();
    } else if (asset === ScanAssetId.TRUNK) {
      const thick = height * sy;
      // The log's index comes from rnd, which has to stay below 1 to keep it under DRIFT_LOGS.
      kit.part('nature', driftLogGeometry(Math.floor(DRIFT_LOGS * rnd)), 0, 0, 0, {
        sx: length * sx,
        sy: 0.8 * thick,
        sz: 0.8 * width * sz,
        tint: WEATHERED,
        data: debrisData(rnd, DebrisKind.DRIFT, 0.1, Math.max(0.1, thick)),
      });
    } else {
      const look = { tint: WEATHERED, data: debrisData(rnd, DebrisKind.DRIFT, 0.1, 0.09) };
      // One factor for the three axes keeps the limbs' proportions, apart from the placement's own
      // scale.
      const scale = { sx: length * sx, sy: length * sy, sz: length * sz };
      for (const limb of LIMBS) kit.part('nature', limb, 0, 0, 0, { ...look, ...scale });
    }
    kit.pop().pop();
  }
}
