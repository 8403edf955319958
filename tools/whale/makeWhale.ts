/*
 * Paints the skin of every part into one set of maps, then shapes the meshes that wear it.
 * Painting has to come first, since the mesh reads the finished relief to raise its vertices. Both
 * walk the same list of part names.
 */
import { Canvas } from './Canvas.ts';
import { coarsenSkin } from './coarsenSkin.ts';
import { fillJoint } from './fillJoint.ts';
import { paintBody } from './paintBody.ts';
import { paintDorsalFin, paintFlipper, paintFlukes } from './paintFins.ts';
import { PARTS, type PartName } from './parts.ts';
import { SkinMaps } from './SkinMaps.ts';
import { joinMeshes, meshPart, type SkinMesh, smoothNormals } from './SkinMesh.ts';
import { unfold } from './unfold.ts';

const PAINTERS: Record<PartName, (canvas: Canvas) => void> = {
  body: paintBody,
  leftFlipper: paintFlipper,
  rightFlipper: paintFlipper,
  flukes: paintFlukes,
  dorsalFin: paintDorsalFin,
};

/** How far flesh fills the corner between the trunk and each of its fins. */
const JOINTS = { leftFlipper: 0.6, rightFlipper: 0.6, flukes: 0.36, dorsalFin: 0.22 };

/** Triangles of each level of detail. */
const LEVELS = [56_000, 9000, 1900];

const names = Object.keys(PARTS) as PartName[];

export function paintWhale(): SkinMaps {
  const maps = new SkinMaps();
  for (const name of names) {
    const canvas = new Canvas(PARTS[name]);
    PAINTERS[name](canvas);
    canvas.finishRelief();
    maps.put(PARTS[name], canvas);
  }
  maps.finish();
  return maps;
}

/** Her levels of detail, finest first. */
export function meshWhale(maps: SkinMaps): SkinMesh[] {
  const parts = Object.fromEntries(names.map(name => [name, meshPart(PARTS[name])])) as Record<
    PartName,
    SkinMesh
  >;
  // The corners are filled while the flippers keep the pose they were shaped in. Only then does
  // each turn about its shoulder, and joining comes last because these steps work on single parts.
  for (const [fin, width] of Object.entries(JOINTS)) fillJoint(parts.body, parts[fin as PartName], width);
  unfold(parts.leftFlipper, 1);
  unfold(parts.rightFlipper, -1);
  const whole = joinMeshes(names.map(name => parts[name]));
  const positions = whole.positions.map((place, i) => {
    // Three numbers to a place but two to a uv: i = 7 is the y of vertex 2, whose uv sits at 4 and
    // 5.
    const vertex = Math.floor(i / 3);
    return place + whole.normals[i] * maps.reliefAt(whole.uvs[2 * vertex], whole.uvs[2 * vertex + 1]);
  });
  const risen = { positions, normals: smoothNormals({ ...whole, positions }) };
  return LEVELS.map(triangles => coarsenSkin(whole, risen, triangles));
}
