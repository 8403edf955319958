/*
 * Assembles a WGSL program and compiles texts to shader modules. `buildShader` orders the modules,
 * merges their bindings with the program's own, preprocesses the code, and puts structs and
 * declarations in front of it. For a render program with a `vs` entry point it also finds out
 * which stage uses which binding, and from that which uniform blocks must be read as storage to
 * stay within the device's limits. That result goes into the `BindingSet` before declarations are
 * written, so text and layout come from the same choice. `compileShader` is separate and keeps its
 * modules by text.
 */
import { BindingSet, type StageMap } from './BindingSet.ts';
import type { ShaderStage } from './bindingKinds.ts';
import { frameBindingSet } from './frameBindingSet.ts';
import { GPU } from './GPU.ts';
import { type Defines, isDefineOn, preprocess } from './preprocess.ts';
import { findFunctions, reachableIdentifiers } from './reachableIdentifiers.ts';
import {
  type BindingSpec,
  type BindingSpecs,
  type ModuleList,
  resolveModules,
  type ShaderModule,
} from './ShaderModule.ts';

export interface ShaderOptions {
  modules?: ModuleList;
  /** The program's own bindings; they replace those of modules. */
  bindings?: BindingSpecs;
  /** The program's own code, with its entry points: `vs` and `fs` in a render program. */
  code?: string;
  defines?: Defines;
  stage?: ShaderStage;
  label?: string;
  /** Text for the very top, such as directives. */
  header?: string;
}

export interface BuiltShader {
  code: string;
  /** Group 1. */
  bindings: BindingSet;
  group0: BindingSet;
  modules: readonly ShaderModule[];
}

/** Assembles one WGSL program from the modules that it needs and its own code. */
export function buildShader(options: ShaderOptions): BuiltShader {
  const { defines = {}, stage = 'render', label = 'shader', header = '', code = '' } = options;
  const modules = resolveModules(options.modules ?? []);
  // Own bindings are merged last, so they win over those of modules.
  const specs = mergeBindings(modules, options.bindings ?? {}, label);
  const moduleCode = modules.map(module => `// ---- ${module.name}\n${module.code}\n`).join('');
  const body = preprocess(moduleCode + code, defines);

  let stages: StageMap | undefined;
  let demoted: ReadonlySet<string> | undefined;
  // Looks for `vs` in the program's own code, not in that of modules. Without it both variables
  // stay undefined, and no block is demoted here.
  if (stage === 'render' && /@vertex[\s\S]*?\bfn\s+vs\b/.test(code)) {
    stages = stagesOf(Object.keys(specs), body);
    demoted = demotedBlocks(specs, stages);
  }
  const bindings = new BindingSet(specs, stage, `${label}.g1`, stages, demoted);
  // Passing undefined selects the parameter's default, the shared frame block.
  const group0 = frameBindingSet(undefined, stage);

  // A set, because a block bound under two names or in both groups must have its struct declared
  // once: WGSL rejects a second declaration of a name.
  const structs = new Set([...group0.structs(), ...bindings.structs()]);
  // WGSL wants `enable` directives before any declaration, so they lead, and the header follows
  // them.
  const head = [
    ...directives(defines),
    header,
    [...structs].map(block => block.wgsl).join('\n'),
    group0.declarations(0),
    bindings.declarations(1),
  ].join('\n');
  return { code: `${preprocess(head, defines)}\n${body}`, bindings, group0, modules };
}

/**
 * Keyed by the full text. Entries are never removed, and a module keeps the label of its first
 * caller.
 */
const compiled = new Map<string, GPUShaderModule>();

/** Compiles a text once; errors are logged with the lines around them. */
export function compileShader(code: string, label: string): GPUShaderModule {
  let module = compiled.get(code);
  if (!module) {
    module = GPU.requireDevice().createShaderModule({ label, code });
    compiled.set(code, module);
    // Not awaited: the caller gets the module at once, even if its code is broken, and errors
    // reach the console later.
    module.getCompilationInfo().then(({ messages }) => {
      for (const message of messages) {
        if (message.type === 'error') console.error(describeError(message, code, label));
      }
    });
  }
  return module;
}

function mergeBindings(modules: readonly ShaderModule[], own: BindingSpecs, label: string): BindingSpecs {
  const merged: Record<string, BindingSpec> = {};
  for (const module of modules) {
    for (const [name, spec] of Object.entries(module.bindings)) {
      // `hasOwn` keeps a binding named like an inherited property, such as `toString`, from
      // counting as declared.
      if (Object.hasOwn(merged, name) && !isSameSpec(merged[name], spec)) {
        throw new Error(`${label}: binding ${name} declared twice (${module.name})`);
      }
      merged[name] = spec;
    }
  }
  return Object.assign(merged, own);
}

/**
 * Compares one level deep by identity: two `{ storage }` objects around one buffer are the same,
 * but equal `view` objects built separately are not.
 */
function isSameSpec(a: BindingSpec, b: BindingSpec): boolean {
  if (a === b) return true;
  const values = new Map<string, unknown>(Object.entries(a));
  const others = Object.entries(b);
  return (
    values.size === others.length &&
    others.every(([key, value]) => values.has(key) && values.get(key) === value)
  );
}

function directives(defines: Defines): string[] {
  const lines: string[] = [];
  if (GPU.features.has('shader-f16') && isDefineOn(defines.F16)) lines.push('enable f16;');
  if (isDefineOn(defines.CLIP_DISTANCES)) lines.push('enable clip_distances;');
  return lines;
}

/** The bindings that only one stage uses. What neither uses stays visible to both. */
function stagesOf(names: readonly string[], body: string): StageMap {
  const functions = findFunctions(body);
  const vertex = reachableIdentifiers(functions, 'vs');
  const fragment = /@fragment[\s\S]*?\bfn\s+fs\b/.test(body)
    ? reachableIdentifiers(functions, 'fs')
    : undefined;
  const stages = new Map<string, 'vertex' | 'fragment'>();
  for (const name of names) {
    if (!vertex.has(name)) {
      // In a program without `fs`, what `vs` doesn't reach is given to the fragment stage, so it
      // takes no vertex slot.
      if (!fragment || fragment.has(name)) stages.set(name, 'fragment');
    } else if (fragment && !fragment.has(name)) {
      stages.set(name, 'vertex');
    }
  }
  return stages;
}

/** Uniform blocks beyond a stage's uniform slots, as far as its storage slots can take them. */
function demotedBlocks(specs: BindingSpecs, stages: StageMap): ReadonlySet<string> {
  const { limits } = GPU;
  // The frame and the draw's own block take two.
  const uniformSlots = (limits?.maxUniformBuffersPerShaderStage ?? 12) - 2;
  // The limits per stage are newer than the general one and may be absent, hence the fallbacks.
  const storageSlots = {
    fragment: limits?.maxStorageBuffersInFragmentStage ?? limits?.maxStorageBuffersPerShaderStage ?? 8,
    vertex: limits?.maxStorageBuffersInVertexStage ?? 4,
  };
  const demoted = new Set<string>();
  // The order matters: a shared block demoted for the fragment stage is already storage when the
  // vertex stage is counted.
  for (const stage of ['fragment', 'vertex'] as const) {
    const visible = Object.keys(specs).filter(name => (stages.get(name) ?? stage) === stage);
    const uniforms = visible.filter(name => 'uniform' in specs[name] && !demoted.has(name));
    // Blocks of this stage alone come first, since demoting a shared one costs a storage slot in
    // both stages.
    const candidates = [
      ...uniforms.filter(name => stages.get(name) === stage),
      ...uniforms.filter(name => !stages.has(name)),
    ];
    const stored = visible.filter(name => 'storage' in specs[name] || demoted.has(name)).length;
    // The excess over the uniform slots, capped by the free storage slots. With 14 blocks, 10
    // uniform slots and 8 free storage slots it is min(4, 8) = 4. Any excess beyond the cap stays
    // uniform.
    const count = Math.min(candidates.length - uniformSlots, storageSlots[stage] - stored);
    // A negative end would make `slice` count from the back and demote blocks that fit.
    for (const name of candidates.slice(0, Math.max(0, count))) demoted.add(name);
  }
  return demoted;
}

function describeError(message: GPUCompilationMessage, code: string, label: string): string {
  const { lineNum, linePos } = message;
  const lines = code.split('\n');
  const context: string[] = [];
  for (let line = Math.max(1, lineNum - 3); line <= Math.min(lines.length, lineNum + 2); line++) {
    context.push(`${line}${line === lineNum ? '>' : ' '} ${lines[line - 1]}`);
  }
  return `WGSL error in ${label} (${lineNum}:${linePos}): ${message.message}\n${context.join('\n')}`;
}
