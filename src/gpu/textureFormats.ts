/**
 * Tells how many bytes a texel of a format takes and which sample type its binding declares.
 * Lookups go through formatInfo, which throws for a format outside the table, so that no size is
 * ever computed from undefined. A row of 100 rgba16float texels, for example, takes 100 * 8 = 800
 * bytes. The 32-bit float colour formats are listed as unfilterable, so their bindings do not
 * declare a filterable sample type.
 */
export interface FormatInfo {
  /** Bytes per texel. */
  bytes: number;
  /** Sample type that a binding of such a texture declares. */
  sample: GPUTextureSampleType;
}

/** The formats that the game's textures may have. */
const FORMATS: Partial<Record<GPUTextureFormat, FormatInfo>> = {
  r8unorm: { bytes: 1, sample: 'float' },
  rg8unorm: { bytes: 2, sample: 'float' },
  rgba8unorm: { bytes: 4, sample: 'float' },
  'rgba8unorm-srgb': { bytes: 4, sample: 'float' },
  bgra8unorm: { bytes: 4, sample: 'float' },
  r16float: { bytes: 2, sample: 'float' },
  rg16float: { bytes: 4, sample: 'float' },
  rgba16float: { bytes: 8, sample: 'float' },
  rg11b10ufloat: { bytes: 4, sample: 'float' },
  r32float: { bytes: 4, sample: 'unfilterable-float' },
  rg32float: { bytes: 8, sample: 'unfilterable-float' },
  rgba32float: { bytes: 16, sample: 'unfilterable-float' },
  r32uint: { bytes: 4, sample: 'uint' },
  rg32uint: { bytes: 8, sample: 'uint' },
  rgba32uint: { bytes: 16, sample: 'uint' },
  r32sint: { bytes: 4, sample: 'sint' },
  r8uint: { bytes: 1, sample: 'uint' },
  rgba8uint: { bytes: 4, sample: 'uint' },
  depth32float: { bytes: 4, sample: 'depth' },
  depth24plus: { bytes: 4, sample: 'depth' },
  'depth24plus-stencil8': { bytes: 4, sample: 'depth' },
};

export function formatInfo(format: GPUTextureFormat): FormatInfo {
  const known = FORMATS[format];
  if (!known) throw new Error(`Unknown texture format ${format}`);
  return known;
}
