import { bends } from './bends.ts';
import type { Finish, Material, Spot } from './Material.ts';
import type { Rays } from './Rays.ts';
import { shade } from './shade.ts';
import { edgeDistance, sharpEdges } from './sharpEdges.ts';
import type { Texels } from './Texels.ts';

const FAR_FROM_EDGES = 0.03;

/** One prop's skin, texel by texel: three numbers a texel and image. */
export interface Painting {
  /** Linear. */
  albedo: Float32Array;
  /** Openness to the sky, roughness, metalness. */
  surface: Float32Array;
  /** Metres. */
  height: Float32Array;
}

/** Lets each piece's material paint its texels, and then `weather` all of them. */
export function paint(texels: Texels, rays: Rays, rayCount: number, weather?: Material): Painting {
  const { owner, side, triangles } = texels;
  const { open, crevice } = shade(texels, rays, rayCount);
  const bend = bends(texels);
  const edges = sharpEdges(triangles);
  const albedo = new Float32Array(3 * side * side);
  const surface = new Float32Array(3 * side * side);
  const height = new Float32Array(side * side);
  const place = new Float64Array(9);
  const spot = {} as Spot;
  const finish: Finish = { r: 0, g: 0, b: 0, roughness: 1, metalness: 0, height: 0 };
  for (let texel = 0; texel < owner.length; texel++) {
    if (owner[texel] < 0) continue;
    texels.read(texel, place);
    const { piece } = triangles[owner[texel]];
    [spot.x, spot.y, spot.z, spot.nx, spot.ny, spot.nz, spot.along, spot.across, spot.deep] = place;
    spot.halfLength = piece.half.x;
    spot.halfWidth = piece.half.y;
    spot.halfDepth = piece.half.z;
    [spot.seed, spot.seed2] = piece.seeds;
    spot.open = open[texel];
    spot.crevice = crevice[texel];
    spot.bend = bend[texel];
    const own = edges.get(piece);
    spot.edge = own ? edgeDistance(own, spot.x, spot.y, spot.z, FAR_FROM_EDGES) : FAR_FROM_EDGES;
    piece.material(spot, finish);
    weather?.(spot, finish);
    albedo.set([finish.r, finish.g, finish.b], 3 * texel);
    // Light that bounces about in a corner brightens it, in pale wood more than on dark iron.
    const pale = (finish.r + finish.g + finish.b) / 3;
    const light = spot.open / (1 - pale * (1 - spot.open));
    surface.set([light, finish.roughness, finish.metalness], 3 * texel);
    height[texel] = finish.height;
  }
  return { albedo, surface, height };
}
