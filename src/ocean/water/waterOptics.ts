import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { REFRACTION_GUARD } from './refractionGuard.ts';
import waterFresnelCode from './waterFresnel.wgsl?raw';
import waterHelpersCode from './waterHelpers.wgsl?raw';

/** Refractive index of water. */
const WATER_IOR = 1.333;

export const waterFresnelModule = new ShaderModule({
  name: 'waterFresnel',
  deps: [commonModule],
  code: `const WATER_IOR = ${WATER_IOR};\n${waterFresnelCode}`,
});

const { cx, cy, sx, sy } = REFRACTION_GUARD;

/** Calls the textures of the water material by name, so only its shader can include it. */
export const waterHelpersModule = new ShaderModule({
  name: 'waterHelpers',
  deps: [commonModule],
  code: `const WATER_GUARD_CENTRE = vec2f(${cx.toFixed(6)}, ${cy.toFixed(6)});
const WATER_GUARD_SIZE = vec2f(${sx.toFixed(6)}, ${sy.toFixed(6)});
${waterHelpersCode}`,
});
