/*
 * Stamps two barrels, two crates and a trap into one kit, as a small sample of the stamper's
 * props.
 */
import { kitStand } from './kitStand.ts';
import { PropStamper } from './PropStamper.ts';

export default kitStand(kit => {
  const stamper = new PropStamper(kit);
  stamper.add('barrel', -0.9, 0, 0);
  stamper.add('barrel', -1.3, 0.28, 0.7, 0.4, [0.9, 0.85, 0.8], Math.PI / 2);
  stamper.add('crate', 0, 0, 0, 0.2);
  stamper.add('crate', 0.03, 0.4, 0, -0.1, [1, 0.95, 0.9]);
  stamper.add('trap', 0.6, 0, 0.8, 0.3);
});
