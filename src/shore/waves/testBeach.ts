import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { ShoreTerrain } from './ShoreWaves.ts';

/**
 * A straight beach with the shoreline at z = 0: the sea lies toward +z and deepens by one metre in fifteen. The
 * swell comes in at right angles with full exposure, at 3.5 m/s, and reaches the shoreline at time 0.
 */
export const testBeach: ShoreTerrain = {
  origin: -500,
  size: 1000,
  module: new ShaderModule({
    name: 'terrain',
    code: `
fn terrainHeightAt(xz: vec2f) -> f32 { return -xz.y / 15.0; }
fn terrainShoreSample(xz: vec2f) -> vec4f { return vec4f(-xz.y / 3.5, 0.0, -1.0, 0.0); }`,
  }),
};
