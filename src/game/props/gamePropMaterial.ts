import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformDeclaration } from '../../gpu/UniformBlock.ts';
import { sceneMaterial } from '../../render/materials/SceneMaterial.ts';
import surface from './gamePropSurface.wgsl?raw';
import helpers from './gameProps.wgsl?raw';

const TURNS = `
fn rodTurnX(p: vec3f, angle: f32) -> vec3f {
  let c = cos(angle);
  let s = sin(angle);
  return vec3f(p.x, c * p.y - s * p.z, s * p.y + c * p.z);
}

fn rodTurnY(p: vec3f, angle: f32) -> vec3f {
  let c = cos(angle);
  let s = sin(angle);
  return vec3f(c * p.x + s * p.z, p.y, c * p.z - s * p.x);
}
`;

/** Noise and the patterns that are made of it. */
export const gamePropsModule = new ShaderModule({
  name: 'gameProps',
  deps: [commonModule],
  code: helpers + TURNS,
});

interface GamePropOptions {
  clearcoat?: boolean;
  uniforms?: UniformDeclaration;
  /** Moves the vertex; the patterns keep to where it was built. */
  vertex?: string;
}

/** The material of rod, stalls and finds: each part says which of the patterns covers it. */
export function createGamePropMaterial(
  name = 'gameProp',
  { clearcoat = false, uniforms, vertex = '' }: GamePropOptions = {},
) {
  return sceneMaterial({
    name,
    vertexColors: true,
    modules: [gamePropsModule],
    attributes: { aux: 'vec4f' },
    varyings: { vAux: 'vec4f', vLocal: 'vec3f' },
    uniforms,
    defines: { CLEARCOAT: Number(clearcoat) },
    vertex: `o.vAux = v.aux;\no.vLocal = v.position;\n${vertex}`,
    surface,
  });
}
