/*
 * Builds driftwood from the mesh kit out of the same placements that the scanned models use. A
 * trunk becomes one of the kit's drift logs, another piece of wood becomes three tapered limbs,
 * and shells are left out. The limbs are made once, when the module loads, and shared by all
 * placements.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import type { Rgb } from '../../render/kit/propColors.ts';
import { DebrisKind, debrisData } from '../builders/debrisData.ts';
import { DRIFT_LOGS, driftLogGeometry } from '../builders/driftLog.ts';
import { taperedTube } from '../builders/loftRings.ts';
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
  // The radius falls evenly to 0.4 of its start: the main limb goes from 0.045 to 0.018 over its
  // five points.
  return taperedTube(
    path,
    path.map((_, k) => radius * (1 - (0.6 * k) / (path.length - 1))),
    7,
  );
});

/** Driftwood of the kit's own making where whole models are to lie. */
export function layPlainLogs(kit: MeshKit, placements: readonly ScanPlacement[]) {
  for (const { asset, x, y, z, yaw, pitch, roll, sx, sy, sz, rnd } of placements) {
    // Leaving here, before the push, keeps the kit's pushes and pops in pairs.
    if (asset === ScanAssetId.SHELL) continue;
    const [length, height, width] = scanAssets[asset].size;
    const isTrunk = asset === ScanAssetId.TRUNK;
    const thick = height * sy;
    const look = {
      tint: WEATHERED,
      data: debrisData(rnd, DebrisKind.DRIFT, 0.1, isTrunk ? Math.max(0.1, thick) : 0.09),
    };
    // The push carries place and yaw, and the part itself takes roll and pitch.
    kit.pushAt(x, y, z, yaw);
    if (isTrunk) {
      const scale = { sx: length * sx, sy: 0.8 * thick, sz: 0.8 * width * sz };
      // This picks a log by the placement's own random number, so a piece keeps its shape. It
      // needs rnd below 1 to stay under DRIFT_LOGS.
      const shape = driftLogGeometry(Math.floor(DRIFT_LOGS * rnd));
      kit.part('nature', shape, 0, 0, 0, { ...look, ...scale, rx: roll, rz: pitch });
    } else {
      // The limbs are modelled at length 1 in true proportion, so all three axes scale by the
      // length and the model's height and width play no part.
      const scale = { sx: length * sx, sy: length * sy, sz: length * sz };
      for (const limb of LIMBS) kit.part('nature', limb, 0, 0, 0, { ...look, ...scale, rx: roll, rz: pitch });
    }
    kit.pop();
  }
}
