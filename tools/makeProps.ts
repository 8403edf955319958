// Makes the props of the stalls: npx tsx tools/makeProps.ts [--quick] [NAME…]
// All meshes are built; with names, only theirs are painted.
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import type { PropMesh } from './props/makeProp.ts';
import { PROPS } from './props/props.ts';
import type { Order } from './props/worker.ts';
import { writeBundle } from './props/writeBundle.ts';

/**
 * Resolved from this module's own address, so the tool can be started from any directory.
 */
const folder = fileURLToPath(new URL('../assets/models/props/', import.meta.url));
const worker = fileURLToPath(new URL('./props/worker.ts', import.meta.url));
const quality = process.argv.includes('--quick') ? 'quick' : 'fine';
const chosen = process.argv.slice(2).filter(word => !word.startsWith('--'));
for (const name of chosen) if (!PROPS[name]) throw new Error(`makeProps: no prop ${name}`);

async function make(name: string): Promise<PropMesh> {
  // Advanced serialization sends the answer by structured clone, so typed arrays in a mesh arrive
  // as typed arrays.
  const child = fork(worker, { serialization: 'advanced' });
  const painted = chosen.length === 0 || chosen.includes(name);
  // A prop that wasn't chosen is still ordered, but without a quality, since the bundle needs its
  // mesh.
  child.send({ name, folder, quality: painted ? quality : undefined } satisfies Order);
  // An exit before any message yields the exit code in place of a mesh; it has no `vertices`, so
  // the next line throws.
  const [mesh] = await Promise.race([once(child, 'message'), once(child, 'exit')]);
  if (!mesh?.vertices) throw new Error(`makeProps: ${name} failed`);
  return mesh;
}

mkdirSync(folder, { recursive: true });
const names = Object.keys(PROPS);
const meshes: PropMesh[] = [];
let next = 0;
await Promise.all(
  Array.from({ length: availableParallelism() }, async () => {
    while (next < names.length) {
      // Nothing is awaited between the test and this step, so two loops can't take the same name.
      const own = next++;
      // Props finish in any order; storing by index keeps each mesh beside its name for the
      // bundle.
      meshes[own] = await make(names[own]);
    }
  }),
);
writeBundle(folder, new Map(names.map((name, i) => [name, meshes[i]])));
