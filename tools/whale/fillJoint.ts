import { blendMin } from '../characters/kit/Shape.ts';
import { FeltSurface, type Touch } from './FeltSurface.ts';
import type { SkinMesh } from './SkinMesh.ts';

/** How often a vertex steps towards the filled surface. */
const STEPS = 4;
/** How steeply a part dives below the other one. */
const DIVE = 0.5;

/**
 * Lets two parts that run into each other flow together, as flesh does: both come to lie on one surface that fills
 * the corner between them, and each dives below it where the other one takes over.
 */
export function fillJoint(a: SkinMesh, b: SkinMesh, width: number) {
  const [feltA, feltB] = [new FeltSurface(a, width), new FeltSurface(b, width)];
  const moved = [flow(a, feltA, feltB, width), flow(b, feltB, feltA, width)];
  [a, b].forEach((mesh, i) => {
    mesh.positions.set(moved[i].positions);
    mesh.normals.set(moved[i].normals);
  });
}

function flow(mesh: SkinMesh, own: FeltSurface, other: FeltSurface, width: number) {
  const positions = mesh.positions.slice();
  const normals = mesh.normals.slice();
  for (let at = 0; at < positions.length; at += 3) {
    const start = [positions[at], positions[at + 1], positions[at + 2]] as const;
    const first = other.touch(...start);
    if (!first || Math.abs(first.over) >= width) continue;
    // Sharp edges feel rounder than they are.
    const edge = own.touch(...start)?.over ?? 0;
    for (let step = 0; step < STEPS; step++) {
      const place = [positions[at], positions[at + 1], positions[at + 2]] as const;
      const [mine, theirs] = [own.touch(...place), other.touch(...place)];
      if (!mine || !theirs) break;
      mine.over -= edge;
      const filled = blendMin(mine.over, theirs.over, width);
      const normal = facing(mine, theirs, width);
      normals.set(normal, at);
      for (let c = 0; c < 3; c++) positions[at + c] -= filled * normal[c];
    }
    const hidden = Math.min(0, first.over);
    for (let c = 0; c < 3; c++) positions[at + c] += DIVE * hidden * normals[at + c];
  }
  return { positions, normals };
}

/** Which way the filled surface faces. */
function facing(a: Touch, b: Touch, width: number): Touch['normal'] {
  const share = Math.min(1, Math.max(0, 0.5 + (a.over - b.over) / (2 * width)));
  const [x, y, z] = a.normal.map((value, c) => value * (1 - share) + b.normal[c] * share);
  const length = Math.hypot(x, y, z) || 1;
  return [x / length, y / length, z / length];
}
