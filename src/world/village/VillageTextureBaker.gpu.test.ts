/*
 * Times the preparing, recording and GPU work of the village textures, then reads each one back,
 * logs its channel means and a few texels, and saves it as a picture. It compares nothing with
 * expected values, so it fails only on an error or after 300000 ms.
 */
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { readTexture } from '../../gpu/readTexture.ts';
import { savePicture } from '../../testing/savePicture.ts';
import { VillageTextureBaker } from './VillageTextureBaker.ts';

test('bench', async () => {
  await GPU.init();
  const baker = new VillageTextureBaker();
  // Reading a texture back copies from it, which WebGPU allows only with this usage.
  for (const t of Object.values(baker.textures)) (t.usageList as string[]).push('copySrc');
  const t0 = performance.now();
  baker.prepare();
  await GPU.pipelinesReady();
  const t1 = performance.now();
  baker.bake();
  GPU.submit();
  const t2 = performance.now();
  // Submitting returns before the GPU has finished, so the last figure has to wait for the queue.
  await GPU.requireDevice().queue.onSubmittedWorkDone();
  const t3 = performance.now();
  console.log('compile', t1 - t0, 'record', t2 - t1, 'gpu', t3 - t2);
  for (const [name, texture] of Object.entries(baker.textures)) {
    const { data, width, height } = await readTexture(texture);
    const mean = [0, 0, 0, 0];
    for (let i = 0; i < data.length; i++) mean[i % 4] += data[i];
    const at = (x: number, y: number) => [...data.slice((y * width + x) * 4, (y * width + x) * 4 + 4)];
    console.log(
      `${name}`,
      mean.map(m => (m / width / height).toFixed(1)).join(' '),
      '|',
      at(100, 200).join(),
      '|',
      at(300, 77).join(),
      `${at(0, 0)} | ${at(32, 0)}`,
    );
    const opaque = new Uint8Array(data.length);
    for (let i = 0; i < data.length; i += 4) {
      for (let c = 0; c < 3; c++) {
        const v = data[i + c] / 255;
        // Names ending in A are brightened by a gamma curve: 64 becomes about 136. Others keep
        // their bytes.
        opaque[i + c] = name.endsWith('A') ? 255 * v ** (1 / 2.2) : data[i + c];
      }
      // The fourth channel is shown only in the log; the picture is opaque whatever it holds.
      opaque[i + 3] = 255;
    }
    await savePicture(`tex-${name}`, opaque, width, height);
  }
}, 300000);
