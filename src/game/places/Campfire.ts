import { type BufferGeometry, Color, Vector3 } from 'three';
import { cylinderPart, spherePart } from '../../boat/partShapes.ts';
import type { RenderTarget } from '../../gpu/RenderTarget.ts';
import { type LocalLightSource, lampStrength } from '../../post/LocalLights.ts';
import type { GameCampfire } from '../GameWorld.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { Flames } from './Flames.ts';
import { GamePlace, type PlaceOptions } from './GamePlace.ts';
import { PropParts } from './PropParts.ts';
import { campfireSite } from './sites.ts';

const LIGHT = 2.2;

export interface CampfireOptions extends PlaceOptions {
  /** The view without what is transparent; nothing is seen to burn without it. */
  sceneCopy?: RenderTarget;
}

/** The fire on the beach: it cooks the catch, and lights the night. */
export class Campfire extends GamePlace implements GameCampfire {
  readonly light: LocalLightSource;
  private readonly _flames: Flames | undefined;
  private _time = 20 * Math.random();

  constructor(options: CampfireOptions) {
    super(options, 'Campfire', campfireSite, 3);
    this._build(buildFirePit(), createGamePropMaterial('campfire'));
    this._block(options.colliders, [{ tag: 'campfire', y: 0.4, half: [0.9, 0.8, 0.9] }]);
    this.light = {
      position: this.position.clone().add(new Vector3(0, 0.55, 0)),
      color: new Color(1, 0.5, 0.18),
      intensity: LIGHT,
      range: 9,
      kind: 'campfire',
      scale: 1,
    };
    if (options.sceneCopy) {
      this._flames = new Flames(options.sceneCopy);
      this.group.add(this._flames.mesh);
    }
  }

  update(dt: number): void {
    this._time += dt;
    const vigour = 1 + 0.16 * Math.sin(5.3 * this._time) + 0.09 * Math.sin(13.7 * this._time);
    this.light.intensity = LIGHT * vigour;
    this._flames?.update(lampStrength(), vigour);
  }
}

function buildFirePit(): BufferGeometry {
  const parts = new PropParts();
  for (let k = 0; k < 8; k++) {
    const angle = (k * Math.PI) / 4;
    const [x, z] = [0.46 * Math.cos(angle), 0.46 * Math.sin(angle)];
    const stone = { color: 0x6e6e68, rough: 0.92 };
    parts.add(spherePart(0.1, 6, 5), stone, x, 0.05, z, 0, angle, 0, 1, 0.7 + 0.15 * (k % 3), 1);
  }
  const embers = { color: 0x3a1410, rough: 0.6 };
  parts.add(spherePart(0.16, 8, 6), embers, 0, 0.06, 0, 0, 0, 0, 1, 0.45, 1);
  for (let k = 0; k < 3; k++) {
    const angle = (k * 2 * Math.PI) / 3;
    const [x, z] = [0.14 * Math.cos(angle), 0.14 * Math.sin(angle)];
    const log = { color: 0x42301f, rough: 0.88 };
    parts.add(cylinderPart(0.04, 0.045, 0.62, 6), log, x, 0.16, z, 0.62, angle, 0.5);
  }
  return parts.merged();
}
