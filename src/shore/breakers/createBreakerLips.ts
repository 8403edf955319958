/*
 * Builds the mesh for the lips of breaking waves. Its geometry holds no real positions: each
 * vertex only carries the numbers of its segment, crest, edge and column, and the vertex code asks
 * `lipVertex` for its place. The colour comes from `lipShade`, with sky and cloud code included
 * only when those modules are given.
 */
import { BufferAttribute, BufferGeometry, Sphere, Vector3 } from 'three';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { waterFresnelModule } from '../../ocean/water/waterOptics.ts';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { getSurfLaceTexture, SURF_LACE_TILE } from '../foam/surfLace.ts';
import breakerLipCode from './breakerLip.wgsl?raw';

interface ShaderPartner {
  readonly module: ShaderModule;
}

export interface BreakerLipOptions {
  /**
   * At least two are needed for anything to be drawn; 0 would give negative array lengths and
   * throw.
   */
  stations: number;
  /** Defines `breakersCrestAt`, `breakersP` and the stations' spacing. */
  crests: ShaderModule;
  sky?: ShaderPartner;
  clouds?: ShaderPartner;
}

/** Vertices across the curtain. */
const ACROSS = 20;

/**
 * The names after `o.` must match the `varyings` of the material below.
 */
const VERTEX = `
  let lip = lipVertex(v.sheetId);
  v.useWorld = true;
  v.worldPos = lip.P;
  v.worldNormal = lip.N;
  o.vLipN = lip.N;
  o.vLip = lip.lip;
  o.vLipFade = lip.fade;
`;

/** The curtains that plunging waves throw ahead; the sea's own surface can't overhang. */
export function createBreakerLips({ stations, crests, sky, clouds }: BreakerLipOptions): SceneMesh {
  const material = new Material({
    name: 'BreakerLip',
    lit: false,
    transparent: true,
    side: 'double',
    blending: 'premultiplied',
    attributes: { sheetId: 'vec4f' },
    varyings: { vLipN: 'vec3f', vLip: 'vec4f', vLipFade: 'f32' },
    defines: { SKY: !!sky, CLOUDS: !!clouds },
    textures: { brkLace: getSurfLaceTexture() },
    modules: [
      new ShaderModule({
        name: 'breakersLip',
        deps: [crests, waterFresnelModule, sky?.module, clouds?.module],
        code: `const BRK_LACE_TILE = ${wgslFloat(SURF_LACE_TILE)};\n${breakerLipCode}`,
      }),
    ],
    vertex: VERTEX,
    output: '(*r).color = lipShade(in);',
  });
  material.lightingHooks = false;
  const mesh = new SceneMesh(buildLipGeometry(stations), material);
  mesh.name = 'BreakerLips';
  // The stored positions are all zero, so bounds taken from them would say nothing about where the
  // lips appear.
  mesh.frustumCulled = false;
  mesh.staticVelocity = true;
  mesh.renderOrder = 10;
  // `set` replaces the default layer instead of adding to it, so a camera sees the mesh only with
  // this layer enabled.
  mesh.layers.set(RenderLayer.TRANSPARENT);
  return mesh;
}

/** A strip for each of the two crests between neighbouring stations; the shader finds the places. */
export function buildLipGeometry(stations: number): BufferGeometry {
  // 617 stations give 1232 strips. Each has two rows of 20 vertices and 19 quads, which makes
  // 49280 vertices and 140448 indices.
  const strips = 2 * (stations - 1);
  const vertices = 2 * ACROSS * strips;
  const sheetId = new Float32Array(4 * vertices);
  const index = new Uint32Array(6 * (ACROSS - 1) * strips);
  let at = 0;
  for (let i = 0; i < vertices; i++) {
    const strip = Math.floor(i / (2 * ACROSS));
    // Holds segment, crest (0 or 1), row (0 or 1) and column. Vertex 65 is in strip 1, so it gets
    // 0, 1, 1, 5.
    sheetId.set([strip >> 1, strip & 1, Math.floor(i / ACROSS) & 1, i % ACROSS], 4 * i);
    // Quads start only from the first row and not from its last column; otherwise they would reach
    // into the next strip.
    if (i % (2 * ACROSS) >= ACROSS - 1) continue;
    const c = i + ACROSS;
    // `c` is the vertex opposite in the second row. Vertex 0 yields the triangles 0, 20, 1 and 1,
    // 20, 21.
    index.set([i, c, i + 1, i + 1, c, c + 1], at);
    at += 6;
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(3 * vertices), 3));
  geometry.setAttribute('sheetId', new BufferAttribute(sheetId, 4));
  geometry.setIndex(new BufferAttribute(index, 1));
  // Set by hand and huge, because a sphere computed from the zero positions would shrink to a
  // point.
  geometry.boundingSphere = new Sphere(new Vector3(), 1e7);
  return geometry;
}
