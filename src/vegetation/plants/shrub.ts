/*
 * Builds a shrub from three thin stems and a crown of leaf cards. The lobes, each x, y, z and
 * radius, steer both: stems head for the three side lobes, and cards fill all five. Both share one
 * sway function and height scale, so stems and leaves move together.
 */
import { Vector3 } from 'three';
import { addCardsBackToFront, type Lobe, lobeCards } from './leafCards.ts';
import { plantSpecies } from './plantSpecies.ts';
import { addTube } from './tubes.ts';

export const SHRUB_HEIGHT_SCALE = 1.6;

export const shrubLobes: readonly Lobe[] = [
  [0, 0.75, 0, 0.8],
  [0.7, 0.5, 0.35, 0.65],
  [-0.6, 0.48, 0.55, 0.65],
  [-0.25, 0.5, -0.7, 0.65],
  [0.25, 1, -0.2, 0.6],
];

const CROWN_CENTRE = new Vector3(0, 0.7, 0);

export const buildShrub = plantSpecies({ seed: 31, radius: 2.2, centre: [0, 0.7, 0] }, (builder, random) => {
  const flex = ({ y }: Vector3) => Math.min(1, y / 1.3);
  for (const [x, y, z] of shrubLobes.slice(1, 4)) {
    addTube(builder, new Vector3(0, -0.1, 0), new Vector3(0.6 * x, 0.7 * y, 0.6 * z), {
      r0: 0.035,
      r1: 0.015,
      radial: 3,
      rows: 1,
      aMat: [5, 0, 0, 0],
      hScale: SHRUB_HEIGHT_SCALE,
      flex,
    });
  }
  const cards = shrubLobes.flatMap((lobe, index) =>
    lobeCards(lobe, index, {
      count: Math.round(20 * lobe[3]),
      size: 0.85,
      crownC: CROWN_CENTRE,
      crownR: new Vector3(1.1, 0.75, 1.1),
      rand: random,
      flexFn: flex,
      hScale: SHRUB_HEIGHT_SCALE,
      part: 4,
      flatten: 0.8,
    }),
  );
  addCardsBackToFront(builder, cards, CROWN_CENTRE);
});
