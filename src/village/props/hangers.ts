import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { propPalette } from '../../render/kit/propColors.ts';
import type { Point } from '../../render/kit/shapes/MeshData.ts';
import { hardData } from '../../render/kit/vertexData.ts';

/** A string from `from` down to `to`, with a loop there to hang a fish in. */
export function addHangLoop(kit: MeshKit, from: Point, to: Point, seed = 0.5, radius = 0.018) {
  const look = { tint: propPalette.rope, data: [seed, 0, 0, 0], radial: 3 } as const;
  const [x, y, z] = to;
  kit.tube('rope', [new Vector3(...from), new Vector3(x, y + radius / 2, z)], 0.0035, look);
  const loop = Array.from({ length: 9 }, (_, i) => {
    const angle = (2 * Math.PI * i) / 8;
    return new Vector3(
      x + radius * Math.cos(angle),
      y + 0.003 * Math.sin(2 * angle),
      z + 0.6 * radius * Math.sin(angle),
    );
  });
  kit.tube('rope', loop, 0.003, look);
}

/**
 * A steel hook whose eye is bent around a rail along x, `radius` thick, with its middle at (x, y, z). Returns the
 * height at which a fish hangs.
 */
export function addHook(kit: MeshKit, x: number, y: number, z: number, radius = 0.06, seed = 0.5): number {
  const look = { tint: propPalette.galv, data: hardData(seed, 0.35, 0.85, 0.35) };
  const eye = radius + 0.012;
  // Both bends stand across the rail and meet the shank; they open to opposite sides.
  const bend = { ...look, rz: Math.PI / 2, radial: 4, tubular: 8 };
  kit.torus('hard', x, y, z, eye, 0.0045, { ...bend, rx: -0.17 * Math.PI, arc: 1.25 * Math.PI });
  const foot = y - eye - 0.08;
  kit.rod('hard', [x, y - eye + 0.004, z - 0.004], [x, foot, z], 0.0045, 0.0045, { ...look, segs: 4 });
  kit.torus('hard', x, y - eye - 0.1, z, 0.022, 0.0045, { ...bend, rx: -1.2 * Math.PI, arc: 1.2 * Math.PI });
  return y - eye - 0.12;
}
