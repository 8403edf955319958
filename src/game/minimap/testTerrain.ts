import { TERRAIN_RES } from '../../terrain/WorldLayout.ts';
import type { MapTerrain } from './MapPainter.ts';

/** Ground of one kind, whose heights come from a function. */
export function plainMapTerrain(heightAt: MapTerrain['heightAt']): MapTerrain {
  const none = new Uint8Array(TERRAIN_RES ** 2);
  return {
    heightAt,
    origin: -TERRAIN_RES / 2,
    texel: 1,
    res: TERRAIN_RES,
    pads: [],
    rock: new Float32Array(TERRAIN_RES ** 2),
    sand: none,
    path: none,
    scarp: none,
    seagrass: none,
    rubble: none,
  };
}
