/*
 * Assembles a trap from runners, floor slats, bows, laths, end nets and a handle. Bows, laths and
 * nets all follow half circles centred 0.05 above the ground, so that height and the radius of
 * about 0.24 have to change together in all three. Nothing is random.
 */
import { Vector3 } from 'three';
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor, propPalette } from '../../render/kit/propColors.ts';
import { woodData } from '../../render/kit/vertexData.ts';
import { sagCurve } from '../sagCurve.ts';

const twine = hexColor(0x4a6a58);

const BOWS = [-0.42, 0, 0.42];

/** A lobster trap that stands on the origin: laths over three bows, nets at its ends, a handle of rope. */
export function buildTrap(kit: MeshKit): MeshKit {
  const look = (seed: number) => ({ data: woodData(seed, 0.8) });
  for (const [i, z] of [-0.23, 0.23].entries()) {
    kit.box('wood', 0, 0.025, z, 0.9, 0.05, 0.04, { ...look(0.2 * i), grain: 0 });
  }
  for (let i = 0; i < 5; i++) {
    kit.box('wood', 0, 0.052, -0.19 + 0.095 * i, 0.86, 0.012, 0.06, { ...look(0.3 + 0.05 * i), grain: 0 });
  }
  for (const x of BOWS) {
    kit.torus('wood', x, 0.05, 0, 0.24, 0.014, {
      ...look(0.6 + x),
      rx: -Math.PI / 2,
      rz: Math.PI / 2,
      arc: Math.PI,
      radial: 3,
      tubular: 8,
      tint: [0.9, 0.85, 0.8],
    });
  }
  for (let i = 0; i < 7; i++) {
    // Seven laths sit in the middles of seven equal parts of the half circle, from about 13 to 167
    // degrees.
    const angle = ((i + 0.5) * Math.PI) / 7;
    const y = 0.05 + 0.245 * Math.sin(angle);
    // The turn lays each lath flat against the curve; the middle one, at 90 degrees, gets none.
    kit.box('wood', 0, y, 0.245 * Math.cos(angle), 0.88, 0.012, 0.045, {
      ...look(0.7 + 0.05 * i),
      grain: 0,
      rx: Math.PI / 2 - angle,
    });
  }
  for (const x of [BOWS[0], BOWS[2]]) {
    // Eleven points trace the half circle; the closing edge runs along the floor.
    const outline = Array.from({ length: 11 }, (_, i) => {
      const angle = (Math.PI * i) / 10;
      return new Vector3(x, 0.05 + 0.24 * Math.sin(angle), 0.24 * Math.cos(angle));
    });
    kit.slab('net', outline, 0, {
      uDir: new Vector3(0, 0, 1),
      up: new Vector3(1, 0, 0),
      tint: twine,
      data: [0.5, 0, 0.035, 0],
    });
  }
  // The negative sag makes the rope arch upward from its two ends, which meet the middle bow near
  // its top.
  kit.tube('rope', sagCurve([-0.1, 0.3, 0], [0.1, 0.3, 0], -0.12, 6), 0.01, {
    radial: 4,
    tint: propPalette.ropeBlue,
    data: [0.3, 0, 0, 0],
  });
  return kit;
}
