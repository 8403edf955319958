/*
 * Loads the whale's model and, every frame, moves her, picks the level of detail to draw and sets
 * off her spray. Loading fetches and decodes everything first, adds her to the scene last and then
 * runs one update without elapsed time, so she is posed before she is first drawn. Until then
 * updates do nothing. Her brain supplies the position, water height and wetness from which the
 * rest of the frame is derived, so it is updated first.
 */
import { type Camera, Group, type Object3D } from 'three';
import type { GpuTexture } from '../../gpu/GpuTexture.ts';
import { RenderLayer } from '../../render/drawing/renderLayers.ts';
import { fetchAsset } from '../../render/files/fetchAsset.ts';
import type { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import { chooseWhaleLevel, isWhaleHidden } from './chooseWhaleLevel.ts';
import { createWhaleMaterial } from './createWhaleMaterial.ts';
import { loadPngTexture } from './loadPngTexture.ts';
import { readWhaleLevel } from './readWhaleLevel.ts';
import { WhaleBody } from './WhaleBody.ts';
import type { WhaleBrainOptions } from './WhaleBrain.ts';
import type { WhaleManifest } from './WhaleManifest.ts';
import { WhaleSpray, type WhaleSprayTarget } from './WhaleSpray.ts';
import { WhaleWater } from './WhaleWater.ts';

export interface WhaleOptions extends Omit<WhaleBrainOptions, 'seed'> {
  scene: Object3D;
  spray?: WhaleSprayTarget;
  /** Folder of her files. */
  url?: string;
}

/** Seconds in which the shine of a wet back fades. */
const DRYING = 12;

/** The humpback whale of the bay. She takes no step before her files are loaded. */
export class Whale extends WhaleBody {
  readonly scene: Object3D;
  readonly url: string;
  readonly group = new Group();
  ready = false;
  /** One for each level of detail, the finest first. */
  meshes: readonly SceneMesh[] = [];
  /** The level that is drawn; −1 while she can't be seen. */
  lod = 0;
  material: Material | undefined;
  albedoTex: GpuTexture | undefined;
  heightTex: GpuTexture | undefined;

  private readonly _spray: WhaleSprayTarget | undefined;
  private readonly _effects: WhaleSpray | undefined;
  private readonly _marks = new WhaleWater();
  /**
   * Kept even when loading fails, so later calls get the same rejection and nothing is fetched
   * again.
   */
  private _loading: Promise<void> | undefined;
  /**
   * The last level chosen by distance. Unlike `lod` it survives while she is hidden, because the
   * next choice starts from it and the limits depend on the current level.
   */
  private _level = 0;

  constructor({ scene, spray, url = './models/whale/', ...surroundings }: WhaleOptions) {
    super(surroundings);
    this.scene = scene;
    this.url = url;
    this.group.name = 'Whale';
    this._spray = spray;
    // Without a spray target there are no effects, and the update skips them.
    this._effects = spray && new WhaleSpray(this, spray);
  }

  /** Brings her into the scene; fails when a file is missing or broken. */
  load(): Promise<void> {
    return (this._loading ??= this._load());
  }

  update(dt: number, camera?: Camera) {
    if (!this.ready) return;
    const { brain, material, meshes } = this;
    brain.update(dt);
    this._pose();
    this._marks.update(this, dt, this._spray);
    material?.set('whaleWater', brain.water);
    // 1 while the wet age is 0, about 0.37 after 12 s and 0.14 after 24 s.
    material?.set('whaleWet', Math.exp(-brain.wetAge / DRYING));
    this.lod = this._chooseLevel(camera);
    for (let level = 0; level < meshes.length; level++) {
      const { geometry } = meshes[level];
      // With a level of −1 no index matches, so all meshes are hidden.
      meshes[level].visible = level === this.lod;
      // This class never moves the group or the meshes, so the bounding sphere has to be carried
      // along with her.
      geometry.boundingSphere?.center.copy(brain.position);
    }
    // An update with no elapsed time refreshes pose and level but emits nothing here.
    if (dt > 0) this._effects?.update(dt);
  }

  private _chooseLevel(camera: Camera | undefined): number {
    if (!camera) return 0;
    const { position, water, backDepth } = this.brain;
    const distance = camera.position.distanceTo(position);
    // Capped at the coarsest mesh there is: with two meshes, a choice of 2 becomes 1.
    this._level = Math.min(chooseWhaleLevel(this._level, distance), this.meshes.length - 1);
    return isWhaleHidden(distance, camera.position.y < water, backDepth) ? -1 : this._level;
  }

  private async _load() {
    const { url } = this;
    const [text, file] = await Promise.all([
      fetchAsset('Whale', `${url}humpback.json`),
      fetchAsset('Whale', `${url}humpback.bin`),
    ]);
    const manifest: WhaleManifest = JSON.parse(new TextDecoder().decode(text));
    const { textures, levels } = manifest;
    // Read before the textures are requested, so a broken geometry file fails the load early.
    const geometries = levels.map(level => readWhaleLevel(file, level));
    if (textures) {
      [this.albedoTex, this.heightTex] = await Promise.all([
        loadPngTexture(url + textures.albedo, true),
        loadPngTexture(url + textures.height, false),
      ]);
    }
    this._setupRig(manifest);
    const { albedoTex: albedo, heightTex: height } = this;
    // The textures are passed on only when both are there; otherwise the material gets undefined.
    const material = createWhaleMaterial(this, albedo && height && { albedo, height });
    this.material = material;
    this.meshes = geometries.map((geometry, i) => {
      // All levels share one material, so values set in an update hold for whichever is drawn.
      const mesh = new SceneMesh(geometry, material);
      mesh.name = `Whale_${levels[i].name}`;
      mesh.castShadow = true;
      mesh.layers.set(RenderLayer.OPAQUE);
      mesh.visible = false;
      return mesh;
    });
    this.group.add(...this.meshes);
    this.scene.add(this.group);
    this.ready = true;
    // Must follow `ready`, or the update would return at once and leave every mesh invisible.
    this.update(0);
  }
}
