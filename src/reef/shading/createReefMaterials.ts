/*
 * Builds the four reef materials: hard and soft, each once for whole items and once for fading
 * ones. All four share one shader module, which puts generated WGSL constants ahead of the reef's
 * shader sources and binds the noise and the view. Each material adds its own batch's module and
 * opens its vertex code with generated lines that fetch the instance's record, so the batch's
 * record and the names given here must agree.
 */
import { commonModule } from '../../gpu/commonModule.ts';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { UniformBlock } from '../../gpu/UniformBlock.ts';
import { wgslFloat } from '../../gpu/wgslText.ts';
import type { InstanceBatch } from '../../render/batch/InstanceBatch.ts';
import { lodFadeModule } from '../../render/batch/lodFadeModule.ts';
import { Material } from '../../render/materials/Material.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { wgslConstBlock } from '../../terrain/wgslPalette.ts';
import { ReefSurface } from './ReefSurface.ts';
import common from './reefCommon.wgsl?raw';
import corals from './reefCorals.wgsl?raw';
import hard from './reefHard.wgsl?raw';
import hardSurface from './reefHardSurface.wgsl?raw';
import others from './reefOthers.wgsl?raw';
import { reefPalette } from './reefPalette.ts';
import patterns from './reefPatterns.wgsl?raw';
import rock from './reefRock.wgsl?raw';
import soft from './reefSoft.wgsl?raw';
import softSurface from './reefSoftSurface.wgsl?raw';
import surge from './reefSurge.wgsl?raw';
import vertex from './reefVertex.wgsl?raw';

export interface ReefMaterialOptions {
  hard: InstanceBatch;
  soft: InstanceBatch;
  noise: GpuTexture;
  /** Where the reef was last culled for, and how far it is drawn. */
  view: UniformBlock;
}

/** One pair for whole items, one for those that cross from one level of detail to the next. */
export function createReefMaterials({ hard, soft, noise, view }: ReefMaterialOptions) {
  const module = createModule(noise, view);
  // Only the way the record is found and the fade varying differ within a kind; both pairs read
  // the same two batches.
  const createPair = (fade: boolean) => ({
    hard: createMaterial('Reef', hard, module, fade),
    soft: createMaterial('ReefSoft', soft, module, fade),
  });
  return { whole: createPair(false), fading: createPair(true) };
}

function createModule(noise: GpuTexture, view: UniformBlock): ShaderModule {
  const { x, y } = WorldLayout.swellDir;
  // The shader's ids come from the same table as the TypeScript ones, so the two can't drift
  // apart: rock becomes `const REEF_rock: i32 = 0;`.
  const surfaces = Object.entries(ReefSurface).map(([name, id]) => `const REEF_${name}: i32 = ${id};`);
  return new ShaderModule({
    name: 'reef',
    deps: [commonModule, lodFadeModule],
    bindings: { reefNoise: { texture: noise }, reefView: { uniform: view } },
    code: [
      ...surfaces,
      wgslConstBlock('REEF_', reefPalette),
      `const REEF_SWELL_DIR = vec2f(${wgslFloat(x)}, ${wgslFloat(y)});`,
      `const REEF_SWELL_SIDE = vec2f(${wgslFloat(-y)}, ${wgslFloat(x)});`,
      surge,
      common,
      patterns,
      rock,
      corals,
      others,
      hard,
      soft,
    ].join('\n'),
  });
}

function createMaterial(name: string, batch: InstanceBatch, module: ShaderModule, fade: boolean): Material {
  // The kind hangs on this exact name, so a renamed soft material would silently take the hard
  // surface, front faces only and no alpha test.
  const isSoft = name === 'ReefSoft';
  return new Material({
    name: fade ? `${name}Fade` : name,
    roughness: isSoft ? 0.85 : 0.8,
    side: isSoft ? 'double' : 'front',
    alphaTest: isSoft ? 0.5 : 0,
    modules: [module, batch.module],
    attributes: { aKind: 'f32', aData: 'vec4f' },
    varyings: {
      vReefColors: 'vec2u',
      vReefLocal: 'vec3f',
      vReefData: 'vec4f',
      vReefInfo: 'vec3f',
      ...(fade && { vReefFade: 'vec2f' }),
    },
    defines: { REEF_FADE: Number(fade), SEABED: 1 },
    vertex: readRecord(batch, fade) + vertex,
    surface: isSoft ? softSurface : hardSurface,
  });
}

/** WGSL that fetches the instance's record. */
function readRecord(batch: InstanceBatch, fade: boolean): string {
  const names = ['place', 'turn', 'look', 'form'];
  // Both branches must declare `index`, since the record's expressions below are built on that
  // name. The fading one also writes `vReefFade`, a varying that exists only when `fade` is set.
  const index = fade
    ? `let entry = ${batch.fadeEntry()};
let index = entry.index;
o.vReefFade = vec2f(entry.fade, entry.outgoing);`
    : `let index = ${batch.recordIndex()};`;
  // Parts are named by position, so their order in the batch's record matters. The empty last item
  // ends the text with a line break, which keeps the vertex source off the last `let`.
  return [index, ...batch.record('index').map((part, k) => `let ${names[k]} = ${part};`), ''].join('\n');
}
