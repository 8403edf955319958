import { Vector3 } from 'three';
import { hexColor } from '../../render/kit/propColors.ts';
import { kitStand } from '../../testing/kitStand.ts';

/** Thatch, and painted and galvanised sheets, on slopes whose u runs up from the eave. */
export default kitStand(kit => {
  const panel = (x: number) => [
    new Vector3(x - 2, 0.3, 1.6),
    new Vector3(x + 2, 0.3, 1.6),
    new Vector3(x + 2, 2.7, -1.6),
    new Vector3(x - 2, 2.7, -1.6),
  ];
  const sheet = { uDir: new Vector3(0, 1, -1), up: new Vector3(0, 1, 0) };
  kit.slab('thatch', panel(0), 0.15, { ...sheet, data: [0.4, 0.35, 0, 0] });
  kit.slab('roofMetal', panel(-4.2), 0.02, { ...sheet, tint: hexColor(0xb5523a), data: [0.3, 0.35, 0, 0] });
  kit.slab('roofMetal', panel(4.2), 0.02, { ...sheet, data: [0.7, 0.25, 1, 0] });
});
