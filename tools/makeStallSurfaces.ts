// Makes the tiling surfaces and the painted signs of the stalls: npx tsx tools/makeStallSurfaces.ts [NAME…]
import { mkdirSync, writeFileSync } from 'node:fs';
import process from 'node:process';
import { fileURLToPath } from 'node:url';
import { STALL_SURFACES } from '../src/game/stall/stallTables.ts';
import { encodeJpeg } from './picture/encodeJpeg.ts';
import { writePng } from './picture/writePng.ts';
import { paintSigns } from './stallSigns/paintSigns.ts';
import { paintMaps } from './stallSurfaces/surfaceMaps.ts';
import { surfacePainters } from './stallSurfaces/surfacePainters.ts';

const TEXELS = 1024;
const BEST_QUALITY = 90;
/**
 * The limit holds for each picture by itself, not for the three of a surface together.
 */
const MOST_BYTES = 500_000;

const folder = fileURLToPath(new URL('../assets/models/props/', import.meta.url));
mkdirSync(folder, { recursive: true });
const names = process.argv.slice(2);
const isWanted = (name: string) => names.length === 0 || names.includes(name);

for (const surface of STALL_SURFACES) {
  if (!isWanted(surface.name)) continue;
  const maps = paintMaps(surfacePainters[surface.name](surface), TEXELS, surface.size);
  // The keys become the endings of the file names, so a surface gives three files: `_a`, `_n` and
  // `_r`.
  for (const [channel, texels] of Object.entries({ a: maps.albedo, n: maps.normal, r: maps.surface })) {
    // `encode` is a function declaration, so it can be called above its place in the file; the
    // constants it reads are set by now.
    writeFileSync(`${folder}s_${surface.name}_${channel}.jpg`, encode(texels));
  }
}
if (isWanted('signs')) {
  const { width, height, texels } = await paintSigns();
  writePng(`${folder}signs.png`, width, height, texels);
}

/** The best picture that is small enough. */
function encode(rgb: Uint8Array): Buffer {
  // Encodes afresh at 90, 88, 86 and so on, and keeps the first that fits. If 90 gave 620,000
  // bytes and 88 gave 480,000, the picture would stay at 88.
  for (let quality = BEST_QUALITY; ; quality -= 2) {
    const file = encodeJpeg({ width: TEXELS, height: TEXELS, rgb }, quality);
    if (file.length <= MOST_BYTES) return file;
  }
}
