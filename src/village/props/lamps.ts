import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { hardData, type VertexData, woodData } from '../../render/kit/vertexData.ts';

const { iron, glassWarm } = propPalette;
const postPaint = hexColor(0xd6cfbd);

/** The pane of a lamp that burns at night. */
const lampGlass = (seed: number): VertexData => [seed, 1, 1, 0];

/** Hangs a hurricane lantern from (x, y, z). Returns the middle of its glass in the kit's current frame. */
export function addLantern(kit: MeshKit, x: number, y: number, z: number, seed = 0.5, scale = 1): Vector3 {
  const look = { tint: iron, data: hardData(seed, 0.35, 0.5, 0.45) };
  const closed = { ...look, segs: 6, capBot: true };
  const k = scale;
  const glassFoot = y - 0.355 * k;
  const ring = { ...look, rx: Math.PI / 2, radial: 3, tubular: 6 };
  kit.torus('hard', x, y - 0.02 * k, z, 0.02 * k, 0.005 * k, ring);
  kit.cyl('hard', x, y - 0.13 * k, z, 0.02 * k, 0.12 * k, 0.1 * k, closed);
  kit.cyl('hard', x, y - 0.155 * k, z, 0.125 * k, 0.125 * k, 0.025 * k, closed);
  kit.cyl('glass', x, glassFoot, z, 0.085 * k, 0.075 * k, 0.2 * k, {
    segs: 6,
    capTop: false,
    tint: glassWarm,
    data: lampGlass(seed),
  });
  for (let i = 0; i < 4; i++) {
    const angle = Math.PI / 4 + (i * Math.PI) / 2;
    const barX = x + 0.085 * k * Math.cos(angle);
    const barZ = z + 0.085 * k * Math.sin(angle);
    kit.box('hard', barX, glassFoot + 0.1 * k, barZ, 0.014 * k, 0.2 * k, 0.014 * k, { ...look, skip: 12 });
  }
  kit.cyl('hard', x, glassFoot - 0.04 * k, z, 0.1 * k, 0.07 * k, 0.04 * k, closed);
  return new Vector3(x, glassFoot + 0.1 * k, z);
}

/** A lantern on an arm whose plate is screwed to a wall that faces +z. Returns its light's place in the world. */
export function addWallLantern(kit: MeshKit, x: number, y: number, z: number, seed = 0.5): Vector3 {
  const look = { tint: iron, data: hardData(seed, 0.3, 0.5, 0.45) };
  kit.box('hard', x, y, z + 0.01, 0.08, 0.16, 0.02, look);
  kit.rod('hard', [x, y + 0.02, z + 0.01], [x, y + 0.05, z + 0.2], 0.01, 0.01, { ...look, segs: 5 });
  const light = addLantern(kit, x, y + 0.05, z + 0.2, seed, 0.75);
  return light.applyMatrix4(kit.frame);
}

/** A painted post with a lantern on an arm. Returns its light's place in the world. */
export function addLampPost(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  yaw: number,
  height = 3.2,
  seed = 0.5,
): Vector3 {
  kit.pushAt(x, y, z, yaw);
  const arm = addPostWithArm(kit, yaw, height, seed);
  const light = addLantern(kit, 0, arm - 0.02, 0.6, seed).applyMatrix4(kit.frame);
  kit.pop();
  return light;
}

/** The post of a lamp in the current frame, whose arm reaches 0.66 m toward +z. Returns the arm's height. */
export function addPostWithArm(kit: MeshKit, yaw: number, height: number, seed: number): number {
  // The post itself keeps square to the world.
  const post = { ry: -yaw, tint: postPaint, data: woodData(seed, 0.75, 0.62) };
  kit.box('wood', 0, height / 2, 0, 0.14, height, 0.14, { ...post, grain: 1 });
  kit.box('wood', 0, height + 0.03, 0, 0.18, 0.06, 0.18, { ...post, grain: 0 });

  const look = { tint: iron, data: hardData(seed, 0.35, 0.5, 0.45) };
  const arm = height - 0.18;
  kit.box('hard', 0, arm, 0.35, 0.035, 0.035, 0.62, look);
  kit.rod('hard', [0, arm - 0.35, 0.075], [0, arm - 0.01, 0.4], 0.012, 0.012, { ...look, segs: 5 });
  const ring = { ...look, rz: Math.PI / 2, radial: 3, tubular: 8 };
  kit.torus('hard', 0, arm - 0.08, 0.2, 0.08, 0.008, ring);
  return arm;
}

/** A low post with a lamp on top, beside a walk. Returns its light's place in the world. */
export function addPathLight(kit: MeshKit, x: number, y: number, z: number, seed = 0.5): Vector3 {
  const post = { data: woodData(seed, 0.8) };
  kit.box('wood', x, y + 0.55, z, 0.12, 1.1, 0.12, { ...post, grain: 1 });
  kit.box('wood', x, y + 1.12, z, 0.16, 0.04, 0.16, { ...post, grain: 0 });
  const lamp = y + 1.14;
  const closed = { tint: iron, data: hardData(seed, 0.35, 0.5, 0.45), segs: 8, capBot: true };
  kit.cyl('hard', x, lamp, z, 0.07, 0.07, 0.03, closed);
  kit.cyl('glass', x, lamp + 0.03, z, 0.06, 0.06, 0.15, {
    segs: 8,
    capTop: false,
    tint: glassWarm,
    data: lampGlass(seed),
  });
  kit.cyl('hard', x, lamp + 0.18, z, 0.015, 0.1, 0.07, closed);
  return kit.toWorld(x, lamp + 0.1, z);
}
