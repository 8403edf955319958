import type { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import { hardData } from '../../render/kit/vertexData.ts';
import { addLantern, addPostWithArm } from '../props/lamps.ts';
import type { HangingList } from './PierContext.ts';

const { iron } = propPalette;

/** A wooden post whose lantern swings on a chain from its arm. Returns the lantern's live light position. */
export function addHangingLampPost(
  kit: MeshKit,
  hang: () => MeshKit,
  info: HangingList,
  x: number,
  y: number,
  z: number,
  yaw: number,
  height: number,
  seed: number,
): Vector3 {
  kit.pushAt(x, y, z, yaw);
  const arm = addPostWithArm(kit, yaw, height, seed);
  kit.torus('hard', 0, arm - 0.03, 0.6, 0.014, 0.004, {
    radial: 3,
    tubular: 6,
    rx: Math.PI / 2,
    tint: iron,
    data: hardData(seed, 0.35, 0.5, 0.45),
  });
  const pivot = kit.toWorld(0, arm - 0.04, 0.6);
  kit.pop();
  return hangLantern(hang, info, pivot, seed, 1, 0.16);
}

/** Chain and lantern in a kit of their own. Returns the light position that moves with the swing. */
export function hangLantern(
  hang: () => MeshKit,
  info: HangingList,
  pivot: Vector3,
  seed: number,
  scale: number,
  chainLength: number,
): Vector3 {
  const B = hang();
  const { x, y, z } = pivot;
  const links = Math.max(2, Math.round(chainLength / 0.03));
  for (let k = 0; k < links; k++) {
    B.torus('hard', x, y - 0.012 - 0.03 * k, z, 0.012, 0.0032, {
      radial: 3,
      tubular: 6,
      rx: Math.PI / 2,
      ry: k % 2 ? Math.PI / 2 : 0,
      tint: iron,
      data: hardData(seed, 0.3, 0.55, 0.45),
    });
  }
  const live = addLantern(B, x, y - 0.03 * links, z, seed, scale);
  info.hung.push({ B, pivot: pivot.clone(), rest: live.clone(), live });
  return live;
}
