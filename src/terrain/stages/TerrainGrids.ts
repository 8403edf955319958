import type { UpsampledRows } from '../gridFilters.ts';
import type { Noise2D } from '../Noise2D.ts';
import type { TerrainPath } from '../terrainTables.ts';

/** The island's lasting grids, one value per metre, row-major with rows along z. */
export interface TerrainGrids {
  readonly noise: Noise2D;
  readonly noise2: Noise2D;
  readonly noise3: Noise2D;
  readonly heights: Float32Array;
  /** Rock weight, 0..1: the base relief's until the masks are painted, then bare rock. Other masks hold 0..255. */
  readonly rock: Float32Array;
  readonly sand: Uint8Array;
  readonly path: Uint8Array;
  readonly gully: Uint8Array;
  readonly seagrass: Uint8Array;
  readonly rubble: Uint8Array;
  readonly scarp: Uint8Array;
  readonly paths: readonly TerrainPath[];
}

/** What the base relief knows besides height and rock, read row by row while the island is made. */
export interface BaseGrids {
  /** Signed coast distance, negative on land. */
  readonly coast: UpsampledRows;
  /** Beach zone weight, 0..1. */
  readonly beach: UpsampledRows;
  /** What the gully noise added to the mountains. */
  readonly carve: UpsampledRows;
}
