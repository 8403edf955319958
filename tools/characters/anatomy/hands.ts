import type { Part } from '../kit/Part.ts';
import { hand } from './hand.ts';
import { handFrame, type Physique, SIDES } from './Physique.ts';
import { type Complexion, paintHand, skinRelief } from './skin.ts';

interface HandsOptions extends Pick<Part, 'triangles' | 'detail'> {
  physique: Physique;
  complexion: Complexion;
  /** How much of the arm shows, in the hand's own space. */
  arm: number;
}

/** Both hands, up to the sleeves. */
export function hands({ physique, complexion, arm, triangles, detail }: HandsOptions): Part[] {
  return SIDES.map(side => ({
    name: `hand${side}`,
    frame: handFrame(physique, side),
    shape: hand(),
    cell: 0.13,
    triangles,
    isHidden: ([x]) => x < -arm,
    side: (_, [, , z]) => (z > 0 ? 0 : 1),
    detail,
    relief: skinRelief,
    paint: paintHand(complexion),
  }));
}
