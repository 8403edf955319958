/*
 * Shows one cleaning table at the origin, turned by a yaw of 0.2.
 */
import { kitStand } from '../../testing/kitStand.ts';
import { addCleaningTable } from './addCleaningTable.ts';

export default kitStand(kit => addCleaningTable(kit, 0, 0, 0, 0.2));
