/*
 * Draws a swarm of small camera-facing discs whose places come from a shader, so the CPU holds no
 * list of specks. The constructor builds the shader text and hands the material a vertex part,
 * which places each quad, and a surface part, which cuts it round and colours it; corner, depth
 * and torch light pass between them as varyings. Nothing shows until `update` has compared the
 * camera's height with the water's.
 */
import type { Camera } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { UW_STRADDLE } from '../../gpu/frameBlock.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { localLightsModule } from '../../light/localLightsModule.ts';
import { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { instancedQuads } from '../../render/shapes/instancedQuads.ts';
import type { WaterQuery } from '../query/WaterQuery.ts';
import type { OceanFFT } from '../waves/OceanFFT.ts';
import code from './marineSnow.wgsl?raw';

export interface MarineSnowOptions {
  fft: Pick<OceanFFT, 'module'>;
  query: Pick<WaterQuery, 'heightModule'>;
  count?: number;
  /** Side of the box around the camera that the specks fill (m). */
  box?: number;
}

/**
 * The first rows of the view matrix are the camera's right and up axes in world space, so the
 * quads face the viewer. With size 0.02 and fade 1, a corner coordinate of 1 lies 0.01 from the
 * speck's centre.
 */
const VERTEX = `
  let speck = snowSpeck(v.instance);
  let half = 0.5 * speck.size * speck.fade;
  let right = vec3f(frame.view[0].x, frame.view[1].x, frame.view[2].x);
  let up = vec3f(frame.view[0].y, frame.view[1].y, frame.view[2].y);
  v.useWorld = true;
  v.worldPos = speck.P + (right * v.position.x + up * v.position.y) * half;
  // What moves leaves no trail in the picture's history.
  v.prevWorldPos = v.worldPos - speck.velocity * frame.dt;
  v.worldNormal = cross(right, up);
  o.vCorner = v.position.xy;
  o.vDepth = speck.depth;
  o.vTorch = speck.torch;
`;

/**
 * Rounds the quad: a corner value of (0.8, 0.8) has length 1.13 and is dropped.
 */
const SURFACE = `
  if (length(in.vs.vCorner) > 1.0) { discard; }
  s.albedo = snowColor(in.vs.vCorner, in.vs.vDepth, in.vs.vTorch);
`;

/** The countless specks that a diver sees drift by, in daylight and in the flashlight's beam. */
export class MarineSnow {
  readonly mesh: SceneMesh;

  /**
   * `count` and `box` are fixed here, in the geometry and as a shader constant.
   */
  constructor({ fft, query, count = 12_000, box = 8 }: MarineSnowOptions) {
    const material = new Material({
      name: 'MarineSnow',
      lit: false,
      modules: [
        new ShaderModule({
          name: 'marineSnow',
          deps: [commonModule, fft.module, query.heightModule, localLightsModule],
          code: `const SNOW_BOX = ${wgslFloat(box)};\n${code}`,
        }),
      ],
      varyings: { vCorner: 'vec2f', vDepth: 'f32', vTorch: 'vec3f' },
      vertex: VERTEX,
      surface: SURFACE,
    });
    material.lightingHooks = false;
    this.mesh = new SceneMesh(instancedQuads(count), material);
    this.mesh.name = 'MarineSnow';
    // The shader moves the quads, so bounds taken from the geometry would not tell where they are.
    this.mesh.frustumCulled = false;
    this.mesh.visible = false;
  }

  update({ position }: Camera, waterHeight: number) {
    // The comparison is strict: exactly at the limit the specks are off.
    this.mesh.visible = position.y < waterHeight + UW_STRADDLE;
  }
}
