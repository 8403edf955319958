const component = (
  srcFactor: GPUBlendFactor,
  dstFactor: GPUBlendFactor,
  operation: GPUBlendOperation = 'add',
): GPUBlendComponent => ({ srcFactor, dstFactor, operation });

const over = component('one', 'one-minus-src-alpha');
const keepBelow = component('zero', 'one');

const BLEND_STATES = {
  none: undefined,
  normal: { color: component('src-alpha', 'one-minus-src-alpha'), alpha: over },
  premultiplied: { color: over, alpha: over },
  additive: { color: component('src-alpha', 'one'), alpha: keepBelow },
  add: { color: component('one', 'one'), alpha: component('one', 'one') },
  multiply: { color: component('dst', 'zero'), alpha: keepBelow },
  min: { color: component('one', 'one', 'min'), alpha: component('one', 'one', 'min') },
  max: { color: component('one', 'one', 'max'), alpha: component('one', 'one', 'max') },
} as const satisfies Record<string, GPUBlendState | undefined>;

/** A named mode, or a blend state that is used as it is. */
export type Blending = keyof typeof BLEND_STATES | GPUBlendState;

/** The WebGPU blend state of a mode; undefined where nothing is blended. */
export function blendState(mode?: Blending): GPUBlendState | undefined {
  if (mode === undefined || typeof mode === 'object') return mode;
  if (!Object.hasOwn(BLEND_STATES, mode)) throw new Error(`unknown blending ${mode}`);
  return BLEND_STATES[mode];
}
