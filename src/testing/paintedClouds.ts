import { ShaderModule } from '../gpu/ShaderModule.ts';

/** A closed layer of clouds that shines as a WGSL expression of `dir` says; `gap` is what it lets through. */
export function paintedClouds(color: string, gap = '0.0') {
  const code = `
fn cloudsSample(dir: vec3f) -> vec4f { return vec4f(${color}, ${gap}); }
fn cloudsSampleView(dir: vec3f) -> vec4f { return cloudsSample(dir); }
fn cloudsSunTransmittance(T: f32) -> f32 { return T * smoothstep(0.004, 0.04, T); }`;
  return { module: new ShaderModule({ name: 'clouds', code }) };
}
