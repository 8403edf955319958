// Makes the driftwood and the conch of the beaches: npx tsx tools/makeDebris.ts [NAME…]
import { mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { scanAssets } from '../src/debris/scanned/scanAssets.ts';
import { debrisGlb } from './debris/debrisGlb.ts';
import { DEBRIS } from './debris/models.ts';
import { paintSheets } from './debris/paintSheets.ts';
import { sewSheets } from './debris/sewSheets.ts';

const folder = fileURLToPath(new URL('../assets/models/debris/', import.meta.url));
mkdirSync(folder, { recursive: true });
const chosen = process.argv.slice(2);
// Each file listed here needs an entry of the same name in `DEBRIS`, or the call below throws.
for (const { file, size } of scanAssets) {
  if (chosen.length > 0 && !chosen.includes(file)) continue;
  // Sewing comes first, because painting asks the nets for measures that are taken only there.
  // Each model gives four files, such as conch.glb and conch_albedo.jpg, conch_normal.jpg and
  // conch_arm.jpg.
  const skin = sewSheets(DEBRIS[file](), size);
  writeFileSync(`${folder}${file}.glb`, debrisGlb(skin));
  for (const [kind, image] of Object.entries(paintSheets(skin.nets))) {
    writeFileSync(`${folder}${file}_${kind}.jpg`, image);
  }
}
