import { kitStand } from '../../testing/kitStand.ts';
import { flatContext } from '../flatContext.ts';
import { buildPier } from './buildPier.ts';

// At height 0, where stamped crates and barrels meet the deck.
export default kitStand(kit => void buildPier(flatContext(0, kit)), { ground: 0 });
