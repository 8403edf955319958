// Makes the tables of the SMAA filter: npx tsx tools/makeSmaaImages.ts
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { writePng } from './picture/writePng.ts';
import { CROSSINGS, outlineAreas } from './smaa/areas.ts';
import { LEVELS, texelsLeft } from './smaa/edgeEnds.ts';

const folder = fileURLToPath(new URL('../assets/textures/smaa/', import.meta.url));

/** A square for each pair of crossings; within it the distances grow as squares. */
const CELL = 16;
const AREA_WIDTH = 160;
const AREA_HEIGHT = 560;

function paintAreas(): Uint8Array {
  const rgb = new Uint8Array(AREA_WIDTH * AREA_HEIGHT * 3);
  for (const atLeft of Object.values(CROSSINGS)) {
    for (const atRight of Object.values(CROSSINGS)) {
      for (let i = 0; i < CELL * CELL; i++) {
        const [x, y] = [i % CELL, Math.floor(i / CELL)];
        const areas = outlineAreas(atLeft, atRight, x * x, y * y);
        const texel = (CELL * atRight + y) * AREA_WIDTH + CELL * atLeft + x;
        rgb.set(
          areas.map(area => Math.round(area * 255)),
          texel * 3,
        );
      }
    }
  }
  return rgb;
}

/** Backward searches on the left, forward ones on the right. */
function paintEnds(): Uint8Array {
  const rgb = new Uint8Array(2 * LEVELS * LEVELS * 3);
  for (let i = 0; i < 2 * LEVELS * LEVELS; i++) {
    const column = i % (2 * LEVELS);
    rgb[i * 3] = texelsLeft(column % LEVELS, Math.floor(i / (2 * LEVELS)), column >= LEVELS);
  }
  return rgb;
}

mkdirSync(folder, { recursive: true });
writePng(`${folder}area.png`, AREA_WIDTH, AREA_HEIGHT, paintAreas());
writePng(`${folder}search.png`, 2 * LEVELS, LEVELS, paintEnds());
