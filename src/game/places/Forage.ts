/*
 * Scatters items at random over a stretch of beach, finds the one nearest to a point and hands it
 * over when it is taken. The constructor fills the beach through `respawn`, and a later call
 * replaces everything. `items` and the meshes in the group must stay in step. An item's geometry
 * belongs to it and is disposed of with it, while the material is shared and lives on.
 */
import { Group, type Vector3 } from 'three';
import { MeshKit } from '../../render/kit/MeshKit.ts';
import type { Material } from '../../render/materials/Material.ts';
import { SceneMesh } from '../../render/SceneMesh.ts';
import type { BeachForage, ForageItem, ForageKind } from '../GameWorld.ts';
import type { RandomSource } from '../random.ts';
import { forageTable } from './forageTable.ts';
import type { PlaceOptions } from './GamePlace.ts';

export const FORAGE_AREA = { xMin: -140, xMax: 160, zMin: -50, zMax: 30 } as const;
export const FORAGE_MIN_COUNT = 7;
export const FORAGE_SPACING = 1.8;
/** The sea takes what lies lower. */
const LOWEST_GROUND = 0.2;
/** Most of the area is sea. */
const TRIES_PER_ITEM = 60;
const REACH = 1.6;

const kinds = Object.keys(forageTable) as ForageKind[];
const weightSum = kinds.reduce((sum, kind) => sum + forageTable[kind].weight, 0);

interface LyingItem extends ForageItem {
  mesh: SceneMesh;
}

interface ForageOptions extends PlaceOptions {
  /** Of all natural things that lie about. */
  material: Material;
  random?: RandomSource;
}

/** What lies on the beach, other things every day. */
export class Forage implements BeachForage {
  readonly group = new Group();
  items: LyingItem[] = [];
  private readonly _terrain: PlaceOptions['terrain'];
  private readonly _material: Material;
  private readonly _random: RandomSource;

  constructor({ scene, terrain, material, random = Math.random }: ForageOptions) {
    this._terrain = terrain;
    this._material = material;
    this._random = random;
    this.group.name = 'Forage';
    scene.add(this.group);
    this.respawn();
  }

  /** Clears the beach for what the night has washed up. */
  respawn(): void {
    // Leaving the group doesn't free a geometry, so this comes before the list is emptied.
    for (const { mesh } of this.items) mesh.geometry.dispose();
    this.group.clear();
    this.items = [];
    const { _random: random } = this;
    const { xMin, xMax, zMin, zMax } = FORAGE_AREA;
    // Between 7 and 11 items.
    const count = FORAGE_MIN_COUNT + Math.floor(5 * random());
    // The limit, 420 tries for 7 items, ends the loop even where hardly any ground is dry or free.
    // Fewer items than `count` may then lie there, or none.
    for (let tries = TRIES_PER_ITEM * count; tries > 0 && this.items.length < count; tries--) {
      const x = xMin + (xMax - xMin) * random();
      const z = zMin + (zMax - zMin) * random();
      const ground = this._terrain.heightAt(x, z);
      const isFree = this.items.every(
        ({ position }) => Math.hypot(position.x - x, position.z - z) >= FORAGE_SPACING,
      );
      if (ground > LOWEST_GROUND && isFree) this._place(this._pickKind(), x, ground, z);
    }
  }

  /** The nearest item, at any height. */
  inRange(point: Vector3, radius = REACH): LyingItem | null {
    let nearest: LyingItem | null = null;
    // Starting from the radius makes one comparison do for both tests. An item exactly at the
    // radius is out of reach, and of two equally near the first one stays.
    let least = radius;
    for (const item of this.items) {
      const distance = Math.hypot(item.position.x - point.x, item.position.z - point.z);
      if (distance >= least) continue;
      least = distance;
      nearest = item;
    }
    return nearest;
  }

  /** Null when it is gone already. */
  take(item: ForageItem): Pick<ForageItem, 'kind' | 'energy' | 'value'> | null {
    // Compared by identity, so an item taken before, or left over from before a `respawn`, is not
    // found and can't be had twice.
    const lying = this.items.find(other => other === item);
    if (!lying) return null;
    this.items = this.items.filter(other => other !== lying);
    this.group.remove(lying.mesh);
    lying.mesh.geometry.dispose();
    const { kind, energy, value } = lying;
    return { kind, energy, value };
  }

  private _pickKind(): ForageKind {
    // Weights needn't add up to 1. With weights 3 and 1, a draw of 0.5 gives 2, which the first
    // kind uses up; a draw of 0.9 gives 3.6, leaves 0.6 after the first and falls to the second.
    // The last kind steps in should rounding leave a remainder.
    let left = this._random() * weightSum;
    return kinds.find(kind => (left -= forageTable[kind].weight) <= 0) ?? kinds[kinds.length - 1];
  }

  private _place(kind: ForageKind, x: number, ground: number, z: number): void {
    const { lay, energy, value } = forageTable[kind];
    const kit = new MeshKit();
    lay({
      kit,
      // Heights are relative to the item's own ground, because the mesh is set down at that height
      // below.
      ground: (dx, dz) => this._terrain.heightAt(x + dx, z + dz) - ground,
      rand: this._random,
    });
    const mesh = new SceneMesh(kit.batch('nature').build(), this._material);
    mesh.position.set(x, ground, z);
    mesh.castShadow = true;
    mesh.staticVelocity = true;
    this.group.add(mesh);
    // The item shares the mesh's position vector, so moving the mesh moves what `inRange`
    // measures.
    this.items.push({ kind, mesh, position: mesh.position, energy, value });
  }
}
