/*
 * Puts together the WGSL text of a material for one set of vertex inputs and one pass, along with
 * the modules, defines, directives and bindings that belong to it. The defines are worked out
 * first, since the structs, the fragment snippets and the choice of stages all depend on them.
 * Generated declarations and the material's snippets are then joined with the fixed stages, and a
 * few placeholder names in the joined text are replaced by values. The preprocessor has not run
 * yet, so the text is only complete together with its defines.
 */
import { commonModule } from '../../gpu/commonModule.ts';
import { GPU } from '../../gpu/GPU.ts';
import { type Defines, isDefineOn } from '../../gpu/preprocess.ts';
import { type BindingSpec, resolveModules, type ShaderModule } from '../../gpu/ShaderModule.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import { lightingHookModules } from '../lighting/lightingHooks.ts';
import { lightingModule } from '../lighting/lightingModule.ts';
import { sunShadowModule } from '../shadows/sunShadowModule.ts';
import type { Material } from './Material.ts';
import fragmentStage from './meshFragment.wgsl?raw';
import vertexStage from './meshVertex.wgsl?raw';
import submergedShortcut from './submerged.wgsl?raw';
import { surfaceModule } from './surfaceModule.ts';

/**
 * `main`: the scene passes with colour, velocity and water mask; `depth`: shadow and depth-only passes;
 * `color`: any other pass.
 */
export type PassKind = 'main' | 'depth' | 'color';

export interface ShaderPass {
  kind: PassKind;
  /** Draws the water and the transparent objects over the finished opaque image. */
  late: boolean;
  /** Override those of the material. */
  defines?: Defines;
}

/**
 * The type is pasted into the vertex struct as it stands, and for color it also decides whether
 * the alpha comes from the mesh.
 */
export interface VertexInput {
  name: string;
  wgsl: string;
  location: number;
}

/**
 * The code still holds its conditionals, so it has to be preprocessed with these very defines.
 */
export interface MaterialShader {
  /** The text before preprocessing. */
  code: string;
  modules: ShaderModule[];
  defines: Defines;
  /** Directives. */
  header: string;
  /**
   * The material's uniform block goes in as mat; the material's own bindings are spread after it,
   * so one of the same name would replace it.
   */
  bindings: Record<string, BindingSpec>;
  hasFragment: boolean;
}

/**
 * The shortcut is taken by whole quads, which the compiler can't see. The refraction pass draws the same materials
 * without it, and has them checked.
 */
const SHORTCUT_HEADER = 'diagnostic(off, derivative_uniformity);';

/**
 * Whatever fills the buffer has to match this layout: the matrices at bytes 0 and 64, the vectors
 * at 128 and 144, 160 bytes in all.
 */
const DRAW_STRUCT = `struct Draw {
  model: mat4x4f,
  prevModel: mat4x4f,
  params: vec4f,
  params2: vec4f,
}
@group(2) @binding(0) var<uniform> draw: Draw;
`;

/** The WGSL program that draws a material's meshes in one kind of pass. */
export function buildMaterialShader(
  material: Material,
  inputs: readonly VertexInput[],
  pass: ShaderPass,
): MaterialShader {
  const names = new Set(inputs.map(input => input.name));
  const defines = programDefines(material, names, pass);
  // A depth pass over a material without holes needs no fragment stage, as the rasterizer writes
  // the depth by itself.
  const hasFragment = pass.kind !== 'depth' || defines.NEEDS_DEPTH_FRAGMENT === 1;
  const parts = [
    DRAW_STRUCT,
    vertexStructs(material, inputs, defines),
    vertexData(material, inputs, names),
    vertexStage,
  ];
  if (hasFragment) parts.push(fragmentSnippets(material, defines), fragmentStage);
  if (defines.SUBMERGED_SHORTCUT) parts.push(submergedShortcut);
  // Read from the pass alone, so a define of this name on the material has no effect on the
  // replacement. Without one the margin is 0.
  const margin = pass.defines?.REFRACTION_CLIP_MARGIN;
  // The replacement covers the material's snippets as well as the stages, but not the modules,
  // which are handed over separately. The word boundaries spare longer names that merely contain
  // one of these.
  const code = parts
    .join('\n')
    .replace(/\bTRANSPARENT_F\b/g, String(material.transparent))
    .replace(/\bVELOCITY_WEIGHT\b/g, wgslFloat(material.velocityWeight))
    .replace(/\bREFRACTION_CLIP_MARGIN\b/g, wgslFloat(Number(margin ?? 0)));
  return {
    code,
    modules: programModules(material, pass.kind),
    defines,
    header: defines.SUBMERGED_SHORTCUT ? SHORTCUT_HEADER : '',
    bindings: { mat: { uniform: material.uniformBlock }, ...material.bindings },
    hasFragment,
  };
}

/** Whether depth passes have to ask the material which fragments cover their pixel. */
export function hasHoles(material: Material): boolean {
  return material.alphaTest > 0 || material.shadow !== '';
}

/**
 * Works in layers, where the later one wins: the material's defines, the facts of the pass and the
 * inputs, then the defines of the pass. The derived ones come last and are computed from the
 * merged result, so neither material nor pass can override them.
 */
function programDefines(material: Material, inputs: ReadonlySet<string>, pass: ShaderPass): Defines {
  const given: Defines = {
    ...material.allDefines(),
    PASS_MAIN: Number(pass.kind === 'main'),
    PASS_DEPTH: Number(pass.kind === 'depth'),
    PASS_COLOR: Number(pass.kind === 'color'),
    PASS_LATE: Number(pass.late),
    LIT: Number(material.lit),
    INSTANCED: Number(inputs.has('instanceMatrix0')),
    INSTANCE_COLOR: Number(inputs.has('instanceColor')),
    ...pass.defines,
  };
  const isOn = (name: string) => isDefineOn(given[name]);
  const hasShadowHook = material.shadow !== '';
  // SEABED marks what lies deep under water over much of the screen; elsewhere the shortcut saves next to nothing.
  const shortcut =
    isOn('PASS_MAIN') &&
    isOn('LIT') &&
    isOn('SEABED') &&
    !['PASS_LATE', 'IS_WATER', 'ALPHA_TEST', 'STUDIO_LIGHTING'].some(isOn);
  // Clip distances need both the request and the device feature; without the feature the define is
  // 0 and the plain output struct is used. A material with a shadow hook and an alphaTest of 0.5
  // still needs a depth fragment, but the hook decides there, so TESTS_SURFACE_ALPHA stays 0.
  return {
    ...given,
    CLIP_DISTANCES: Number(isOn('REFRACTION_CLIP') && GPU.features.has('clip-distances')),
    HAS_SHADOW_HOOK: Number(hasShadowHook),
    NEEDS_DEPTH_FRAGMENT: Number(pass.kind === 'depth' && hasHoles(material)),
    HAS_POSITION: Number(inputs.has('position')),
    // A depth pass has no lighting for the surface snippet to call, so it is there only where alpha needs it.
    TESTS_SURFACE_ALPHA: Number(material.alphaTest > 0 && !hasShadowHook),
    SUBMERGED_SHORTCUT: Number(shortcut),
  };
}

/**
 * Looks through the dependencies too, because a material whose modules reach the lighting
 * indirectly needs the full set in every pass, even in depth.
 */
function programModules(material: Material, kind: PassKind): ShaderModule[] {
  const { modules } = material;
  const callsLighting = resolveModules(modules).includes(lightingModule);
  // Only an explicit false opts out; undefined keeps the hooks. This comes before the test for
  // depth, so such a material gets the same modules in all its passes.
  if (material.lightingHooks === false && !callsLighting) {
    return [commonModule, surfaceModule, sunShadowModule, ...modules];
  }
  if (kind === 'depth' && !callsLighting) return [commonModule, surfaceModule, ...modules];
  return [commonModule, surfaceModule, ...lightingHookModules(), lightingModule, ...modules];
}

/**
 * VertexOut is an alias, so the same vertex stage can return either struct.
 */
function vertexStructs(material: Material, inputs: readonly VertexInput[], defines: Defines): string {
  const outputs = vertexOutputs(material, defines);
  const text = [
    struct('VertexIn', [
      ...inputs.map(({ name, wgsl, location }) => `@location(${location}) ${name}: ${wgsl}`),
      '@builtin(instance_index) instance: u32',
      '@builtin(vertex_index) vertex: u32',
    ]),
    struct('VertexData', [
      'position: vec3f',
      'normal: vec3f',
      'uv: vec2f',
      'color: vec4f',
      'model: mat4x4f',
      'prevModel: mat4x4f',
      'instance: u32',
      'vertex: u32',
      'worldOffset: vec3f',
      'prevWorldOffset: vec3f',
      'useWorld: bool',
      'worldPos: vec3f',
      'worldNormal: vec3f',
      'prevWorldPos: vec3f',
      ...ownAttributes(material).map(name => `${name}: ${material.attributes[name]}`),
    ]),
    struct(
      'VSOut',
      outputs.map(({ name, wgsl, attribute }) => `${attribute} ${name}: ${wgsl}`),
    ),
  ];
  if (!defines.CLIP_DISTANCES) return [...text, 'alias VertexOut = VSOut;'].join('\n');
  // The constructor in vsClip takes its values by position, so both structs must list the outputs
  // in the same order, with the distance last. With only clip and worldPos it would return
  // VSOutClip(o.clip, o.worldPos, array<f32, 1>(d)).
  return [
    ...text,
    struct('VSOutClip', [
      ...outputs.map(({ name, wgsl, attribute }) => `${attribute} ${name}: ${wgsl}`),
      '@builtin(clip_distances) clipDistances: array<f32, 1>',
    ]),
    'alias VertexOut = VSOutClip;',
    'fn vsClip(o: VSOut, d: f32) -> VSOutClip {',
    `  return VSOutClip(${outputs.map(({ name }) => `o.${name}`).join(', ')}, array<f32, 1>(d));`,
    '}',
  ].join('\n');
}

/**
 * Locations follow the order of the keys. The first four take 0 to 3; in the main pass the clip
 * positions take 4 and 5 and the varyings start at 6, elsewhere at 4. Spreading false adds
 * nothing.
 */
function vertexOutputs(material: Material, defines: Defines) {
  const located = Object.entries<string>({
    worldPos: 'vec3f',
    normal: 'vec3f',
    uv: 'vec2f',
    color: 'vec4f',
    ...(isDefineOn(defines.PASS_MAIN) && { curClip: 'vec4f', prevClip: 'vec4f' }),
    ...material.varyings,
  }).map(([name, wgsl], location) => {
    // WGSL demands flat interpolation for integers between the stages: vec3u gets the attribute,
    // vec3f does not.
    const flat = /^(u32|i32|vec[234][ui])$/.test(wgsl) ? ' @interpolate(flat)' : '';
    return { name, wgsl, attribute: `@location(${location})${flat}` };
  });
  return [{ name: 'clip', wgsl: 'vec4f', attribute: '@builtin(position)' }, ...located];
}

/** The function that fills `v` from the bound inputs, and the vertex snippet. */
function vertexData(material: Material, inputs: readonly VertexInput[], names: ReadonlySet<string>): string {
  const has = (name: string) => names.has(name);
  const hasAlpha = inputs.some(input => input.name === 'color' && input.wgsl === 'vec4f');
  // Inputs that are not bound get a neutral value: normals point up, colours are white, and the
  // rest stays at the zero that WGSL gives a new variable. The instance matrix is multiplied on
  // the right, so it acts before the model matrix, and the previous model takes the same one.
  const lines = [
    has('position') && 'v.position = in.position;',
    `v.normal = ${has('normal') ? 'in.normal' : 'vec3f(0.0, 1.0, 0.0)'};`,
    has('uv') && 'v.uv = in.uv;',
    `v.color = ${has('color') ? (hasAlpha ? 'in.color' : 'vec4f(in.color, 1.0)') : 'vec4f(1.0)'};`,
    'v.model = draw.model;',
    'v.prevModel = draw.prevModel;',
    has('instanceMatrix0') &&
      `let instanceMatrix = mat4x4f(in.instanceMatrix0, in.instanceMatrix1, in.instanceMatrix2, in.instanceMatrix3);
  v.model = v.model * instanceMatrix;
  v.prevModel = v.prevModel * instanceMatrix;`,
    has('instanceColor') && 'v.color = vec4f(v.color.rgb * in.instanceColor, v.color.a);',
    'v.instance = in.instance;',
    'v.vertex = in.vertex;',
    'v.prevWorldOffset = NOT_SET;',
    'v.prevWorldPos = NOT_SET;',
    ...ownAttributes(material)
      .filter(has)
      .map(name => `v.${name} = in.${name};`),
  ].filter(line => line !== false);
  return `fn vertexData(in: VertexIn) -> VertexData {
  var v: VertexData;
  ${lines.join('\n  ')}
  return v;
}
fn materialVertex(v: ptr<function, VertexData>, o: ptr<function, VSOut>) {
${material.vertex}
}`;
}

/**
 * Outside depth passes the surface and output snippets are both needed. In a depth pass the shadow
 * hook stands in for the surface if there is one; otherwise the surface is kept for its alpha.
 */
function fragmentSnippets(material: Material, defines: Defines): string {
  const surface = `fn materialSurface(in: FragInput, s: ptr<function, Surface>) {
${material.surface}
}`;
  if (!isDefineOn(defines.PASS_DEPTH)) {
    return `${surface}
fn materialOutput(in: FragInput, s: Surface, r: ptr<function, FragResult>) {
${material.output}
}`;
  }
  if (!defines.HAS_SHADOW_HOOK) return surface;
  return `fn materialShadow(in: FragInput) -> bool {
${material.shadow}
}`;
}

/** Attributes beyond the four that every `v` has. */
function ownAttributes(material: Material): string[] {
  // VertexData already lists these, and WGSL rejects a struct with two members of one name.
  const standard = ['position', 'normal', 'uv', 'color'];
  return Object.keys(material.attributes).filter(name => !standard.includes(name));
}

function struct(name: string, members: readonly string[]): string {
  return `struct ${name} {\n${members.map(member => `  ${member},\n`).join('')}}`;
}
