/*
 * Picks one of three roof builders by `roof.form`, with the hip roof for whatever isn't a gable,
 * and then hangs straw from the eaves of thatched roofs.
 */
import { addFrontGableRoof } from './addFrontGableRoof.ts';
import { addGableRoof } from './addGableRoof.ts';
import { addHipRoof } from './addHipRoof.ts';
import { addThatchFringe } from './addThatchFringe.ts';
import type { House } from './House.ts';

export function addRoof(house: House) {
  const { form, thatch } = house.roof;
  if (form === 'gable') addGableRoof(house);
  else if (form === 'gableFront') addFrontGableRoof(house);
  else addHipRoof(house);
  if (thatch) addEaveFringes(house);
}

/** Straw hangs from the eaves; the rakes of a gable are cut straight. */
function addEaveFringes(house: House) {
  const { form, halfX: x, halfZ: z } = house.roof;
  // A hip roof passes both tests and gets four fringes; each gable form passes one and gets two.
  // The last two arguments point outward.
  if (form !== 'gableFront') {
    addThatchFringe(house, -x, z, x, z, 0, 1);
    addThatchFringe(house, -x, -z, x, -z, 0, -1);
  }
  if (form !== 'gable') {
    addThatchFringe(house, x, -z, x, z, 1, 0);
    addThatchFringe(house, -x, -z, -x, z, -1, 0);
  }
}
