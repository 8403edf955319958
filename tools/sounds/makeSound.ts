import type { LoopSound, SpriteSound } from '../../src/audio/soundBank.ts';
import { Chance } from './kit/Chance.ts';
import { masterLoop } from './mastering/masterLoop.ts';
import { masterSprite } from './mastering/masterSprite.ts';
import type { LoopRecipe, SpriteRecipe } from './recipe.ts';

export type Row = Omit<LoopSound, 'file'> | Omit<SpriteSound, 'file'>;

/** A sound's file and what the game must know of it. All its chance comes from its name. */
export function makeSound(name: string, recipe: LoopRecipe | SpriteRecipe): { file: Buffer; row: Row } {
  if (!('slices' in recipe)) return masterLoop(recipe.make(new Chance(name)), recipe.lufs);
  const slices = Array.from({ length: recipe.slices }, (_, i) => recipe.make(new Chance(`${name} ${i}`), i));
  return masterSprite(slices, recipe.lufs);
}
