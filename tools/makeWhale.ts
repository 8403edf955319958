// Makes the humpback's files: npx tsx tools/makeWhale.ts
import { mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { WhaleManifest } from '../src/wildlife/whale/WhaleManifest.ts';
import { writePng } from './picture/writePng.ts';
import { centreLine, SNOUT_Z, TAIL_Z } from './whale/body.ts';
import { SHOULDER } from './whale/flipper.ts';
import { NOTCH_Z } from './whale/flukes.ts';
import { meshWhale, paintWhale } from './whale/makeWhale.ts';
import { packLevels } from './whale/packLevels.ts';
import { MAP_HEIGHT, MAP_WIDTH } from './whale/parts.ts';

/** Places on her centre line that the game reads to build her spine. */
const STATIONS = 200;

const folder = fileURLToPath(new URL('../assets/models/whale/', import.meta.url));
mkdirSync(folder, { recursive: true });

/**
 * One set of maps serves both the mesh and the pictures written at the end, so the two belong
 * together.
 */
const maps = paintWhale();
/**
 * `levels` goes into the manifest and `file` into the .bin, so both must come from the same run.
 */
const { levels, file } = packLevels(meshWhale(maps));
const stations = Array.from({ length: STATIONS }, (_, i) => {
  // Dividing by one less than the count puts the first station exactly on the snout and the last
  // on the tail: 200 stations have 199 gaps.
  return SNOUT_Z + ((TAIL_Z - SNOUT_Z) * i) / (STATIONS - 1);
});
/**
 * The shoulder is given for one side; the other flipper's origin is its mirror image, with x
 * negated.
 */
const [x, y, z] = SHOULDER;
/**
 * Heights of the centre line are rounded to five decimals, and `Number` drops the trailing zeros,
 * which keeps the JSON short.
 */
const manifest: WhaleManifest = {
  levels,
  centerline: { z: stations, y: stations.map(station => Number(centreLine(station).toFixed(5))) },
  snoutZ: SNOUT_Z,
  pectoral: { left: { origin: [x, y, z] }, right: { origin: [-x, y, z] } },
  blowhole: [0, 1.1506, 3.016],
  notchZ: NOTCH_Z,
  textures: {
    albedo: 'humpback_albedo.png',
    height: 'humpback_height.png',
    heightRange: maps.heightRange(),
  },
};
writeFileSync(`${folder}humpback.json`, `${JSON.stringify(manifest)}\n`);
writeFileSync(`${folder}humpback.bin`, file);
writePng(`${folder}humpback_albedo.png`, MAP_WIDTH, MAP_HEIGHT, maps.albedo(), 9);
writePng(`${folder}humpback_height.png`, MAP_WIDTH, MAP_HEIGHT, maps.height(), 9);
