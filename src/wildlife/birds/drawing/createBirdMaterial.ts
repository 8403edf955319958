/*
 * Puts together the shader source and the bindings for drawing birds of all species with one
 * material. Numbers that TypeScript and WGSL must agree on are written into the source as
 * constants, ahead of the pose, plumage and sun code that shares their module. The vertex stage
 * first gathers a bird's rows into a `BirdRecord`, then runs the common vertex code.
 */
import { commonModule } from '../../../gpu/commonModule.ts';
import { ShaderModule } from '../../../gpu/ShaderModule.ts';
import type { StorageBuffer } from '../../../gpu/StorageBuffer.ts';
import { Material } from '../../../render/materials/Material.ts';
import type { InstanceRecords } from '../../../render/records/InstanceRecords.ts';
import { BirdKind } from '../BirdKind.ts';
import { BirdPart } from '../BirdPart.ts';
import spot from '../plumage/birdSpot.wgsl?raw';
import pelican from '../plumage/brownPelican.wgsl?raw';
import frigate from '../plumage/frigatebird.wgsl?raw';
import gull from '../plumage/laughingGull.wgsl?raw';
import paint from '../plumage/paintBird.wgsl?raw';
import tern from '../plumage/royalTern.wgsl?raw';
import sanderling from '../plumage/sanderling.wgsl?raw';
import pose from './birdPose.wgsl?raw';
import sun from './birdSun.wgsl?raw';
import surface from './birdSurface.wgsl?raw';
import vertex from './birdVertex.wgsl?raw';

/**
 * `vertexCount` and the length of `joints` end up as numbers in the shader's text, so a material
 * fits only data of the sizes it was created with.
 */
interface BirdMaterialOptions {
  records: InstanceRecords;
  /** Four rows for each vertex of each species. */
  species: StorageBuffer;
  /** Vertices of a species. */
  vertexCount: number;
  /** Eight rows for each species. */
  joints: Float32Array;
}

/** Poses and paints all birds, of every species, in one draw. */
export function createBirdMaterial({ records, species, vertexCount, joints }: BirdMaterialOptions): Material {
  // One expression for each row of a record. They become the arguments of `BirdRecord` by
  // position, so the order of rows in `writeBirdRecord` must match the order of its members.
  const fields = Array.from({ length: records.stride }, (_, i) => records.field(i));
  return new Material({
    name: 'Birds',
    roughness: 0.72,
    // Feet are seen from below too.
    side: 'double',
    underwaterLighting: 'none',
    // In place of the usual look-up: see `materialSunModulation`.
    receiveShadows: false,
    defines: { MATERIAL_SUN_MODULATION: 1 },
    modules: [
      new ShaderModule({
        name: 'birds',
        deps: [commonModule],
        code: [
          `const BIRD_VERTICES = ${vertexCount}u;`,
          // BIRD_HEAD is a part, BIRD_GULL a species.
          constants(BirdPart),
          constants(BirdKind),
          pose,
          spot,
          gull,
          tern,
          pelican,
          frigate,
          sanderling,
          paint,
          sun,
        ].join('\n'),
      }),
    ],
    uniforms: { birdJoints: [`vec4f[${joints.length / 4}]`, joints] },
    storage: { [records.name]: records.buffer, birdSpecies: species },
    varyings: { vBirdRest: 'vec3f', vBirdRestN: 'vec3f', vBirdWay: 'vec4f', vBirdKind: 'vec3u' },
    vertex: `let bird = BirdRecord(\n${fields.join(',\n')});\n${vertex}`,
    surface,
  });
}

/**
 * Turns `HEAD: 2` into `const BIRD_HEAD = 2u;`. Values must be whole and not negative, and parts
 * and species may not share a name, since both get the same prefix in one module.
 */
function constants(values: Readonly<Record<string, number>>): string {
  return Object.entries(values)
    .map(([name, value]) => `const BIRD_${name} = ${value}u;`)
    .join('\n');
}
