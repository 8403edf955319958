/*
 * Puts a new boat into a scene together with the hull mask and the lights that belong to her, and
 * returns her.
 */
import { addBoatLights } from '../light/lampPlaces.ts';
import type { Stand } from '../testing/Stand.ts';
import { BoatModel } from './BoatModel.ts';

/** The boat afloat, at rest. */
export default {
  water: true,
  place({ scene, need }) {
    const boat = new BoatModel();
    scene.add(boat.group);
    need('sceneRenderer').addHullMask(boat.createHullVolumeGeometry(), boat.group);
    addBoatLights(need('localLights'), boat);
    return boat;
  },
} satisfies Stand;
