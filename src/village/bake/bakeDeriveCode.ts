/*
 * Writes a set's measurements as WGSL constants in front of the shared derive shader, so that
 * relief given in metres fits the texel grid.
 */
import { wgslFloat } from '../../gpu/wgslText.ts';
import derive from './bakeDerive.wgsl?raw';
import type { BakeRelief, VillageBakeSet } from './villageBakeSets.ts';

const DIRECTIONS = 8;
/** In texels. */
const RADII = [3, 9];

/** WGSL that turns a set's height field into normals, roughness and occlusion. */
export function bakeDeriveCode({ size: [width, height] }: VillageBakeSet, relief: BakeRelief): string {
  const texelX = relief.tile[0] / width;
  const texelY = relief.tile[1] / height;
  // Height units become rise per texel: for `wood`, 0.0022 / (2 / 1024) = 1.1264 along x, and
  // twice that along y, where a texel covers half the distance.
  const slope = pair(relief.height / texelX, relief.height / texelY);
  const ao = pair(relief.ao, relief.height / ((texelX + texelY) / 2));
  return `const SLOPE = ${slope};\nconst AO = ${ao};\n${horizonTaps()}\n${derive}`;
}

/** Texels around the centre, with their distance as z. */
function horizonTaps(): string {
  const taps: string[] = [];
  for (let k = 0; k < DIRECTIONS; k++) {
    // The offset of 0.3 turns the taps off the axes. The first, at radius 3, rounds to `vec3i(3,
    // 1, 3)`.
    const angle = 0.3 + (k * 2 * Math.PI) / DIRECTIONS;
    for (const radius of RADII) {
      const x = Math.round(Math.cos(angle) * radius);
      const y = Math.round(Math.sin(angle) * radius);
      taps.push(`vec3i(${x}, ${y}, ${radius})`);
    }
  }
  return `const TAP_COUNT = ${taps.length};\nconst TAPS = array<vec3i, TAP_COUNT>(${taps.join(', ')});`;
}

function pair(x: number, y: number): string {
  return `vec2f(${[x, y].map(value => wgslFloat(Number(value.toPrecision(9)))).join(', ')})`;
}
