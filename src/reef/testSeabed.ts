import type { ReefTerrain } from './placement/ReefPlacer.ts';

/** A sea floor for stands and tests: as deep (m) as `depthAt` says, and bare. */
export function testSeabed(depthAt: (x: number, z: number) => number): ReefTerrain {
  const heightAt = (x: number, z: number) => -depthAt(x, z);
  return {
    heightAt,
    normalAt: (x, z, out) =>
      out
        .set(heightAt(x - 1, z) - heightAt(x + 1, z), 2, heightAt(x, z - 1) - heightAt(x, z + 1))
        .normalize(),
    seagrass: new Uint8Array(),
    origin: 0,
  };
}
