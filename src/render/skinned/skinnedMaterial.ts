/*
 * Builds the `Material` for a skinned mesh from its joint buffer, its optional textures and a few
 * surface settings. The joint count is written into the vertex WGSL as text, while the matrices
 * arrive as the storage buffer `skinJoints`. Extra WGSL from the caller is appended to the
 * built-in surface code.
 */
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import type { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { Material, type MaterialOptions } from '../materials/Material.ts';
import surface from './skinnedSurface.wgsl?raw';
import vertex from './skinnedVertex.wgsl?raw';

export interface SkinTextures {
  albedo?: GpuTexture;
  normal?: GpuTexture;
  /** Roughness in green, metalness in blue. */
  orm?: GpuTexture;
}

export interface SkinnedMaterialOptions
  extends Pick<
    MaterialOptions,
    'name' | 'uniforms' | 'color' | 'roughness' | 'metalness' | 'defines' | 'modules'
  > {
  /** Number of joints. */
  joints: number;
  /** Their matrices, current and previous. */
  jointBuffer: StorageBuffer;
  textures?: SkinTextures;
  /**
   * 'MASK' and 'BLEND' both cut out at `alphaCutoff`; with another value the cutoff is ignored and
   * the test is 0.
   */
  alphaMode?: string;
  alphaCutoff?: number;
  doubleSided?: boolean;
  /** WGSL that runs after the textures. */
  surface?: string;
}

/**
 * `replace` with a string changes only the first `JOINT_COUNT`, so 64 joints turn that one place
 * into `64u`. The caller's `defines` are spread last and therefore win over the `HAS_` flags.
 */
export function createSkinnedMaterial(options: SkinnedMaterialOptions): Material {
  const { joints, jointBuffer, textures = {}, alphaMode = 'OPAQUE', alphaCutoff = 0.5 } = options;
  const { albedo, normal, orm } = textures;
  // Holds just the textures that were given. The `HAS_` defines below follow the same three
  // values, so bindings and shader branches must change together.
  const bound: Record<string, GpuTexture> = {};
  if (albedo) bound.chAlbedo = albedo;
  if (normal) bound.chNormal = normal;
  if (orm) bound.chOrm = orm;
  return new Material({
    name: options.name,
    modules: options.modules,
    uniforms: options.uniforms,
    color: options.color,
    roughness: options.roughness ?? 1,
    metalness: options.metalness ?? 1,
    attributes: { skinIndex: 'vec4u', skinWeight: 'vec4f' },
    storage: { skinJoints: jointBuffer },
    textures: bound,
    side: options.doubleSided ? 'double' : 'front',
    // Hair and lashes are cut out rather than blended, which would need sorting.
    alphaTest: alphaMode === 'MASK' || alphaMode === 'BLEND' ? alphaCutoff : 0,
    defines: {
      HAS_ALBEDO: albedo ? 1 : 0,
      HAS_ORM: orm ? 1 : 0,
      HAS_NORMAL: normal ? 1 : 0,
      ...options.defines,
    },
    vertex: vertex.replace('JOINT_COUNT', `${joints}u`),
    surface: surface + (options.surface ?? ''),
  });
}
