/*
 * Puts up a fire pit as one merged mesh, blocks the way through it, and adds a light and, given a
 * scene copy, flames. The constructor builds all this once. After that `update` turns the time
 * into one wavering factor and gives it to light and flames alike, so that they flare up together.
 * The pit's shape rests on fixed seeds, while the flicker starts at a random moment.
 */
import { type BufferGeometry, Color, Vector3 } from 'three';
import { buildRockGeometry } from '../../debris/rocks/buildRockGeometry.ts';
import { rockStyles } from '../../debris/rocks/rockStyles.ts';
import type { RenderTarget } from '../../gpu/RenderTarget.ts';
import type { LocalLightSource } from '../../light/LocalLights.ts';
import { seededRandom } from '../../math/numbers.ts';
import { rodBetween, spherePart } from '../../render/parts/partShapes.ts';
import type { GameCampfire } from '../GameWorld.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { Flames } from './Flames.ts';
import { GamePlace, type PlaceOptions } from './GamePlace.ts';
import { PropParts } from './PropParts.ts';
import { campfireSite } from './sites.ts';

const LIGHT = 2.2;
const COALS = 16;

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
    // Middle at 0.4 and half height 0.8: the box reaches from 0.4 below the ground to 1.2 above
    // it.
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
    // The two sines fall into step again only after some 63 s, so no rhythm shows. The factor
    // stays within 0.75 and 1.25, which keeps the light between 1.65 and 2.75.
    const vigour = 1 + 0.16 * Math.sin(5.3 * this._time) + 0.09 * Math.sin(13.7 * this._time);
    this.light.intensity = LIGHT * vigour;
    this._flames?.update(vigour);
  }
}

/** A ring of stones round ashes and coals, over which logs lean together. */
function buildFirePit(): BufferGeometry {
  const parts = new PropParts();
  const random = seededRandom(7);
  parts.add(spherePart(0.45, 20, 8), { color: 0x57524c, rough: 0.95 }, 0, 0, 0, 0, 0, 0, 1, 0.07, 1);

  for (let k = 0; k < 8; k++) {
    const angle = (k * Math.PI) / 4;
    const [x, z] = [0.46 * Math.cos(angle), 0.46 * Math.sin(angle)];
    const stone = { color: 0x6e6e68, rough: 0.92 };
    const shape = buildRockGeometry(rockStyles[k % 3], 31 + k, 2);
    // Heights go round in threes, at 0.7, 0.85 and 1 times the width, and so do the rock styles.
    parts.add(shape, stone, x, 0.035, z, 0, angle, 0, 0.115, 0.115 * (0.7 + 0.15 * (k % 3)), 0.115);
  }
  const embers = { color: 0x1c1816, rough: 0.9 };
  for (let k = 0; k < COALS; k++) {
    // The root spreads the coals evenly over the disc instead of crowding them in the middle: the
    // radius grows from 0.035 for the first to 0.197 for the last. Steps of 2.4 radians, close to
    // the golden angle, keep them from lining up in spokes.
    const radius = 0.2 * Math.sqrt((k + 0.5) / COALS);
    const [x, z] = [radius * Math.cos(2.4 * k), radius * Math.sin(2.4 * k)];
    const size = 0.035 + 0.02 * random();
    const shape = buildRockGeometry(rockStyles[1], 61 + k, 1);
    parts.add(shape, embers, x, 0.06 - 0.12 * radius, z, 0, 6 * random(), 0, size, size, size);
  }
  for (let k = 0; k < 3; k++) {
    const angle = (k * 2 * Math.PI) / 3;
    const foot = [0.27 * Math.cos(angle), 0.03, 0.27 * Math.sin(angle)] as const;
    // The tip lies 2.4 radians round from the foot, beyond the middle, so the three logs cross and
    // seem to hold each other up.
    const tip = [0.07 * Math.cos(angle + 2.4), 0.3, 0.07 * Math.sin(angle + 2.4)] as const;
    parts.add(rodBetween(foot, tip, 0.045, 10, 0.04), { color: 0x42301f, rough: 0.88, pattern: 1 });
  }
  return parts.merged();
}
