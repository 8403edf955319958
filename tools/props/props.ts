import { woodenCrate02 } from './models/woodenCrate02.ts';
import type { Prop } from './Prop.ts';

/** By their names in the game, in the order of the file. */
export const PROPS: Record<string, Prop> = {
  wooden_crate_02: woodenCrate02,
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
