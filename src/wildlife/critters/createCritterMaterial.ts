/*
 * Puts together the material that poses and paints the critter mesh on the GPU. Numbers defined in
 * TypeScript are written out as shader constants, on which the joint and colour modules depend, so
 * both sides share one source. Records and bodies are bound as storage, limb layouts and gait
 * phases as uniforms.
 */
import { Vector4 } from 'three';
import { commonModule } from '../../gpu/commonModule.ts';
import { ShaderModule } from '../../gpu/ShaderModule.ts';
import type { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { Material } from '../../render/materials/Material.ts';
import type { InstanceRecords } from '../../render/records/InstanceRecords.ts';
import { BODY_VERTICES } from './buildCritterBodies.ts';
import { CritterKind } from './CritterKind.ts';
import colors from './critterColors.wgsl?raw';
import joints from './critterJoints.wgsl?raw';
import { critterGaitPhases } from './critterLimbLayout.ts';
import surface from './critterSurface.wgsl?raw';
import vertex from './critterVertex.wgsl?raw';

/**
 * Kinds and parts share one set of names, so a name used twice would overwrite the earlier value.
 */
const constants = {
  ...CritterKind,
  /** The parts of a crab that are coloured apart. */
  ...{ BODY: 0, LEG: 1, CLAW: 2, EYESTALK: 3 },
  BODY_VERTICES,
};

/**
 * `HERMIT: 1` becomes `const CRITTER_HERMIT = 1u;`, so the values must be whole and not negative.
 */
const critterConstants = new ShaderModule({
  name: 'critterConstants',
  code: Object.entries(constants)
    .map(([name, value]) => `const CRITTER_${name} = ${value}u;`)
    .join('\n'),
});

const critterJoints = new ShaderModule({
  name: 'critterJoints',
  deps: [commonModule, critterConstants],
  code: joints,
});

const critterColors = new ShaderModule({
  name: 'critterColors',
  deps: [commonModule, critterConstants],
  code: colors,
});

export interface CritterMaterialOptions {
  /**
   * Its `name` is also the key under which the buffer is bound.
   */
  records: InstanceRecords;
  /** The bodies of all kinds. */
  bodies: StorageBuffer;
  /** Their limb layouts. */
  limbs: Float32Array;
}

/** Poses each animal from its record, and paints it. */
export function createCritterMaterial({ records, bodies, limbs }: CritterMaterialOptions): Material {
  // Each gait phase takes a whole vec4f, since WGSL steps uniform arrays by 16 bytes. In the
  // vertex code `RECORD_2` is replaced by what `records.field(2)` returns; the pattern takes a
  // single digit, enough for slots 0 to 5.
  return new Material({
    name: 'Critters',
    roughness: 0.6,
    underwaterLighting: 'none',
    modules: [critterJoints, critterColors],
    uniforms: {
      critterLimbs: [`vec4f[${limbs.length / 4}]`, limbs],
      critterGait: [
        `vec4f[${critterGaitPhases.length}]`,
        critterGaitPhases.map(phase => new Vector4(phase, 0, 0, 0)),
      ],
    },
    storage: { [records.name]: records.buffer, critterBodies: bodies },
    attributes: { aLimb: 'vec4f', aRing: 'vec2f' },
    varyings: { vCritInfo: 'vec4f', vCritLocal: 'vec3f' },
    vertex: vertex.replace(/\bRECORD_(\d)\b/g, (_, slot) => records.field(Number(slot))),
    surface,
  });
}
