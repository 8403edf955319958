/**
 * Builds the shared GPU samplers from a table of descriptors, which are put together from a filter
 * preset and an address mode. The table's keys also provide the sampler names, their types and
 * their debug labels.
 */
const linear = { magFilter: 'linear', minFilter: 'linear', mipmapFilter: 'linear' } as const;
const nearest = { magFilter: 'nearest', minFilter: 'nearest', mipmapFilter: 'nearest' } as const;

function address(mode: GPUAddressMode) {
  return { addressModeU: mode, addressModeV: mode, addressModeW: mode };
}

/**
 * WebGPU accepts a maxAnisotropy above 1 only when all three filters are linear, so the aniso
 * entries must build on the linear preset.
 */
const SAMPLERS = {
  linearRepeat: { ...linear, ...address('repeat') },
  linearClamp: { ...linear, ...address('clamp-to-edge') },
  linearMirror: { ...linear, ...address('mirror-repeat') },
  anisoRepeat: { ...linear, ...address('repeat'), maxAnisotropy: 8 },
  aniso4Repeat: { ...linear, ...address('repeat'), maxAnisotropy: 4 },
  anisoClamp: { ...linear, ...address('clamp-to-edge'), maxAnisotropy: 8 },
  nearestClamp: { ...nearest, ...address('clamp-to-edge') },
  nearestRepeat: { ...nearest, ...address('repeat') },
  shadow: { magFilter: 'linear', minFilter: 'linear', compare: 'less' },
} satisfies Record<string, GPUSamplerDescriptor>;

export type SamplerName = keyof typeof SAMPLERS;
export type Samplers = Readonly<Record<SamplerName, GPUSampler>>;

/** The samplers that every shader of the game shares. */
export function createSamplers(device: GPUDevice): Samplers {
  const create = (name: SamplerName) => device.createSampler({ label: name, ...SAMPLERS[name] });
  // Listing the names lets the compiler report a table entry that has no sampler here, which a
  // loop over the keys would need a cast to hide.
  return {
    linearRepeat: create('linearRepeat'),
    linearClamp: create('linearClamp'),
    linearMirror: create('linearMirror'),
    anisoRepeat: create('anisoRepeat'),
    aniso4Repeat: create('aniso4Repeat'),
    anisoClamp: create('anisoClamp'),
    nearestClamp: create('nearestClamp'),
    nearestRepeat: create('nearestRepeat'),
    shadow: create('shadow'),
  };
}
