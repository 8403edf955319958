/*
 * Places a dome of rings on each side of the head, at the width that the body has at the height of
 * the eye. Each vertex is laid out on a unit disc and then carried into the eye's own axes.
 */
import { Vector3 } from 'three';
import { FishPart } from '../FishPart.ts';
import type { FishShape } from '../FishShape.ts';
import type { FishMeshBuilder } from './FishMeshBuilder.ts';
import { type FishLod, fishDetail } from './fishDetail.ts';
import { fishSection, sectionHalfWidth } from './fishSection.ts';

/** How far the eye's rim lies in the head, and how far its dome rises over the rim, in radii. */
const SUNK = 0.12;
const DOME = 0.34;

const UP = new Vector3(0, 1, 0);

/** Adds domes that bulge a little from the head. */
export function addFishEyes(builder: FishMeshBuilder, shape: FishShape, lod: FishLod) {
  const { body, eye } = shape;
  const { around, rings } = fishDetail[lod].eyes;
  const width = sectionHalfWidth(fishSection(shape, eye.u), eye.y);
  const place = new Vector3();
  for (const side of [1, -1]) {
    // Mostly sideways, but a little up and toward the head.
    const out = new Vector3(side, 0.06, 0.22).normalize();
    const up = UP.clone().addScaledVector(out, -out.y).normalize();
    const across = new Vector3().crossVectors(out, up);
    const add = (x: number, y: number) => {
      // In radii, 0.12 at the rim and 0.46 in the centre; the rim's share roughly undoes the
      // sinking of the origin below.
      const rise = DOME * (1 - x * x - y * y) + SUNK;
      place
        .set(side * (width - SUNK * eye.r), eye.y, 0.5 - eye.u * body)
        .addScaledVector(across, x * eye.r)
        .addScaledVector(up, y * eye.r)
        .addScaledVector(out, rise * eye.r);
      return builder.v(place.x, place.y, place.z, eye.u * body, FishPart.EYE, side * x, y);
    };
    const center = add(0, 0);
    const circles = Array.from({ length: rings }, (_, k) =>
      Array.from({ length: around }, (_, j) => {
        // Runs backwards because `across` points left as seen from outside, and `dome` wants
        // anticlockwise rings.
        const angle = (-2 * Math.PI * j) / around;
        const radius = (k + 1) / rings;
        return add(Math.cos(angle) * radius, Math.sin(angle) * radius);
      }),
    );
    builder.dome(center, circles);
  }
}
