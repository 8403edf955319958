import type { TerrainData } from '../../terrain/TerrainData.ts';
import type { HouseSpec } from '../house/HouseSpec.ts';
import { plaza } from './buildings.ts';

/** Levels the ground under the houses and the plaza. Sheds and stilt houses take it as it is. */
export function levelPads(terrain: TerrainData, houses: readonly HouseSpec[]) {
  for (const { foundation, x, z, yaw, w, d, porch } of houses) {
    if (foundation === 'stilts') continue;
    // A house without a porch still wants a step of ground before its door.
    const front = porch?.depth ?? 1;
    const depth = d + front;
    const px = x + (Math.sin(yaw) * front) / 2;
    const pz = z + (Math.cos(yaw) * front) / 2;
    const height = meanHeight(terrain, px, pz, w / 5, depth / 5);
    terrain.flatten(px, pz, Math.hypot(w, depth) / 2 + 0.3, height, 3.5);
  }
  terrain.flatten(plaza.x, plaza.z, 5.5, meanHeight(terrain, plaza.x, plaza.z, 1, 1), 4);
  terrain.buildMinMax();
}

/** Over five by five points around (x, z). */
function meanHeight(terrain: TerrainData, x: number, z: number, stepX: number, stepZ: number): number {
  let sum = 0;
  for (let i = -2; i <= 2; i++) {
    for (let j = -2; j <= 2; j++) sum += terrain.heightAt(x + i * stepX, z + j * stepZ);
  }
  return sum / 25;
}
