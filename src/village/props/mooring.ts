import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette, type Rgb } from '../../render/kit/propColors.ts';
import type { Profile } from '../../render/kit/shapes/latheShape.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { hardData, type VertexData } from '../../render/kit/vertexData.ts';
import { sagCurve } from '../sagCurve.ts';

const { iron, rubber, rope, orange, white } = propPalette;

const ropeLook = (seed: number, tint: Rgb = rope) => ({ tint, data: [seed, 0, 0, 0] satisfies VertexData });

const BOLLARD: Profile = [
  [0, 0],
  [0.21, 0],
  [0.21, 0.045],
  [0.21, 0.045],
  [0.14, 0.075],
  [0.115, 0.14],
  [0.11, 0.3],
  [0.125, 0.37],
  [0.175, 0.41],
  [0.18, 0.45],
  [0.14, 0.49],
  [0, 0.5],
];

export function addBollard(kit: MeshKit, x: number, y: number, z: number, seed = 0.5) {
  const look = { tint: iron, data: hardData(seed, 0.3, 0.35, 0.5) };
  kit.lathe('hard', x, y, z, BOLLARD, { ...look, segs: 14 });
  for (let i = 0; i < 4; i++) {
    const angle = Math.PI / 4 + (i * Math.PI) / 2;
    kit.cyl('hard', x + 0.17 * Math.cos(angle), y + 0.045, z + 0.17 * Math.sin(angle), 0.018, 0.022, 0.025, {
      segs: 6,
      tint: iron,
      data: hardData(seed, 0.8, 0.4, 0.6),
    });
  }
}

/** A horned cleat to belay a line on, its horns along x. */
export function addCleat(kit: MeshKit, x: number, y: number, z: number, yaw = 0, seed = 0.5) {
  const look = { tint: iron, data: hardData(seed, 0.5, 0.4, 0.5) };
  kit.pushAt(x, y, z, yaw);
  kit.box('hard', 0, 0.012, 0, 0.26, 0.024, 0.09, look);
  for (const side of [-1, 1]) kit.box('hard', 0.065 * side, 0.055, 0, 0.05, 0.07, 0.055, look);
  for (const side of [1, -1]) {
    kit.rod('hard', [0, 0.1, 0], [0.2 * side, 0.1, 0], 0.026, 0.013, { ...look, segs: 8 });
  }
  kit.pop();
}

/** A loop of rope thrown over a bollard or cleat, and its line if it holds something. */
export function addMooringLoop(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  radius: number,
  to?: Point,
  seed = 0.5,
) {
  const look = ropeLook(seed);
  kit.torus('rope', x, y, z, radius, 0.022, { ...look, rx: 0.18, rz: 0.1, radial: 5, tubular: 14 });
  if (to) kit.tube('rope', sagCurve([x + 0.8 * radius, y - 0.02, z], to, 0.15, 8), 0.022, look);
}

/** An old tyre on a rope against a wall that faces +x. Its middle hangs `drop` below `top`. */
export function addTyreFender(
  kit: MeshKit,
  x: number,
  top: number,
  z: number,
  yaw = 0,
  drop = 0.7,
  seed = 0.5,
) {
  const middle = top - drop;
  kit.pushAt(x, 0, z, yaw);
  kit.torus('hard', 0.12, middle, 0, 0.27, 0.1, {
    rz: Math.PI / 2,
    radial: 7,
    tubular: 16,
    tint: rubber,
    data: hardData(seed, 0, 0, 0.82),
  });
  kit.tube(
    'rope',
    sagCurve([-0.05, top + 0.02, 0], [0.12, middle + 0.33, 0], 0.02, 4),
    0.016,
    ropeLook(seed),
  );
  kit.pop();
}

/** A line coiled down flat in two layers, its end left loose. */
export function addRopeCoil(
  kit: MeshKit,
  x: number,
  y: number,
  z: number,
  inner = 0.09,
  outer = 0.32,
  turns = 5,
  seed = 0.5,
  color: Rgb = rope,
) {
  const at = (angle: number, radius: number, height: number) =>
    new Vector3(x + radius * Math.cos(angle), y + height, z + radius * Math.sin(angle));
  const steps = 12 * turns;
  const lower = Array.from({ length: steps + 1 }, (_, k) => {
    const angle = (2 * Math.PI * turns * k) / steps;
    return at(angle, inner + ((outer - inner) * k) / steps, 0.02 + 0.004 * Math.sin(3.1 * angle));
  });
  const end = lower[steps];
  lower.push(new Vector3(end.x + 0.25, y + 0.02, end.z + 0.3));
  const upper = Array.from({ length: 25 }, (_, k) =>
    at((4 * Math.PI * k) / 24 + 1.3, inner + 0.05 + ((outer - inner - 0.1) * k) / 24, 0.055),
  );
  kit.tube('rope', lower, 0.02, { ...ropeLook(seed, color), radial: 4 });
  kit.tube('rope', upper, 0.02, { ...ropeLook(seed + 0.3, color), radial: 4 });
}

/** A life ring that stands upright and faces ±z. */
export function addLifeRing(kit: MeshKit, x: number, y: number, z: number, yaw = 0, seed = 0.5) {
  kit.pushAt(x, y, z, yaw, Math.PI / 2);
  // Eight arcs, not one ring: colours that meet inside a face would run into each other.
  for (let sector = 0; sector < 8; sector++) {
    kit.torus('hard', 0, 0, 0, 0.29, 0.06, {
      ry: Math.PI - ((sector - 0.5) * Math.PI) / 4,
      arc: Math.PI / 4,
      radial: 8,
      tubular: 3,
      tint: sector % 2 ? white : orange,
      data: hardData(seed, 0, 0, 0.55),
    });
  }
  kit.torus('rope', 0, 0, 0, 0.345, 0.012, { ...ropeLook(seed, white), radial: 4, tubular: 24 });
  kit.pop();
}
