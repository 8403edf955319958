/*
 * Shows the three stock props in one kit: an upright barrel, a tinted one tipped on its side, two
 * stacked crates and a trap.
 */
import { kitStand } from '../testing/kitStand.ts';
import { PropStamper } from './PropStamper.ts';

export default kitStand(kit => {
  const stamper = new PropStamper(kit);
  const { x, y, z } = kit.toWorld(0, 0, 0);
  stamper.add('barrel', x - 0.9, y, z);
  stamper.add('barrel', x - 1.3, y + 0.28, z + 0.7, 0.4, [0.9, 0.85, 0.8], Math.PI / 2);
  stamper.add('crate', x, y, z, 0.2);
  stamper.add('crate', x + 0.03, y + 0.4, z, -0.1, [1, 0.95, 0.9]);
  stamper.add('trap', x + 0.6, y, z + 0.8, 0.3);
});
