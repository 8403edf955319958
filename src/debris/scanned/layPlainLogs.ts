import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { DebrisKind, debrisData } from '../builders/debrisData.ts';
import { DRIFT_LOGS, driftLogGeometry } from '../builders/driftLog.ts';
import { ScanAssetId, type ScanPlacement, scanAssets } from './scanAssets.ts';

/** Driftwood of the kit's own making where whole models are to lie. */
export function layPlainLogs(kit: MeshKit, placements: readonly ScanPlacement[]) {
  for (const { asset, x, y, z, yaw, pitch, roll, sx, sy, sz, rnd } of placements) {
    if (asset === ScanAssetId.SHELL) continue;
    const [length, height, width] = scanAssets[asset].size;
    const thick = height * sy;
    kit.pushAt(x, y, z, yaw);
    kit.part('nature', driftLogGeometry(Math.floor(DRIFT_LOGS * rnd)), 0, 0, 0, {
      rx: roll,
      rz: pitch,
      sx: length * sx,
      sy: 0.8 * thick,
      sz: 0.8 * width * sz,
      data: debrisData(rnd, DebrisKind.DRIFT, 0.1, Math.max(0.1, thick)),
    });
    kit.pop();
  }
}
