import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import surface from './surface.wgsl?raw';

/** What a material says about a surface, and how such surfaces scatter light. */
export const surfaceModule = new ShaderModule({ name: 'surface', deps: [commonModule], code: surface });
