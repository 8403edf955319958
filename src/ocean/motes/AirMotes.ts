import { type Camera, Vector2 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { sunShadowModule } from '../../render/shadows/sunShadowModule.ts';
import { instancedQuads } from '../../render/shapes/instancedQuads.ts';
import type { CloudRenderer } from '../../sky/clouds/CloudRenderer.ts';
import type { ShaderPartner } from '../water/WaterSurface.ts';
import { waterFresnelModule } from '../water/waterOptics.ts';
import code from './airMotes.wgsl?raw';

export interface AirMotesOptions {
  /** Without it all the air is over the sea. */
  terrain?: ShaderPartner;
  clouds?: Pick<CloudRenderer, 'shadowModule'>;
  count?: number;
}

/** Side of the box around the camera that the particles fill (m). */
const BOX = 12;
/** Share of the wind's speed near the ground. */
const WIND_SHARE = 0.25;

const VERTEX = `
  let mote = airMote(v.instance);
  let right = normalize(cross(vec3f(0.0, 1.0, 0.0), mote.V) + vec3f(1e-5, 0.0, 0.0));
  let up = cross(mote.V, right);
  v.useWorld = true;
  v.worldPos = mote.P + (right * v.position.x + up * v.position.y) * mote.size;
  if (mote.color.a <= 0.0) {
    v.worldPos = vec3f(0.0, -1e5, 0.0);
  }
  v.worldNormal = mote.V;
  v.prevWorldPos = v.worldPos - mote.velocity * frame.dt;
  o.vColor = mote.color;
  o.vCorner = v.position.xy;
`;

/** What floats in the air, and shows when the sun is behind it: dust, pollen, salt, seed tufts and some gnats. */
export class AirMotes {
  readonly uniforms = new UniformBlock(
    'AirMotesParams',
    {
      /** Metres that the wind has carried the particles. */
      drift: ['vec2f', new Vector2()],
      intensity: ['f32', 1],
    },
    { label: 'airMotes' },
  );
  readonly intensity = this.uniforms.fields.intensity;
  readonly mesh: SceneMesh;

  constructor({ terrain, clouds, count = 3000 }: AirMotesOptions = {}) {
    const shades = [clouds && 'cloudsShadow(P.xz)', terrain && 'terrainSunShadowAt(P)'].filter(Boolean);
    const material = new Material({
      name: 'AirMotes',
      lit: false,
      transparent: true,
      depthWrite: true,
      side: 'double',
      blending: 'premultiplied',
      defines: { VELOCITY_OPAQUE: 1 },
      modules: [
        new ShaderModule({
          name: 'airMotes',
          deps: [commonModule, waterFresnelModule, sunShadowModule, terrain?.module, clouds?.shadowModule],
          uniforms: this.uniforms,
          uniformName: 'air',
          code: `const AIR_BOX = ${wgslFloat(BOX)};
const AIR_WIND_SHARE = ${WIND_SHARE};
fn airGround(xz: vec2f) -> f32 { return ${terrain ? 'terrainHeightAt(xz)' : '-90.0'}; }
fn airShade(P: vec3f) -> f32 { return ${shades.join(' * ') || '1.0'}; }
${code}`,
        }),
      ],
      varyings: { vColor: 'vec4f', vCorner: 'vec2f' },
      vertex: VERTEX,
      output: '(*r).color = airMoteColor(in.vs.vColor, in.vs.vCorner);',
    });
    material.lightingHooks = false;
    this.mesh = new SceneMesh(instancedQuads(count), material);
    this.mesh.name = 'AirMotes';
    this.mesh.frustumCulled = false;
    this.mesh.renderOrder = 21;
    this.mesh.layers.set(RenderLayer.TRANSPARENT);
  }

  /** There are none under water. */
  update(dt: number, { position }: Camera, waterHeight: number) {
    this.mesh.visible = this.intensity.value > 0 && position.y > waterHeight;
    if (!this.mesh.visible) return;
    const { windDir, windSpeed } = sharedUniforms;
    const { value: drift } = this.uniforms.fields.drift;
    drift.addScaledVector(windDir.value, windSpeed.value * WIND_SHARE * dt);
    // What leaves the box has come in again on the other side.
    drift.set(drift.x % BOX, drift.y % BOX);
  }
}
