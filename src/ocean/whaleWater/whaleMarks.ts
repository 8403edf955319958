import { ShaderModule } from '../../gpu/ShaderModule.ts';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import whaleWaterCode from './whaleWater.wgsl?raw';

export const MAX_MARKS = 6;

/** Marks on the sea: x, z, radius (m) and amount, above 0 for foam and below for a slick. */
export const whaleMarks = new UniformBlock(
  'WhaleMarks',
  {
    marks: [
      `vec4f[${MAX_MARKS}]`,
      Float32Array.from({ length: 4 * MAX_MARKS }, (_, i) => Number(i % 4 === 2)),
    ],
  },
  { label: 'whaleMarks' },
);

/** The WGSL function `whaleWater`, which the sea asks for her foam and slicks. */
export const whaleWaterModule = new ShaderModule({
  name: 'whaleWater',
  uniforms: whaleMarks,
  code: `const WHALE_MARKS = ${MAX_MARKS}u;\n${whaleWaterCode}`,
});
