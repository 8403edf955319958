/*
 * Builds a whole figure from its plan in two rounds of errands, shared out to worker threads. The
 * first round cuts a skin for each part and samples the space round it; the second bakes the
 * patches into maps that all threads share. Between the rounds the samples are merged and the
 * patches get their places in the maps, since baking needs both. At the end the patches are sewn
 * into one mesh.
 */
import type { Figure, Point } from '../Figure.ts';
import { Crew } from './Crew.ts';
import type { Patch } from './cutSkin.ts';
import { BODY_FRAME, isMirrored, toBody, turnToBody } from './Frame.ts';
import { Maps } from './Maps.ts';
import { pointAt } from './Mesh.ts';
import type { FigurePlan, Part } from './Part.ts';
import { packIslands } from './pack.ts';
import { boxAround, growBox } from './Shape.ts';
import type { CutSkin, Errand } from './sculptor.ts';
import { placed } from './solids.ts';

const METRES = 0.01;
/** Room round the figure in which things darken each other. */
const MARGIN = 6;

/** Makes the figure whose plan is the default export of a module. */
export async function makeFigure(module: URL): Promise<Figure> {
  const { default: plan } = (await import(module.href)) as { default: FigurePlan };
  const { parts, mapSize } = plan;
  const room = growBox(boxAround(parts.map(part => placed(part.shape, part.frame ?? BODY_FRAME))), MARGIN);
  const crew = new Crew(module);
  try {
    const skins = await crew.run<CutSkin>(parts.map((_, part) => ({ task: 'cut', part, room })));
    // The parts sampled the same room, so an index means the same spot in all skins, and the
    // smallest value there belongs to the nearest part.
    const around = skins[0].around.map((_, i) => Math.min(...skins.map(skin => skin.around[i])));
    const patches = skins.flatMap((skin, part) => skin.patches.map(patch => ({ part, patch })));
    const uvs = packIslands(patches.map(({ patch }) => patch));
    const maps = new Maps(mapSize);
    const errands = patches.map(({ part, patch }, i): Errand => {
      return { task: 'bake', part, room, patch, uvs: uvs[i], maps: maps.memory, around };
    });
    const size = (errand: Errand) => (errand.task === 'bake' ? errand.patch.indices.length : 0);
    // Large patches go first, so that a long errand is less likely to start when the rest is
    // nearly done. The sort reorders only the errands; patches and uvs keep the common order that
    // sew relies on.
    await crew.run(errands.sort((a, b) => size(b) - size(a)));
    const [albedo, normal, orm] = maps.finish();
    return {
      name: plan.name,
      landmarks: plan.landmarks,
      eyeRadius: plan.eyeRadius,
      partNames: parts.map(part => part.name),
      ...sew(parts, patches, uvs),
      albedo,
      normal,
      orm,
    };
  } finally {
    await crew.dismiss();
  }
}

/** Puts all patches into the body's space, in metres. */
function sew(
  parts: readonly Part[],
  patches: readonly { part: number; patch: Patch }[],
  uvs: readonly Float32Array[],
) {
  const positions: number[] = [];
  const normals: number[] = [];
  const owners: number[] = [];
  const indices: number[] = [];
  for (const { part, patch } of patches) {
    const frame = parts[part].frame ?? BODY_FRAME;
    // Owners holds one entry a vertex, so its length is the number of vertices so far: after a
    // patch of 100, index 0 of the next one becomes 100.
    const first = owners.length;
    for (let v = 0; v < patch.positions.length / 3; v++) {
      const at: Point = toBody(frame, pointAt(patch.positions, v));
      positions.push(...at.map(c => c * METRES));
      normals.push(...turnToBody(frame, pointAt(patch.normals, v)));
      owners.push(part);
    }
    // Mirroring turns triangles inside out; swapping two corners makes them face outwards again.
    const order = isMirrored(frame) ? [0, 2, 1] : [0, 1, 2];
    for (let t = 0; t < patch.indices.length; t += 3) {
      indices.push(...order.map(c => first + patch.indices[t + c]));
    }
  }
  return {
    positions: Float32Array.from(positions),
    normals: Float32Array.from(normals),
    parts: Uint8Array.from(owners),
    uvs: Float32Array.from(uvs.flatMap(patch => [...patch])),
    indices: Uint32Array.from(indices),
  };
}
