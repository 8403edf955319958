import { Box3, type BufferGeometry, Sphere, Vector3 } from 'three';
import { RenderLayer } from '../render/drawing/renderLayers.ts';
import { MeshBatch } from '../render/kit/MeshBatch.ts';
import type { SceneMaterial } from '../render/materials/SceneMaterial.ts';
import { SceneMesh } from '../render/SceneMesh.ts';
import { shareGeometry } from '../render/shapes/shareGeometry.ts';
import { sortBySector } from '../render/shapes/sortBySector.ts';
import type { VillageTextureBaker } from './VillageTextureBaker.ts';

type Baker = Pick<VillageTextureBaker, 'bake'>;

interface Range {
  start: number;
  count: number;
}

/** Parts of one opaque material. */
export interface Solid {
  name: string;
  batch: MeshBatch;
  material: SceneMaterial;
  /** The triangles that belong to it; all of the batch if left out. */
  indices?: ArrayLike<number>;
  /** False for what is too small; comes after all that casts. */
  castsShadow?: boolean;
  /** Metres from which on it has dissolved. */
  reach?: number;
}

/**
 * One geometry, of which each material draws a range for each sector of the map, so that a view takes only what lies
 * in it. The shadows of a sector are cast by a mesh of their own, in one draw for each cascade.
 */
export function solidMeshes(owner: string, solids: readonly Solid[], baker: Baker): SceneMesh[] {
  const merged = new MeshBatch();
  const firstVertices = new Map<MeshBatch, number>();
  for (const { batch } of solids) {
    if (firstVertices.has(batch)) continue;
    firstVertices.set(batch, merged.vertexCount);
    merged.append(batch);
  }
  const sorted = solids.map(({ batch, indices = batch.indices.view }) =>
    sortBySector(indices, batch.channels.position.view),
  );
  merged.indices.length = 0;
  const sectors = [...new Set(sorted.flatMap(parts => [...parts.keys()]))].map(sector => {
    const start = merged.indices.length;
    const shadows = { start, count: 0 };
    const ranges = solids.flatMap((solid, i) => {
      const indices = sorted[i].get(sector);
      if (!indices) return [];
      const range = { solid, start: merged.indices.length, count: indices.length };
      const first = firstVertices.get(solid.batch) ?? 0;
      for (const index of indices) merged.indices.push(first + index);
      if (solid.castsShadow !== false) shadows.count = merged.indices.length - start;
      return [range];
    });
    return { shadows, ranges, bounds: boundsFrom(merged, start) };
  });

  const whole = merged.build();
  const createMesh = (name: string, material: SceneMaterial, { start, count }: Range, bounds: Sphere) => {
    const geometry = shareGeometry(whole);
    geometry.boundingSphere = bounds;
    geometry.setDrawRange(start, count);
    const mesh = stillMesh(`${owner}_${name}`, geometry, material, baker);
    mesh.frustumCulled = true;
    return mesh;
  };
  return sectors.flatMap(({ shadows, ranges, bounds }) => {
    const meshes = ranges.map(range => {
      const { name, material, reach } = range.solid;
      const mesh = createMesh(name, material, range, bounds);
      mesh.reach = reach;
      return mesh;
    });
    if (!shadows.count) return meshes;
    const caster = createMesh('shadows', ranges[0].solid.material, shadows, bounds);
    caster.castShadow = true;
    caster.layers.set(RenderLayer.SHADOW);
    return [...meshes, caster];
  });
}

/** Around all triangles from an index on. */
function boundsFrom({ indices, channels }: MeshBatch, start: number): Sphere {
  const box = new Box3();
  const corner = new Vector3();
  const position = channels.position.view;
  for (const index of indices.view.subarray(start)) box.expandByPoint(corner.fromArray(position, 3 * index));
  return box.getBoundingSphere(new Sphere());
}

/** A mesh that spreads over half the island and never moves. */
export function stillMesh(name: string, geometry: BufferGeometry, material: SceneMaterial, baker: Baker) {
  const mesh = new SceneMesh(geometry, material);
  mesh.name = name;
  mesh.castShadow = false;
  mesh.frustumCulled = false;
  mesh.staticVelocity = true;
  mesh.matrixAutoUpdate = false;
  mesh.onBeforeRender = () => baker.bake();
  return mesh;
}
