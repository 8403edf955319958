/*
 * Turns a prop's description into an indexed mesh and, if a quality is given, into three JPEGs for
 * each texture set. The fine skin is the base of it all: its rays tell what is seen, its charts
 * are laid out, and its surface is painted. Layout writes u and v into the corners themselves, so
 * it has to run before anything is coarsened, painted or indexed. The mesh comes from coarser
 * triangles when the prop sets a number of them.
 */
import { Vector3 } from 'three';
import { toSrgb } from '../picture/colour.ts';
import { double } from '../picture/double.ts';
import { fillGaps } from '../picture/fillGaps.ts';
import { halve } from '../picture/halve.ts';
import { coarsen } from './coarsen.ts';
import { groupBy } from './groupBy.ts';
import { jpeg, sharpen } from './image.ts';
import { layOut } from './layOut.ts';
import { lean } from './lean.ts';
import type { Prop } from './Prop.ts';
import { PropModel } from './PropModel.ts';
import { paint } from './paint.ts';
import { Rays } from './Rays.ts';
import { relief } from './relief.ts';
import { skin, type Triangle } from './Skin.ts';
import { Texels } from './Texels.ts';

/** Texels a side in which charts are laid out, and painted; of all but the colours the game gets half as many. */
const CANVAS = 1024;

/** Of the JPEG with the colours, which are the largest files. */
const COLOUR_QUALITY = 80;

/** How carefully the texture is painted. */
export const QUALITIES = { fine: { rays: 32, shrink: 1 }, quick: { rays: 16, shrink: 2 } } as const;

export interface PropMesh {
  /** Position, normal, u, v and layer. */
  vertices: Float32Array;
  indices: Uint32Array;
}

/**
 * Colours in a, 1024 texels a side; normals in n and the painter's surface values in r, 512 a
 * side.
 */
export interface PropMaps {
  a: Buffer;
  n: Buffer;
  r: Buffer;
}

/** Builds a prop's mesh, and paints each of its texture sets when told how well. */
export function makeProp(prop: Prop, firstLayer: number, quality?: keyof typeof QUALITIES) {
  const model = new PropModel(firstLayer + 1);
  prop.build(model);
  model.fit(prop.min, prop.max);
  const triangles = skin(model.pieces);
  const rays = new Rays(
    Float64Array.from(triangles.flatMap(({ corners }) => corners.flatMap(({ position }) => [...position]))),
  );
  // Sorted by set, so that the maps come in the order of the layers that toMesh gives out.
  const sets = [...groupBy(triangles, ({ piece }) => piece.set)].sort(([a], [b]) => a - b);
  for (const [, own] of sets) layOut(own, rays, CANVAS, new Vector3(...(prop.hidden ?? [0, -1, 0])));
  const coarse = prop.triangles ? coarsen(triangles, prop.triangles) : triangles;
  return {
    mesh: toMesh(coarse, firstLayer),
    maps: quality ? sets.map(([, own]) => paintMaps(own, coarse, rays, prop, quality)) : [],
  };
}

function paintMaps(
  triangles: Triangle[],
  coarse: Triangle[],
  rays: Rays,
  prop: Prop,
  quality: keyof typeof QUALITIES,
): PropMaps {
  const { rays: count, shrink } = QUALITIES[quality];
  // Quick paints at 512 and doubles the colours; fine paints at 1024 and halves the rest. Both end
  // at the same sizes.
  const side = CANVAS / shrink;
  const texels = new Texels(triangles, side, shrink);
  const { albedo, surface, height } = paint(texels, rays, count, prop.weather);
  const normals = relief(texels, height);
  if (coarse !== triangles) lean(normals, texels, new Texels(coarse, side, shrink));
  const painted = texels.owner.map(owner => Number(owner >= 0));
  // Bare texels are filled before sharpening and resizing, so that these find colour beyond the
  // edges of the charts.
  fillGaps(albedo, painted, side);
  const finish = (image: Float32Array) => {
    fillGaps(image, painted, side);
    return shrink === 1 ? halve(image, side) : image;
  };
  const half = CANVAS / 2;
  const colours = shrink === 1 ? albedo : double(albedo, side);
  return {
    a: jpeg(sharpen(colours, CANVAS, 0.3).map(toSrgb), CANVAS, COLOUR_QUALITY),
    n: jpeg(
      finish(normals).map(slope => 0.5 + 0.5 * slope),
      half,
    ),
    r: jpeg(finish(surface), half),
  };
}

/** Corners that agree in everything become one vertex. */
function toMesh(triangles: Triangle[], firstLayer: number): PropMesh {
  const vertices: number[] = [];
  const known = new Map<string, number>();
  const indices = triangles.flatMap(({ piece, corners }) =>
    corners.map(({ position, normal, u, v }) => {
      const vertex = [...position, ...normal, u / CANVAS, v / CANVAS, firstLayer + piece.set];
      // Five decimals decide what is the same, and the first corner's values stay. Corners that
      // differ in normal, u, v or set keep vertices of their own, which preserves hard edges and
      // seams.
      const key = vertex.map(value => value.toFixed(5)).join();
      // The map's size is the next free index, as each new key brings one vertex.
      const index = known.get(key) ?? known.size;
      if (index === known.size) {
        known.set(key, index);
        vertices.push(...vertex);
      }
      return index;
    }),
  );
  return { vertices: Float32Array.from(vertices), indices: Uint32Array.from(indices) };
}
