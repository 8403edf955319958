import type { InstanceBatch } from '../../../render/batch/InstanceBatch.ts';
import { Material } from '../../../render/materials/Material.ts';
import displayVertex from './displayFishVertex.wgsl?raw';
import { fishModule } from './fishModule.ts';
import surface from './fishSurface.wgsl?raw';
import schoolVertex from './schoolFishVertex.wgsl?raw';

interface FishMaterialOptions {
  /** For the instances that cross from one level of detail to the next. */
  fade?: boolean;
}

/**
 * The skin of fish that swim. Their records: place and length; rotation; phase of the tail beat (radians), its
 * amplitude, bend of the body, and the model's number plus 0.9 × seed; way since the last frame, and phase.
 */
export function createFishMaterial(batch: InstanceBatch, { fade = false }: FishMaterialOptions = {}) {
  return createMaterial(fade ? 'FishFade' : 'Fish', batch, { fade, isDisplay: false });
}

/**
 * The skin of fish on display. Their records: place and length; rotation; the model's number plus 0.9 × seed, curl,
 * sag and opening of the jaw (radians); how cloudy, wet, dried and bloody it is.
 */
export function createFishPropsMaterial(batch: InstanceBatch, { fade = false }: FishMaterialOptions = {}) {
  return createMaterial(fade ? 'FishPropsFade' : 'FishProps', batch, { fade, isDisplay: true });
}

function createMaterial(
  name: string,
  batch: InstanceBatch,
  { fade, isDisplay }: { fade: boolean; isDisplay: boolean },
): Material {
  return new Material({
    name,
    roughness: 0.4,
    modules: [fishModule(), batch.module],
    attributes: { aData: 'vec4f', aKind: 'f32' },
    varyings: {
      vFishLocal: 'vec3f',
      vFishData: 'vec4f',
      vFishFlags: 'vec4f',
      vFishFade: 'vec2f',
      vFishKind: 'vec4u',
    },
    defines: { FISH_FADE: Number(fade), FISH_DISPLAY: Number(isDisplay), CLEARCOAT: Number(isDisplay) },
    vertex: fetchRecord(batch, fade) + (isDisplay ? displayVertex : schoolVertex),
    surface,
    shadow: isDisplay ? 'return fishFinCovers(i32(in.vs.vFishKind.x), in.vs.vFishData, in.pixel);' : '',
  });
}

/** WGSL that reads the instance's record, and the fade it is drawn with. */
function fetchRecord(batch: InstanceBatch, fade: boolean): string {
  const [place, turn, motion, states] = batch.record('index');
  const index = fade
    ? `let entry = ${batch.fadeEntry()};
let index = entry.index;
o.vFishFade = vec2f(entry.fade, entry.outgoing);`
    : `let index = ${batch.recordIndex()};
o.vFishFade = vec2f(1.0, 0.0);`;
  return `${index}
let place = ${place};
let turn = ${turn};
let motion = ${motion};
let states = ${states};
`;
}
