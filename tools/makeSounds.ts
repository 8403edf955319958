// Makes the game's sounds and the table that lists them: npx tsx tools/makeSounds.ts [NAME…] (needs ffmpeg)
import { mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { type SoundName, soundBank } from '../src/audio/soundBank.ts';
import { makeSound } from './sounds/makeSound.ts';
import { recipes } from './sounds/recipes.ts';
import { writeClips } from './sounds/writeClips.ts';

const folder = fileURLToPath(new URL('../assets/audio/', import.meta.url));
const chosen = process.argv.slice(2);
for (const name of chosen) if (!(name in recipes)) throw new Error(`makeSounds: no sound ${name}`);

mkdirSync(folder, { recursive: true });
const names = Object.keys(recipes) as SoundName[];
/**
 * Sounds that aren't made this time keep the rows they already have in the bank, so a run for one
 * name doesn't drop the others from the table.
 */
const clips: Record<string, object> = Object.fromEntries(names.map(name => [name, soundBank[name]]));
for (const name of names) {
  if (chosen.length && !chosen.includes(name)) continue;
  const { file, row } = makeSound(name, recipes[name]);
  writeFileSync(`${folder}${name}.ogg`, file);
  clips[name] = { file: `${name}.ogg`, ...row };
  // The whole table is written again after each sound, so if a later one fails, it still matches
  // the files made so far.
  writeClips(clips);
  // `lufs` may be one number or several; wrapping and flattening prints both alike.
  console.log(`${name}: ${Math.round(file.length / 1000)} kB, ${[row.lufs].flat().join(' ')} LUFS`);
}
