/*
 * Shapes single landmarks into the height grid, in four passes that all write in place. The order
 * counts: the shelves look at the rock weight that the stacks have just raised, and the paths are
 * pressed into the ground that the earlier passes leave. Stacks and shelves also raise the rock
 * weight, while the paths fill their own mask. Rock and path mask are combined by maximum, so
 * overlapping features keep the stronger value.
 */
import { lerp, smoothstep } from '../../math/numbers.ts';
import { polylineDistance } from '../shapeDistance.ts';
import { seaStacks, type TerrainPath } from '../terrainTables.ts';
import { TERRAIN_RES, WorldLayout } from '../WorldLayout.ts';
import type { BaseGrids, TerrainGrids } from './TerrainGrids.ts';

const N = TERRAIN_RES;
const HALF = N / 2;
const { center } = WorldLayout.village;
const pierX = WorldLayout.pier.x;

/** Sea stacks, rock shelves, the beach's shape and the footpaths. */
export function addFeatures(terrain: TerrainGrids, base: BaseGrids): void {
  for (const stack of seaStacks) raiseStack(terrain, stack);
  layShelves(terrain, base);
  shapeBeach(terrain, base);
  for (const path of terrain.paths) carvePath(terrain, path);
}

/**
 * Only the square of 2.4 radii around the stack is visited, clipped so that the grid's outer ring
 * stays untouched. Inside it, v is the distance in units of a noisy radius: the body is full up to
 * 0.82 and gone at 1, and the apron of debris runs out at 2.4.
 */
function raiseStack(terrain: TerrainGrids, stack: (typeof seaStacks)[number]): void {
  const { heights, noise2, noise3 } = terrain;
  const { x: sx, z: sz, radius, height } = stack;
  const reach = 2.4 * radius;
  const i1 = Math.min(N - 2, Math.ceil(sx + reach + HALF));
  const j1 = Math.min(N - 2, Math.ceil(sz + reach + HALF));
  for (let j = Math.max(1, Math.floor(sz - reach + HALF)); j <= j1; j++) {
    for (let i = Math.max(1, Math.floor(sx - reach + HALF)); i <= i1; i++) {
      const at = j * N + i;
      const x = i + 0.5 - HALF;
      const z = j + 0.5 - HALF;
      // Noise read along a circle closes on itself, so the outline has no seam where the angle
      // jumps from π to -π. Adding the stack's position gives each stack an outline of its own.
      const angle = Math.atan2(z - sz, x - sx);
      const rr =
        radius *
        (1 +
          0.22 * noise3.noise(1.7 * Math.cos(angle) + sx, 1.7 * Math.sin(angle) + sz) +
          0.08 * noise2.noise(x / 2.5, z / 2.5));
      const v = Math.sqrt((x - sx) * (x - sx) + (z - sz) * (z - sz)) / rr;
      const body = 1 - smoothstep(0.82, 1, v);
      const top = height * (1 - 0.25 * v * v) + 2.2 * noise2.ridged(x / 6, z / 6, 3);
      const apron = (1 - smoothstep(0.9, 2.4, v)) * (1.6 + 1.4 * noise2.ridged(x / 4, z / 4, 2));
      const foot = heights[at] + apron;
      // Because of the maximum, the body can raise the foot but never cut into it.
      heights[at] = lerp(foot, Math.max(foot, top), body);
      terrain.rock[at] = Math.max(terrain.rock[at], 1 - smoothstep(1.6, 2.4, v));
    }
  }
}

/** Rough platforms near the waterline of the rocky coasts. */
function layShelves(terrain: TerrainGrids, base: BaseGrids): void {
  const { heights, rock, noise, noise2, noise3 } = terrain;
  for (let j = 1; j < N - 1; j++) {
    const z = j + 0.5 - HALF;
    if (z < -880 || z > 330) continue;
    const coast = base.coast.row(j);
    for (let i = 1; i < N - 1; i++) {
      const at = j * N + i;
      const c = coast[i];
      // Coast distance is positive at sea, so this keeps a strip from 4 m inland to 26 m offshore,
      // and there only rocky ground.
      if (!(c >= -4 && c <= 26) || rock[at] < 0.3) continue;
      const x = i + 0.5 - HALF;
      // Where the noise is 0 the band is 15 m wide: the shelf is full out to 10.5 m from the coast
      // and has faded at 15 m.
      const band = 9 + 12 * (0.5 + 0.5 * noise3.fbm(x / 45, z / 45, 2));
      const g = (1 - smoothstep(0.7 * band, band, c)) * smoothstep(0.3, 0.6, rock[at]);
      if (g <= 0) continue;
      const pit = 0.35 * smoothstep(0.2, 0.45, noise2.noise(x / 3.1, z / 3.1));
      const shelf = -0.35 + 0.35 * noise.fbm(x / 7, z / 7, 2) + 0.25 * noise2.ridged(x / 3, z / 3, 2) - pit;
      // Shelves only fill up. Ground that already stands higher keeps both its height and its rock
      // weight.
      if (shelf <= heights[at]) continue;
      heights[at] = lerp(heights[at], shelf, g);
      rock[at] = Math.max(rock[at], g);
    }
  }
}

/** Cusps, berm and dunes on the main beach; a bar and a trough before it. */
function shapeBeach(terrain: TerrainGrids, base: BaseGrids): void {
  const { heights, noise, noise2, noise3 } = terrain;
  for (let j = HALF - 170; j <= HALF + 160; j++) {
    const coast = base.coast.row(j);
    const beach = base.beach.row(j);
    for (let i = HALF - 200; i <= HALF + 230; i++) {
      const at = j * N + i;
      if (beach[i] < 0.05) continue;
      const x = i + 0.5 - HALF;
      const z = j + 0.5 - HALF;
      const c = coast[i];
      let g = 0;
      if (c < 0) {
        const inland = -c;
        // Cusps repeat every 24 m along x, with noise shifting the phase so that they don't look
        // ruled, and live only between 4 and 32 m inland.
        g +=
          0.09 *
          Math.sin(((x + 9 * noise.noise(x / 60, 3.3)) * Math.PI * 2) / 24) *
          smoothstep(4, 12, inland) *
          (1 - smoothstep(20, 32, inland));
        g += 0.14 * Math.exp(-(((inland - 38) / 5) ** 2));
        const wild =
          smoothstep(85, 125, Math.sqrt(((x - center.x) * 0.8) ** 2 + (z - center.z) ** 2)) *
          smoothstep(14, 30, Math.abs(x - pierX));
        if (wild > 0 && inland > 40 && inland < 130) {
          // The crests lie where the noise crosses zero, and squaring t narrows them. Noise
          // stretched to 34 m along x but 15 m inland makes the ridges run along the shore.
          const t = 1 - Math.abs(noise2.noise(x / 34, inland / 15 + 11.3));
          const r = noise3.fbm(x / 9, z / 9, 2);
          g +=
            wild * smoothstep(44, 60, inland) * (1 - smoothstep(95, 128, inland)) * (1.3 * t * t + 0.35 * r);
        }
      } else {
        // The bar peaks about 44 m out and the trough lies about 26 m out. At c = 44 the trough
        // still takes 0.006 off, which leaves 0.274.
        const bar = 0.28 * Math.exp(-(((c - 44) / 10) ** 2)) - 0.31 * Math.exp(-(((c - 26) / 9) ** 2));
        g += bar * (0.7 + 0.3 * noise.noise(x / 50, 7.7)) * smoothstep(5, 15, c);
      }
      // Scaling by the beach weight lets the shapes die away toward the edge of the beach zone.
      heights[at] += g * beach[i];
    }
  }
}

/**
 * Wears one footpath into the ground, visiting the bounding box of its points plus a margin.
 * Unlike the stacks' square, this box is not clipped, so a path has to keep at least that margin
 * from the grid's edge.
 */
function carvePath(terrain: TerrainGrids, { w, pts }: TerrainPath): void {
  const { heights, path, noise2 } = terrain;
  const margin = 2 * w + 2;
  const xs = pts.map(p => p[0]);
  const zs = pts.map(p => p[1]);
  const i1 = Math.ceil(Math.max(...xs) + margin + HALF);
  const j1 = Math.ceil(Math.max(...zs) + margin + HALF);
  for (let j = Math.floor(Math.min(...zs) - margin + HALF); j <= j1; j++) {
    for (let i = Math.floor(Math.min(...xs) - margin + HALF); i <= i1; i++) {
      const at = j * N + i;
      const x = i + 0.5 - HALF;
      const z = j + 0.5 - HALF;
      const [distance] = polylineDistance(pts, x, z);
      const u = w * (1 + 0.25 * noise2.noise(x / 6, z / 6));
      const worn = 1 - smoothstep(0.6 * u, 1.9 * u, distance);
      if (worn <= 0) continue;
      path[at] = Math.max(path[at], Math.floor(255 * worn + 0.5));
      // The tread sinks by at most 8 cm, and not at all on ground below 1.5 m. The mask takes a
      // maximum, but the depth adds up where paths cross.
      heights[at] -= 0.08 * (1 - smoothstep(0.4 * u, 1.2 * u, distance)) * smoothstep(1.5, 3, heights[at]);
    }
  }
}
