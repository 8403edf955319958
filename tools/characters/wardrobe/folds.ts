import type { Point, Side } from '../Figure.ts';
import { add, mix } from '../kit/Frame.ts';
import type { Sculpture } from '../kit/Sculpture.ts';
import type { Shape } from '../kit/Shape.ts';
import { tube } from '../kit/solids.ts';
import { settleOn } from '../kit/strands.ts';

/** A limb's bones, from joint to joint, and how thick it is. */
export interface Limb {
  joints: readonly Point[];
  radius: number;
}

/** A place on a limb: how far down its bones, 0 to 1 for each, and from which side in degrees, 0 being the front. */
export type LimbPlace = readonly [down: number, side: number];

/** From one end to the other, with the height of the ridge and half its width in centimetres. */
export interface Fold {
  places: readonly LimbPlace[];
  height: number;
  width: number;
}

/** Lays folds over a limb; they tell where the cloth is pulled and where there is too much of it. */
export function addFolds(cloth: Sculpture, limb: Limb, folds: readonly Fold[]) {
  // All lines are drawn on the smooth cloth before the first ridge rises.
  const lines = folds.map(fold => lineOf(cloth, limb, fold));
  for (const [i, { height, width }] of folds.entries()) cloth.raise(lines[i], height, width);
}

function lineOf(cloth: Shape, limb: Limb, { places, width }: Fold): Shape {
  const way = places.flatMap((place, i): Point[] => {
    if (i === 0) return [pointOn(limb, place)];
    // Between the places it must bend round the limb too.
    const [down, side] = places[i - 1];
    return [0.25, 0.5, 0.75, 1].map(t =>
      pointOn(limb, [down + t * (place[0] - down), side + t * (place[1] - side)]),
    );
  });
  const laid = way.map(at => settleOn(cloth.distance, at));
  const last = laid.length - 1;
  return tube(
    laid,
    laid.map((_, i) => width * (0.2 + 0.8 * Math.sin((Math.PI * (i + 0.3)) / (last + 0.6)))),
  );
}

/** The places on the other limb, for folds that are laid out on the left one. */
export function turnTo(places: readonly LimbPlace[], side: Side): LimbPlace[] {
  return places.map(([down, angle]) => [down, side === 'Left' ? angle : -angle]);
}

function pointOn({ joints, radius }: Limb, [down, side]: LimbPlace): Point {
  const bone = Math.min(joints.length - 2, Math.max(0, Math.floor(down)));
  const axis = mix(joints[bone], joints[bone + 1], down - bone);
  const angle = (side * Math.PI) / 180;
  return add(axis, [Math.sin(angle) * radius, 0, Math.cos(angle) * radius]);
}
