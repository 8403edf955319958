/*
 * Stands a notice board on its site, with a reach of 2.4 m and a box that blocks the way, its
 * posts, panel, sheet and writing merged into one mesh.
 */
import type { BufferGeometry } from 'three';
import { boxPart, cylinderPart } from '../../render/parts/partShapes.ts';
import { createGamePropMaterial } from '../props/gamePropMaterial.ts';
import { GamePlace, type PlaceOptions } from './GamePlace.ts';
import { PropParts } from './PropParts.ts';
import { questBoardSite } from './sites.ts';

/** Where Joe pins what he wants today. */
export class QuestBoard extends GamePlace {
  constructor(options: PlaceOptions) {
    super(options, 'QuestBoard', questBoardSite, 2.4);
    this._build(buildBoard(), createGamePropMaterial('questBoard'));
    this._block(options.colliders, [{ tag: 'questBoard', half: [0.5, 0.8, 0.18] }]);
  }
}

function buildBoard(): BufferGeometry {
  const parts = new PropParts();
  for (const x of [-0.32, 0.32]) {
    parts.add(boxPart(0.09, 1.6, 0.09), { color: 0x6b5840, rough: 0.9 }, x, 0.8);
  }
  parts.add(boxPart(0.82, 0.55, 0.05), { color: 0x4a3c2c, rough: 0.92 }, 0, 1.25, 0.03);
  // The layers must not share a depth: the panel's front is at 0.055, the sheet's at 0.066 and the
  // ink's at 0.07.
  parts.add(boxPart(0.5, 0.36, 0.008), { color: 0xe8dcc0, rough: 0.85 }, 0, 1.25, 0.062);
  for (let k = 0; k < 3; k++) {
    const ink = { color: 0x2a2a2a, rough: 0.7 };
    // Lines of 0.34, 0.29 and 0.24, going down the sheet.
    parts.add(boxPart(0.34 - 0.05 * k, 0.012, 0.004), ink, 0, 1.33 - 0.09 * k, 0.068);
  }
  const pin = { color: 0x888888, rough: 0.5 };
  // A quarter turn about x points the cylinder's axis out of the board, so the pin shows its round
  // end.
  return parts.add(cylinderPart(0.012, 0.012, 0.01, 6), pin, 0, 1.42, 0.068, Math.PI / 2).merged();
}
