// Makes the villagers' files: npx tsx tools/makeCharacters.ts [joe|marta]
import { mkdirSync, writeFileSync } from 'node:fs';
import process from 'node:process';
import { fileURLToPath } from 'node:url';
import { makeFigure } from './characters/kit/makeFigure.ts';
import { characterGlb } from './characters/rig/characterGlb.ts';

/**
 * Each name is also that of a folder and of the module in it, as in characters/joe/joe.ts.
 */
const VILLAGERS = ['joe', 'marta'];

const wanted = process.argv.slice(2);
/**
 * One unknown name stops the run before any file is written.
 */
const stranger = wanted.find(name => !VILLAGERS.includes(name));
if (stranger) throw new Error(`makeCharacters: ${stranger} is neither of ${VILLAGERS.join(', ')}`);

/**
 * Resolved from this module, so it does not matter where the command is run. The closing slash
 * lets file names be appended directly.
 */
const folder = fileURLToPath(new URL('../assets/models/characters/', import.meta.url));
mkdirSync(folder, { recursive: true });
for (const name of wanted.length > 0 ? wanted : VILLAGERS) {
  const started = performance.now();
  const file = characterGlb(await makeFigure(new URL(`./characters/${name}/${name}.ts`, import.meta.url)));
  writeFileSync(`${folder}${name}.glb`, file);
  const seconds = ((performance.now() - started) / 1000).toFixed(0);
  console.log(`${name}.glb: ${(file.length / 1e6).toFixed(2)} MB in ${seconds} s`);
}
