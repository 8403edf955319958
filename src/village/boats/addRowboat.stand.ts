/*
 * Shows a rowboat on its keel beside an overturned one.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { addRowboat } from './addRowboat.ts';

export default kitStand(kit => {
  addRowboat(kit, -1.1, 0.02, 0, 0.2);
  addRowboat(kit, 1.1, 0.03, 0, -0.1, { upsideDown: true });
});
