import { type BufferGeometry, Color, Vector3 } from 'three';
import type { LampShelter } from '../../light/LampShelter.ts';
import type { LocalLightSource } from '../../light/LocalLights.ts';
import type { Material } from '../../render/materials/Material.ts';
import { getStallAssets, type StallAssets } from '../stall/StallKit.ts';
import type { GroundHeight } from '../stall/stallPlacing.ts';
import { GamePlace, type PlaceOptions } from './GamePlace.ts';

interface StallOptions extends PlaceOptions {
  name: string;
  site: { x: number; z: number; yaw: number };
  /** Where its light hangs, in its own frame. */
  lantern: readonly [x: number, y: number, z: number];
  /** What keeps that light in, in the same frame. */
  shelter?: LampShelter;
  /** Out of the props and textures that both stalls share. */
  build(assets: StallAssets, ground: GroundHeight): BufferGeometry;
  /** What stands there when those can't be had, and is said then. */
  plain: { build(): BufferGeometry; material: Material; complaint: string };
}

/** A place where somebody trades. It is empty until its files have arrived. */
export class Stall extends GamePlace {
  /** Settles once the stall stands, in either form. */
  readonly ready: Promise<void>;
  readonly lantern: LocalLightSource;

  constructor(options: StallOptions) {
    super(options, options.name, options.site);
    this.lantern = {
      position: this.group.localToWorld(new Vector3(...options.lantern)),
      color: new Color(1, 0.72, 0.42),
      intensity: 7.5,
      range: 11,
      kind: 'lantern',
      flicker: 0.08,
      shelter: options.shelter && this._placeShelter(options.shelter),
    };
    this.ready = this._furnish(options);
  }

  private _placeShelter({ x, z, yaw, half, walls, roof, roofSlope }: LampShelter): LampShelter {
    const { position, group } = this;
    const middle = group.localToWorld(new Vector3(x, 0, z));
    const [right, left, front, back] = walls.map(top => position.y + top);
    return {
      x: middle.x,
      z: middle.z,
      yaw: yaw + group.rotation.y,
      half,
      walls: [right, left, front, back],
      roof: position.y + roof,
      roofSlope,
    };
  }

  private async _furnish({ name, terrain, build, plain }: StallOptions): Promise<void> {
    try {
      const assets = await getStallAssets();
      const point = new Vector3();
      const ground: GroundHeight = (x, z) => {
        this.group.localToWorld(point.set(x, 0, z));
        return terrain.heightAt(point.x, point.z) - this.position.y;
      };
      this._build(build(assets, ground), assets.material, `${name}Stall`);
    } catch (error) {
      console.error(plain.complaint, error);
      this._build(plain.build(), plain.material);
    }
  }
}
