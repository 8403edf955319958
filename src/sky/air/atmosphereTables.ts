import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';

/** Radius of the ground at sea level (km). */
export const ATMO_RG = 6360;
/** Radius of the top of the atmosphere (km). */
export const ATMO_RT = 6460;

export const TRANSMITTANCE_LUT_WIDTH = 256;
export const TRANSMITTANCE_LUT_HEIGHT = 64;
export const MULTISCAT_LUT_SIZE = 32;
export const SKY_VIEW_LUT_WIDTH = 192;
export const SKY_VIEW_LUT_HEIGHT = 108;

/** The numbers above as the shaders know them; `ATMO_H` is how far the horizon is from the top. */
export const atmosphereConstants = `
const ATMO_RG = ${wgslFloat(ATMO_RG)};
const ATMO_RT = ${wgslFloat(ATMO_RT)};
const ATMO_H = ${wgslFloat(Math.sqrt(ATMO_RT ** 2 - ATMO_RG ** 2))};
const TRANSMITTANCE_LUT_SIZE = vec2f(${TRANSMITTANCE_LUT_WIDTH}, ${TRANSMITTANCE_LUT_HEIGHT});
const MULTISCAT_LUT_SIZE = ${wgslFloat(MULTISCAT_LUT_SIZE)};
const SKY_VIEW_LUT_SIZE = vec2f(${SKY_VIEW_LUT_WIDTH}, ${SKY_VIEW_LUT_HEIGHT});
`;

/** A table of colours that a kernel fills and shaders look up. */
export function createLutTexture(width: number, height: number, label: string): GpuTexture {
  return new GpuTexture({ label, width, height, format: 'rgba16float', usage: ['sample', 'storage'] });
}
