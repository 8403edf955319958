/*
 * Fetches both noise files, unpacks the shape noise into a 3D texture with its mips, and hands on
 * the blue noise as plain bytes.
 */
import { GpuTexture } from '../../gpu/GpuTexture.ts';
import { parseCloudNoise } from './cloudNoiseBlob.ts';

/** The noise that shapes the clouds, and the one that spreads the first steps of their rays. */
export async function loadCloudNoise() {
  const [shapeFile, blueFile] = await Promise.all([
    fetchNoise('baseShape64.bin'),
    fetchNoise('blueNoise.bin'),
  ]);
  // A response without a body gives an empty buffer here, which the parser then refuses.
  const inflated = new Response(shapeFile.body?.pipeThrough(new DecompressionStream('gzip')));
  const levels = parseCloudNoise(await inflated.arrayBuffer());
  // The parser throws when there are no levels, so the first one exists.
  const [{ width, height, depth }] = levels;
  const shape = createShapeTexture(width, height, depth, levels.length);
  levels.forEach(({ texels }, mip) => {
    shape.upload(texels, { mip });
  });
  return { shape, blue: await blueFile.arrayBuffer() };
}

export function createShapeTexture(width: number, height: number, depth: number, mips: number): GpuTexture {
  return new GpuTexture({ label: 'cloud shape noise 64³', dimension: '3d', width, height, depth, mips });
}

async function fetchNoise(name: string): Promise<Response> {
  const response = await fetch(`clouds/${name}`);
  // `fetch` resolves even for a 404, so the status needs its own check.
  if (!response.ok) throw new Error(`clouds: ${name} HTTP ${response.status}`);
  return response;
}
