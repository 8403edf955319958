import type { Point, Side } from '../Figure.ts';
import { add, mix } from '../kit/Frame.ts';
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

/** A ridge of cloth that runs over a limb; sunk into it, so that a wide joint makes it soft. */
export function fold(
  cloth: Shape,
  limb: Limb,
  places: readonly LimbPlace[],
  radius: number,
  height = 0.45,
): Shape {
  const way = places.flatMap((place, i): Point[] => {
    if (i === 0) return [pointOn(limb, place)];
    // Between the places it must bend round the limb too.
    const [down, side] = places[i - 1];
    return [0.25, 0.5, 0.75, 1].map(t =>
      pointOn(limb, [down + t * (place[0] - down), side + t * (place[1] - side)]),
    );
  });
  const laid = way.map(at => settleOn(cloth.distance, at, (height - 1) * radius));
  const last = laid.length - 1;
  return tube(
    laid,
    laid.map((_, i) => radius * (0.35 + 0.65 * Math.sin((Math.PI * (i + 0.4)) / (last + 0.8)))),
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
