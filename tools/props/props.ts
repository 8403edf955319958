import { fishermansHat } from './models/fishermansHat.ts';
import { fishKnife } from './models/fishKnife.ts';
import { lifebuoy } from './models/lifebuoy.ts';
import { lifeJacket } from './models/lifeJacket.ts';
import { metalJerrycan } from './models/metalJerrycan.ts';
import { metalToolbox } from './models/metalToolbox.ts';
import { plasticJerrycan } from './models/plasticJerrycan.ts';
import { woodenBucket01 } from './models/woodenBucket01.ts';
import { woodenCrate01 } from './models/woodenCrate01.ts';
import { woodenCrate02 } from './models/woodenCrate02.ts';
import { woodenCuttingBoard } from './models/woodenCuttingBoard.ts';
import { woodenDisplayShelves01 } from './models/woodenDisplayShelves01.ts';
import { woodenLantern01 } from './models/woodenLantern01.ts';
import { woodenTable03 } from './models/woodenTable03.ts';
import type { Prop } from './Prop.ts';

/** By their names in the game, in the order of the file. */
export const PROPS: Record<string, Prop> = {
  wooden_crate_02: woodenCrate02,
  wooden_crate_01: woodenCrate01,
  wooden_bucket_01: woodenBucket01,
  fish_knife: fishKnife,
  wooden_cutting_board: woodenCuttingBoard,
  lifebuoy,
  wooden_lantern_01: woodenLantern01,
  fishermans_hat: fishermansHat,
  WoodenTable_03: woodenTable03,
  metal_jerrycan_green: metalJerrycan,
  plastic_jerrycan: plasticJerrycan,
  life_jacket: lifeJacket,
  metal_toolbox: metalToolbox,
  wooden_display_shelves_01: woodenDisplayShelves01,
};

/** The texture sets, in the order of the file; a mesh names them by their number. */
export const LAYERS = [
  'wooden_crate_02_0',
  'wooden_crate_01_0',
  'wooden_bucket_01_0',
  'fish_knife_0',
  'wooden_cutting_board_0',
  'lifebuoy_0',
  'wooden_lantern_01_0',
  'wooden_lantern_01_1',
  'fishermans_hat_0',
  'WoodenTable_03_0',
  'metal_jerrycan_green_0',
  'plastic_jerrycan_0',
  'life_jacket_0',
  'metal_toolbox_0',
  'wooden_display_shelves_01_0',
];
