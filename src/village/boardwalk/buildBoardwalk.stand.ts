/*
 * Shows a short, bent boardwalk on flat ground, with path lights set closer than by default.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { flatContext } from '../flatContext.ts';
import { buildBoardwalk } from './buildBoardwalk.ts';

export default kitStand(kit => {
  const bend = [
    [-4, 1],
    [0, -0.5],
    [4, 1],
  ] as const;
  buildBoardwalk(flatContext(0, kit), bend, { lightEvery: 25 });
});
