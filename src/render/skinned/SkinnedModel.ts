import { Group, type Vector3 } from 'three';
import { StorageBuffer } from '../../gpu/StorageBuffer.ts';
import { GlbTextures } from '../files/GlbTextures.ts';
import type { GltfMaterial } from '../files/gltfDocument.ts';
import type { Material } from '../materials/Material.ts';
import { SceneMesh } from '../SceneMesh.ts';
import { type ClipLayer, ClipPlayer, type PlayOptions } from './ClipPlayer.ts';
import { SkinPose } from './SkinPose.ts';
import { createSkinnedGeometry } from './skinnedGeometry.ts';
import type { GlbAnimation, ParsedGlb } from './skinnedGlb.ts';
import { createSkinnedMaterial, type SkinnedMaterialOptions, type SkinTextures } from './skinnedMaterial.ts';

export { createSkinnedMaterial } from './skinnedMaterial.ts';

/** What a file says about a material. */
export interface SkinnedMaterialDescriptor {
  gltfMaterial: GltfMaterial;
  name: string;
  textures: SkinTextures;
  alphaMode: string;
}

export interface SkinnedModelOptions {
  /** May change how a material of the file is made. */
  materials?: (descriptor: SkinnedMaterialDescriptor) => Partial<SkinnedMaterialOptions> | undefined;
}

/** An animated character: its meshes follow the joints, and its clips fade into each other. */
export class SkinnedModel {
  readonly gltf: ParsedGlb;
  /** To be placed in the scene. */
  readonly group = new Group();
  readonly meshes: SceneMesh[] = [];
  readonly materials: Material[] = [];
  readonly jointBuffer: StorageBuffer;
  private readonly _clips = new Map<string, GlbAnimation>();
  private readonly _player = new ClipPlayer();
  private readonly _pose: SkinPose;
  private _held = false;

  static async create(gltf: ParsedGlb, options: SkinnedModelOptions = {}): Promise<SkinnedModel> {
    const model = new SkinnedModel(gltf);
    await model._build(options);
    return model;
  }

  constructor(gltf: ParsedGlb) {
    const skin = gltf.skins[0];
    if (!skin) throw new Error('SkinnedModel: no skin');
    this.gltf = gltf;
    this.group.name = 'SkinnedModel';
    for (const clip of gltf.animations) this._clips.set(clip.name, clip);
    this._pose = new SkinPose(gltf, skin);
    this._pose.update([]);
    this.jointBuffer = new StorageBuffer({
      label: 'skinJoints',
      count: 2 * this._pose.jointCount,
      type: 'mat4x4f',
      data: this._pose.jointData,
    });
  }

  clipNames(): string[] {
    return [...this._clips.keys()];
  }

  /** Seconds; 0 for an unknown clip. */
  clipDuration(name: string): number {
    return this._clips.get(name)?.duration ?? 0;
  }

  /** The clip that plays or fades in. */
  get current(): string | undefined {
    return this._player.current;
  }

  /** Playing clips, oldest first. */
  get layers(): readonly ClipLayer[] {
    return this._player.layers;
  }

  /** Called with the clip's name when a clip that doesn't loop is over. */
  get onClipEnd() {
    return this._player.onClipEnd;
  }
  set onClipEnd(listener: ((name: string) => void) | undefined) {
    this._player.onClipEnd = listener;
  }

  /** Fades to a clip; one that plays already goes on undisturbed. */
  play(name: string, options?: PlayOptions): ClipLayer {
    const clip = this._clips.get(name);
    if (!clip) throw new Error(`SkinnedModel: no clip ${name}`);
    return this._player.play(clip, options);
  }

  /** Moves the clips on; a step of 0 shows no motion, as after a jump. */
  update(dt: number) {
    if (dt === 0) this._pose.restart();
    this._held = false;
    this._player.update(dt);
    this._pose.update(this._player.layers);
    this.jointBuffer.write(this._pose.jointData);
  }

  /** Stands still in this frame: without it the last step's motion would blur on. */
  hold() {
    if (this._held) return;
    this._held = true;
    this._pose.freeze();
    this.jointBuffer.write(this._pose.jointData);
  }

  /** Position of a node in the model's own frame. */
  nodeWorld(name: string, out: Vector3): Vector3 | undefined {
    const node = this.gltf.nodes.findIndex(n => n.name === name);
    return node < 0 ? undefined : out.fromArray(this._pose.world, 16 * node + 12);
  }

  /** Materials and textures are left to the caller. */
  dispose() {
    this.jointBuffer.destroy();
    for (const mesh of this.meshes) mesh.geometry.dispose();
  }

  private async _build(options: SkinnedModelOptions) {
    const { gltf } = this;
    const node = gltf.nodes.find(n => n.mesh !== undefined && n.skin !== undefined);
    if (node?.mesh === undefined) throw new Error('SkinnedModel: no skinned mesh');
    const textures = new GlbTextures(gltf);
    const made = new Map<number | undefined, Material>();
    for (const primitive of gltf.meshes[node.mesh]) {
      const gltfMaterial = gltf.materials[primitive.material ?? -1] ?? {};
      let material = made.get(primitive.material);
      if (!material) {
        material = await this._createMaterial(gltfMaterial, textures, options);
        made.set(primitive.material, material);
        this.materials.push(material);
      }
      const mesh = new SceneMesh(createSkinnedGeometry(primitive), material);
      mesh.name = `skinned:${gltfMaterial.name ?? ''}`;
      // The joints may carry it anywhere.
      mesh.frustumCulled = false;
      mesh.castShadow = true;
      this.group.add(mesh);
      this.meshes.push(mesh);
    }
  }

  private async _createMaterial(
    gltfMaterial: GltfMaterial,
    textures: GlbTextures,
    { materials }: SkinnedModelOptions,
  ): Promise<Material> {
    const { name = 'material', alphaMode = 'OPAQUE', pbrMetallicRoughness: pbr = {} } = gltfMaterial;
    const [albedo, orm, normal] = await Promise.all([
      textures.load(pbr.baseColorTexture, true),
      textures.load(pbr.metallicRoughnessTexture, false),
      textures.load(gltfMaterial.normalTexture, false),
    ]);
    const descriptor = { gltfMaterial, name, textures: { albedo, orm, normal }, alphaMode };
    return createSkinnedMaterial({
      name: `skinned-${name}`,
      joints: this._pose.jointCount,
      jointBuffer: this.jointBuffer,
      textures: descriptor.textures,
      alphaMode,
      alphaCutoff: gltfMaterial.alphaCutoff,
      doubleSided: gltfMaterial.doubleSided,
      roughness: pbr.roughnessFactor,
      metalness: pbr.metallicFactor,
      ...materials?.(descriptor),
    });
  }
}
