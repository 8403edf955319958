/*
 * Packs the looks and a few head measures of each model into one uniform block. Models follow one
 * another in the order of fishModels, so the model at index k starts at row 8 × k.
 */
import { Color } from 'three';
import { UniformBlock } from '../../../gpu/UniformBlock.ts';
import { type FishModel, fishModels } from '../FishModelId.ts';
import { fishLooks } from '../fishLooks.ts';
import { fishHeads } from '../fishShapes.ts';

/**
 * Must equal the number of rows that skinRows returns, because the block's declared size is
 * computed from it.
 */
const ROWS_PER_MODEL = 8;

/** What the shaders know of each model: eight rows of four numbers, colours in linear light. */
export function createFishSkin() {
  const rows = Float32Array.from(fishModels.flatMap(model => skinRows(model).flat()));
  return new UniformBlock(
    'FishSkin',
    { rows: [`vec4f[${fishModels.length * ROWS_PER_MODEL}]`, rows] },
    { label: 'fishSkin' },
  );
}

function skinRows(model: FishModel): number[][] {
  const { colors, iris, skin } = fishLooks[model];
  const { body, opercle, mouth, eye } = fishHeads[model];
  // Turns a share of the body's length into the z of the meshes, where the nose is at 0.5.
  const placeOf = (u: number) => 0.5 - u * body;
  return [
    [...linear(colors.back), 0.55 * skin.metal],
    [...linear(colors.flank), skin.irid],
    [...linear(colors.belly), skin.rough],
    [...linear(colors.fin), mouth.tip],
    [...linear(colors.edge), skin.scales],
    [...linear(iris), skin.scaleVis],
    [placeOf(eye.u), eye.y, eye.r, placeOf(opercle)],
    [skin.lateral, skin.arch, placeOf(mouth.corner), mouth.y],
  ];
}

/**
 * Color converts the sRGB hex value to its linear working space, so the array holds linear light.
 */
function linear(hex: number): number[] {
  return new Color(hex).toArray();
}
