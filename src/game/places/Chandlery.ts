/*
 * Sets up a trading table with its vendor. The base class fetches the stall's mesh in the
 * background, while this constructor adds the solid boxes and the vendor at once, so neither waits
 * for the files or depends on which form of the stall appears. The vendor and the plain table
 * share one material, the caller's if there is one.
 */
import { Vector3 } from 'three';
import type { Material } from '../../render/materials/Material.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { buildChandleryStall } from '../stall/buildChandleryStall.ts';
import { buildPlainTable } from './buildPlainTable.ts';
import type { PlaceOptions } from './GamePlace.ts';
import { Stall } from './Stall.ts';
import { chandlerySite } from './sites.ts';
import { Vendor } from './Vendor.ts';

/** She stands behind her table. */
const MARTA_Z = -0.75;

/** Marta's table by the boathouse, where one buys gear and diesel. */
export class Chandlery extends Stall {
  readonly vendor: Vendor;

  constructor(
    options: PlaceOptions & { material?: Material },
    readonly material = options.material ?? createGamePropMaterial('chandlery'),
  ) {
    // The parameter `material` is used in here because `this.material` can't be read until `super`
    // has returned.
    super({
      ...options,
      name: 'Chandlery',
      site: chandlerySite,
      lantern: [-0.54, 1.05, 0.18],
      build: buildChandleryStall,
      plain: {
        build: buildPlainTable,
        material,
        complaint: 'Chandlery: stall assets failed, using the plain table',
      },
    });
    const { scene, terrain, colliders } = options;
    // Offsets are in the stall's own frame. Without `y` a box rests on the stall's ground level,
    // so a half height of 0.45 makes the table's box 0.9 high.
    this._block(colliders, [
      { tag: 'chandlery', half: [1, 0.45, 0.4] },
      { tag: 'chandleryProps', z: -1.4, half: [0.62, 0.8, 0.22] },
      { tag: 'chandleryProps', x: 1.25, z: 0.2, half: [0.3, 0.26, 0.3] },
      { tag: 'chandleryProps', x: -1.35, z: -0.9, half: [0.15, 0.9, 0.3] },
      { tag: 'chandleryProps', x: 1.35, z: -0.75, half: [0.27, 0.17, 0.42], walkable: true },
      // The posts of the sign, with all that hangs from them.
      { tag: 'chandlerySign', z: -1.67, half: [1.42, 1.35, 0.13] },
      { tag: 'vendor', z: MARTA_Z, half: [0.24, 0.85, 0.2] },
    ]);
    // Only x and z come from the stall's frame. The height is read from the terrain where she
    // stands, since the ground there may differ from that at the stall's middle.
    const position = this.group.localToWorld(new Vector3(0, 0, MARTA_Z));
    position.y = terrain.heightAt(position.x, position.z);
    this.vendor = new Vendor({
      id: 'marta',
      name: 'Marta · Chandlery',
      kind: 'shop',
      position,
      yaw: chandlerySite.yaw,
      radius: 3,
      greeting: 'Line, reels, a bigger hold, diesel. What do you need?',
      material,
      character: { url: './models/characters/marta.glb', talk: 'gestic_talk_neutral_01' },
      look: {
        shirt: 0x8a3b32,
        trousers: 0x2f3b4a,
        apron: 0x3d5a4a,
        hat: 0x2c3a44,
        hair: 0x3a2c22,
        skin: 0x7a5236,
      },
    });
    scene.add(this.vendor.group);
  }
}
