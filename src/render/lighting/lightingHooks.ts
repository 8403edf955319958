import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { surfaceModule } from '../materials/surfaceModule.ts';

/** What a hook does while nobody has registered it, in the order in which hooks enter a program. */
const DEFAULT_HOOKS = {
  // Factor on the key light.
  directModulation: `fn hookDirectModulation(P: vec3f, N: vec3f) -> vec3f {
  return vec3f(1.0);
}`,
  // Factor on all indirect light.
  ambientModulation: `fn hookAmbientModulation(P: vec3f, N: vec3f) -> vec3f {
  return vec3f(1.0);
}`,
  // Where the sun's shadow is looked up.
  shadowPosition: `fn hookShadowPosition(P: vec3f, N: vec3f, pixel: vec2f) -> vec3f {
  return P;
}`,
  // Light from the ground: irradiance divided by π.
  bounce: `fn hookBounce(P: vec3f, N: vec3f) -> vec3f {
  return vec3f(0.0);
}`,
  // Adds the direct light of lamps.
  localLights: `fn hookLocalLights(s: Surface, P: vec3f, N: vec3f, V: vec3f, acc: ptr<function, LightAccum>) {
}`,
  // Radiance of the surroundings in a direction.
  envSpecular: `fn hookEnvSpecular(R: vec3f, roughness: f32) -> vec3f {
  let sky = mix(0.6 * frame.horizonColor, PI * frame.skyIrradiance, sat(0.5 * R.y + 0.5));
  return sky * frame.envIntensity;
}`,
  // Irradiance from the surroundings, divided by π.
  envDiffuse: `fn hookEnvDiffuse(N: vec3f) -> vec3f {
  return mix(0.25 * frame.horizonColor, frame.skyIrradiance, 0.5 * N.y + 0.5) * frame.envIntensity;
}`,
} as const satisfies Record<string, string>;

export type LightingHook = keyof typeof DEFAULT_HOOKS;

const HOOK_NAMES = Object.keys(DEFAULT_HOOKS) as LightingHook[];

/** Where other rooms of the game put their light into every lit material. */
export const lightingHooks = {
  hooks: {} as Partial<Record<LightingHook, ShaderModule>>,
  /** Part of every mesh pipeline's key: a new hook rebuilds the pipelines. */
  version: 0,

  set(name: LightingHook, module: ShaderModule) {
    this.hooks[name] = module;
    this.version++;
  },

  modules(): ShaderModule[] {
    return Object.values(this.hooks);
  },
};

/** One module for every hook: the registered one, or else the default. */
export function lightingHookModules(): ShaderModule[] {
  return HOOK_NAMES.map(name => lightingHooks.hooks[name] ?? hookDefaultModule(name));
}

const defaults = new Map<LightingHook, ShaderModule>();

export function hookDefaultModule(name: LightingHook): ShaderModule {
  let module = defaults.get(name);
  if (!module) {
    module = new ShaderModule({
      name: `hook-${name}-default`,
      deps: [surfaceModule],
      code: DEFAULT_HOOKS[name],
    });
    defaults.set(name, module);
  }
  return module;
}
