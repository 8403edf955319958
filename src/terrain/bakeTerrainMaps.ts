import type { TerrainData } from './TerrainData.ts';

/** The images from which shaders read the ground, four bytes per texel. */
export interface TerrainMapBake {
  /** Normal x and z, bare rock, openness to the sky. */
  normal: Uint8Array;
  /** Sand, worn ground, gully or seagrass, rubble or beach scarp. */
  splat: Uint8Array;
  /** Milliseconds. */
  ms: { ao: number; maps: number };
}

const AO_DIRECTIONS = 8;
const AO_DISTANCES = [4, 8, 13, 19, 27, 38, 52, 72, 100];
/** Occlusion is traced on cells of this many texels. */
const AO_CELL = 4;
/** Deeper ground is taken as open. */
const AO_FLOOR = -25;
/** Worn ground round a building never looks like a path. */
const PAD_WEAR = 150;

export function bakeTerrainMaps(terrain: TerrainData): TerrainMapBake {
  const start = performance.now();
  const occlusion = traceOcclusion(meanHeights(terrain, AO_CELL), terrain.res / AO_CELL);
  const traced = performance.now();
  const normal = bakeNormals(terrain, occlusion);
  const splat = bakeSplat(terrain);
  wearPads(terrain, splat);
  return { normal, splat, ms: { ao: traced - start, maps: performance.now() - traced } };
}

/** The mean height of each block of `cell` × `cell` texels. */
export function meanHeights({ heights, res }: TerrainData, cell: number): Float32Array {
  const side = res / cell;
  const mean = new Float32Array(side * side);
  for (let j = 0; j < side; j++) {
    for (let i = 0; i < side; i++) {
      let sum = 0;
      for (let row = 0; row < cell; row++) {
        const at = (j * cell + row) * res + i * cell;
        for (let column = 0; column < cell; column++) sum += heights[at + column];
      }
      mean[j * side + i] = sum / (cell * cell);
    }
  }
  return mean;
}

/** How open each cell is to the sky: the mean squared cosine of its horizon's height in eight directions. */
function traceOcclusion(heights: Float32Array, side: number): Float32Array {
  const occlusion = new Float32Array(side * side).fill(1);
  const rays = Array.from({ length: AO_DIRECTIONS }, (_, k) => {
    const angle = ((k + 0.5) / AO_DIRECTIONS) * Math.PI * 2;
    const cells = (r: number) => Math.floor(r / AO_CELL + 0.5);
    return {
      columns: Int32Array.from(AO_DISTANCES, r => cells(Math.cos(angle) * r)),
      rows: Int32Array.from(AO_DISTANCES, r => cells(Math.sin(angle) * r)),
    };
  });
  for (let j = 1; j < side - 1; j++) {
    for (let i = 1; i < side - 1; i++) {
      const h = heights[j * side + i];
      if (h < AO_FLOOR) continue;
      let open = 0;
      for (const { columns, rows } of rays) {
        let steepest = 0;
        for (let k = 0; k < AO_DISTANCES.length; k++) {
          const column = i + columns[k];
          const row = j + rows[k];
          if (column < 0 || row < 0 || column >= side || row >= side) break;
          const tangent = (heights[row * side + column] - h - 0.3) / AO_DISTANCES[k];
          if (tangent > steepest) steepest = tangent;
        }
        open += 1 / (1 + steepest * steepest);
      }
      occlusion[j * side + i] = open / AO_DIRECTIONS;
    }
  }
  return occlusion;
}

function bakeNormals({ heights, rock, res, texel }: TerrainData, occlusion: Float32Array): Uint8Array {
  const side = res / AO_CELL;
  const normal = new Uint8Array(res * res * 4);
  const last = res - 1;
  const occlusionRow = new Float64Array(side + 1);
  for (let j = 0; j < res; j++) {
    const v = Math.min(side - 1.001, Math.max(0, (j + 0.5) / AO_CELL - 0.5));
    const from = Math.floor(v) * side;
    for (let i = 0; i < side; i++) {
      occlusionRow[i] = occlusion[from + i] * (1 - (v % 1)) + occlusion[from + side + i] * (v % 1);
    }
    const row = j * res;
    const up = Math.max(0, j - 1) * res;
    const down = Math.min(last, j + 1) * res;
    const up2 = Math.max(0, j - 2) * res;
    const down2 = Math.min(last, j + 2) * res;
    for (let i = 0; i < res; i++) {
      const left = i > 0 ? i - 1 : 0;
      const right = i < last ? i + 1 : last;
      const gx = (heights[row + right] - heights[row + left]) / (2 * texel);
      const gz = (heights[down + i] - heights[up + i]) / (2 * texel);
      const scale = 127.5 / Math.sqrt(gx * gx + 1 + gz * gz);

      const around =
        heights[row + (i > 1 ? i - 2 : 0)] +
        heights[row + (i < last - 1 ? i + 2 : last)] +
        heights[up2 + i] +
        heights[down2 + i];
      const hollow = Math.min(0.5, Math.max(0, 0.225 * (around - 4 * heights[row + i])));
      const u = Math.min(side - 1.001, Math.max(0, (i + 0.5) / AO_CELL - 0.5));
      const cell = Math.floor(u);
      const t = u - cell;
      const open = (occlusionRow[cell] * (1 - t) + occlusionRow[cell + 1] * t) * (1 - 0.7 * hollow);

      const at = 4 * (row + i);
      normal[at] = 128 - gx * scale;
      normal[at + 1] = 128 - gz * scale;
      normal[at + 2] = 255 * rock[row + i] + 0.5;
      normal[at + 3] = 255 * open + 0.5;
    }
  }
  return normal;
}

/** Gullies lie in the mountains and seagrass in the sea, so the two share a channel; so do rubble and scarp. */
function bakeSplat({ sand, path, gully, seagrass, rubble, scarp }: TerrainData): Uint8Array {
  const splat = new Uint8Array(sand.length * 4);
  for (let k = 0; k < sand.length; k++) {
    splat[4 * k] = sand[k];
    splat[4 * k + 1] = path[k];
    splat[4 * k + 2] = Math.max(gully[k], seagrass[k]);
    splat[4 * k + 3] = Math.max(rubble[k], scarp[k]);
  }
  return splat;
}

/** Trodden ground round every building, with a ragged edge. */
function wearPads(terrain: TerrainData, splat: Uint8Array): void {
  const { pads, res, texel, origin } = terrain;
  for (const pad of pads) {
    const [i0, i1, j0, j1] = terrain.texelWindow(pad.x, pad.z, pad.radius + 3.5);
    for (let j = j0; j <= j1; j++) {
      for (let i = i0; i <= i1; i++) {
        const dx = origin + (i + 0.5) * texel - pad.x;
        const dz = origin + (j + 0.5) * texel - pad.z;
        const distance = Math.sqrt(dx * dx + dz * dz);
        const angle = Math.atan2(dz, dx);
        const ragged = 0.5 + 0.5 * Math.sin(3 * angle + pad.x) * Math.sin(5 * angle - pad.z);
        const worn = Math.min(1, Math.max(0, 1 - (distance - pad.radius) / (1.2 + 1.8 * ragged)));
        const at = 4 * (j * res + i) + 1;
        splat[at] = Math.max(splat[at], Math.floor(PAD_WEAR * worn * worn + 0.5));
      }
    }
  }
}
