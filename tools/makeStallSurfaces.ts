// Makes the tiling surfaces and the painted signs of the stalls: npx tsx tools/makeStallSurfaces.ts [NAME…]
import { mkdirSync, writeFileSync } from 'node:fs';
import process from 'node:process';
import { fileURLToPath } from 'node:url';
import jpeg from 'jpeg-js';
import { paintMaps } from './stallSurfaces/surfaceMaps.ts';
import { surfaces } from './stallSurfaces/surfaces.ts';

const TEXELS = 1024;
const BEST_QUALITY = 90;
const MOST_BYTES = 500_000;

const folder = fileURLToPath(new URL('../assets/models/props/', import.meta.url));
mkdirSync(folder, { recursive: true });
const wanted = process.argv.slice(2);

for (const [name, { tile, paint }] of Object.entries(surfaces)) {
  if (wanted.length && !wanted.includes(name)) continue;
  const { albedo, normal, surface } = paintMaps(paint, TEXELS, tile);
  for (const [channel, texels] of Object.entries({ a: albedo, n: normal, r: surface })) {
    writeFileSync(`${folder}s_${name}_${channel}.jpg`, encode(texels));
  }
}

/** The best picture that is small enough. */
function encode(texels: Uint8Array): Buffer {
  for (let quality = BEST_QUALITY; ; quality -= 2) {
    const { data } = jpeg.encode({ data: texels, width: TEXELS, height: TEXELS }, quality);
    if (data.length <= MOST_BYTES) return data;
  }
}
