import { Box3, Vector3 } from 'three';
import { FishSchools } from '../../reef/schools/FishSchools.ts';
import type { Stand } from '../../testing/Stand.ts';
import { Whale } from './Whale.ts';
import type { WhaleBrain } from './WhaleBrain.ts';

const STEP = 1 / 60;
/** Metres across, with the water round her. */
const SIZE = 16;

/** Moments of her life to begin at. */
const MOMENTS: Readonly<Record<string, (brain: WhaleBrain) => boolean>> = {
  cruise: ({ time }) => time > 5,
  breath: ({ blow }) => blow > 0,
  slap: ({ slap }) => slap !== undefined && slap.t > 3,
  breach: ({ breaches }) => breaches > 0,
  splash: ({ splashes }) => splashes > 0,
  dive: ({ flukeUp }) => flukeUp > 0,
};

const switches = new URLSearchParams(location.search);

/** Lets her live up to the moment of `--query moment=NAME`, and so many seconds on with `after=SECONDS`. */
function liveOn(brain: WhaleBrain): WhaleBrain {
  const name = switches.get('moment') ?? 'breath';
  const isThen = MOMENTS[name];
  if (!isThen) throw new Error(`Whale: no moment ${name}; there are ${Object.keys(MOMENTS).join(', ')}`);
  while (!isThen(brain)) step(brain);
  const end = brain.time + Number(switches.get('after') ?? 0);
  while (brain.time < end) step(brain);
  return brain;
}

/** What has happened before the pictures must not splash in them. */
function step(brain: WhaleBrain) {
  brain.breaches = 0;
  brain.splashes = 0;
  brain.slaps = 0;
  brain.update(STEP);
}

const isBay = switches.has('bay');
const DEEP_SEA = { heightAt: () => -50 };

/**
 * The whale and her company in the deep sea, or with `--query bay` where she lives. `--dt 0.0333 --seq 20 --every 3`
 * shows what she does next, 0.1 s apart.
 */
export default {
  water: true,
  terrain: isBay,
  async place({ scene, need }) {
    const terrain = isBay ? need('terrainData') : DEEP_SEA;
    const whale = new Whale({ scene, terrain, query: need('query'), spray: need('spray') });
    await whale.load();
    const { x, z } = liveOn(whale.brain).position;
    const bounds = new Box3().setFromCenterAndSize(new Vector3(x, 0, z), new Vector3(SIZE, SIZE, SIZE));
    const schools = new FishSchools({ parent: scene, terrain });
    schools.whale = whale;
    return {
      bounds,
      update(dt, camera) {
        schools.update(dt, camera);
        whale.update(dt, camera);
      },
    };
  },
} satisfies Stand;
