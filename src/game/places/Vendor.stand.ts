import { lerp } from '../../math/numbers.ts';
import type { Stand } from '../../testing/Stand.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { Vendor } from './Vendor.ts';

/**
 * `--query who=marta,clip=wave,time=0.8` shows Marta, 0.8 s into her wave; `--query part=face` looks at the
 * head. With `--dt` the movement goes on from picture to picture.
 */
const query = new URLSearchParams(location.search);
const isFace = query.get('part') === 'face';

export default {
  size: isFace ? 0.36 : 1.9,
  lookAt: [0, isFace ? lerp(1.55, 1.6, Number(query.get('who') === 'joe')) : 0.88, 0],
  async place({ scene, spot }) {
    const id = query.get('who') === 'joe' ? 'joe' : 'marta';
    const vendor = new Vendor({ id, name: id, position: spot, material: createGamePropMaterial('vendor') });
    scene.add(vendor.group);
    await vendor.loadCharacter(`./models/characters/${id}.glb`);
    const { character } = vendor;
    if (!character) return undefined;
    const clip = character.clipNames().find(name => name.includes(query.get('clip') ?? 'idle')) ?? '';
    character.play(clip, { fade: 0 }).time = Number(query.get('time') ?? 0);
    character.update(0.001);
    character.update(0);
    return { update: dt => character.update(dt) };
  },
} satisfies Stand;
