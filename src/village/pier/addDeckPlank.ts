import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import type { VillageBuildContext } from '../VillageBuildContext.ts';
import { pierDims } from './pierDims.ts';
import { freshTint, weatheredTint } from './weatheredWood.ts';

const { x: pierX, deck, plankT } = pierDims;

/** A board across the deck: now and then a new one, a broken one, or none at all. */
export function addDeckPlank(
  ctx: VillageBuildContext,
  x: number,
  z: number,
  length: number,
  onHead: boolean,
) {
  const { B, rand } = ctx;
  if (rand.chance(onHead ? 0.006 : 0.012)) return;
  const isFresh = rand.chance(0.07);
  const weather = isFresh ? rand.range(0.25, 0.45) : rand.range(0.55, 1);
  const tint = isFresh ? freshTint(rand) : weatheredTint(rand);
  const width = rand.range(0.198, 0.206);
  let sag = rand.range(0, 0.014);
  if (rand.chance(0.08)) sag += rand.range(0.006, 0.016);
  // On the head boards meet end to end, and leave no holes to step into.
  const stray = onHead ? 0.2 : 1;
  const left = x - length / 2 + stray * rand.range(-0.06, 0.05);
  const right = x + length / 2 + stray * rand.range(-0.05, 0.06);

  const addPiece = (from: number, to: number, drop: number, pieceWidth: number) => {
    // Feet wear the walkway along its middle, which the material looks for from the piece's left end.
    const walk = onHead ? 0 : -(1 + pierX - from);
    const dz = rand.range(-0.004, 0.004);
    B.box('wood', (from + to) / 2, deck - drop - plankT / 2, z + dz, to - from, plankT, pieceWidth, {
      grain: 0,
      ry: rand.range(-0.012, 0.012),
      rx: rand.range(-0.022, 0.022),
      rz: rand.range(-0.006, 0.006),
      tint,
      data: woodData(rand.next(), weather, walk, WOOD.deck),
    });
  };
  if (isFresh || !rand.chance(0.05)) {
    addPiece(left, right, sag, width);
    return;
  }
  const joint = rand.range(left + 0.4, right - 0.4);
  addPiece(left, joint - 0.01, sag, width);
  addPiece(joint + 0.012, right, sag + 0.004, width * rand.range(0.92, 1));
}
