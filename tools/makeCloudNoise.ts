// Makes the noise that shapes the clouds: npx tsx tools/makeCloudNoise.ts
import { mkdirSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { NOISE_HEADER_BYTES, NOISE_MAGIC } from '../src/sky/clouds/cloudNoiseBlob.ts';
import { createBlueNoise } from './clouds/blueNoise.ts';
import { createShapeNoise } from './clouds/shapeNoise.ts';

const SIZE = 64;

const levels = createShapeNoise(SIZE);
/**
 * Filled with zeros, so bytes not written below stay 0.
 */
const header = Buffer.alloc(NOISE_HEADER_BYTES);
header.writeUInt32LE(NOISE_MAGIC, 0);
// The same size three times, once for each axis of the cube.
for (const offset of [6, 8, 10]) header.writeUInt16LE(SIZE, offset);
header.writeUInt8(levels.length, 12);

const folder = fileURLToPath(new URL('../assets/clouds/', import.meta.url));
mkdirSync(folder, { recursive: true });
// The levels follow the header without gaps, in the order they were made. The name holds the 64 of
// `SIZE` and does not change with it.
writeFileSync(`${folder}baseShape64.bin`, gzipSync(Buffer.concat([header, ...levels]), { level: 9 }));
writeFileSync(`${folder}blueNoise.bin`, createBlueNoise(SIZE, 1));
