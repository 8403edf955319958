/*
 * Builds the animal from front to back: arches for the body, six tail segments, a closing fan of
 * triangles at each end, and the tail fan. Spikes, feelers, legs and two short stubs are then made
 * once for each side by mirroring x. Rows of vertex indices returned by `addArches` link the
 * shells to their end caps.
 */
import type { BufferGeometry } from 'three';
import { lerp } from '../../../math/numbers.ts';
import { FishPart } from '../FishPart.ts';
import { addLimb, type LimbPoint } from '../mesh/addLimb.ts';
import { FishMeshBuilder } from '../mesh/FishMeshBuilder.ts';

type Point = readonly [x: number, y: number, z: number];
/** A half ellipse across the back. */
type Arch = readonly [z: number, halfWidth: number, height: number];

const BODY: readonly Arch[] = [
  [0.5, 0.03, 0.03],
  [0.47, 0.09, 0.075],
  [0.4, 0.125, 0.105],
  [0.28, 0.135, 0.115],
  [0.15, 0.125, 0.11],
  [0.1, 0.115, 0.1],
];

const DETAIL = [
  { arch: 12, limbSides: 5, feelerParts: 10 },
  { arch: 6, limbSides: 3, feelerParts: 5 },
] as const;

/** A spiny lobster, with long feelers and no claws. */
export function buildLobster(lod: 0 | 1 = 0): BufferGeometry {
  const { arch, limbSides, feelerParts } = DETAIL[lod];
  const builder = new FishMeshBuilder();
  const [front] = addArches(builder, BODY, arch);
  // The slice drops the first index, which is the fan's centre, and its repeat at the end.
  builder.fan(front[0], front.slice(1, -1));
  let end = front;
  // Each segment starts 0.01 ahead of the previous one's end and is narrower there, so it slips
  // under that edge and leaves no gap. The lift falls with k², to −0.05 at the last, where the
  // tail fan is attached.
  for (let k = 0; k < 6; k++) {
    const z = 0.1 - 0.075 * k;
    const width = 0.115 - 0.009 * k;
    const height = 0.8 * width;
    const segment: Arch[] = [
      [z + 0.005, 0.95 * width, 0.95 * height],
      [z - 0.02, width, height],
      [z - 0.08, 0.96 * width, 0.92 * height],
    ];
    end = addArches(builder, segment, arch, -0.002 * k * k)[2];
  }
  builder.fan(end[0], end.slice(1, -1).reverse());
  addTailFan(builder);
  for (const side of [1, -1]) {
    addSpike(builder, side);
    const limb = (number: number, from: number, to: number, path: readonly Point[]) => {
      // The radius shrinks evenly from point to point: a leg's four points get 0.013, 0.0103,
      // 0.0077 and 0.005.
      const points = path.map(
        ([x, y, z], k): LimbPoint => [side * x, y, z, lerp(from, to, k / (path.length - 1))],
      );
      addLimb(builder, points, {
        sides: limbSides,
        part: FishPart.SHELL,
        // The limbs' numbers, 2 to 4, stay above the shell's values in this place, which reach 1
        // at most.
        data: along => [number, along],
      });
    };
    limb(2, 0.042, 0.005, feeler(feelerParts));
    for (let leg = 0; leg < 5; leg++) {
      const z = 0.36 - 0.055 * leg;
      limb(3, 0.013, 0.005, [
        [0.09, -0.01, z],
        [0.19, 0.025, z - 0.01],
        [0.26, -0.01, z - 0.04],
        [0.29, -0.07, z - 0.07],
      ]);
    }
    limb(4, 0.012, 0.01, [
      [0.03, 0.05, 0.47],
      [0.05, 0.08, 0.5],
    ]);
  }
  return builder.build();
}

function shellVertex(builder: FishMeshBuilder, [x, y, z]: Point, s: number, t: number): number {
  return builder.v(x, y, z, 0.5 - z, FishPart.SHELL, s, t);
}

/** A shell over arches, with a flat underside. */
function addArches(builder: FishMeshBuilder, arches: readonly Arch[], parts: number, lift = 0): number[][] {
  const rows = arches.map(([z, halfWidth, height]) => {
    const row = Array.from({ length: parts + 1 }, (_, i) => {
      const angle = (Math.PI * i) / parts;
      const x = halfWidth * Math.cos(angle);
      return shellVertex(builder, [x, height * Math.sin(angle) + lift, z], 3 * x, 3 * z);
    });
    // Repeating the first index joins both feet of the arch, which makes the flat underside.
    return [...row, row[0]];
  });
  // A reversed copy, because callers pick the front and rear arches from `rows` by position.
  builder.rows(rows.toReversed());
  return rows;
}

/** One of the horns over the eyes. */
function addSpike(builder: FishMeshBuilder, side: number) {
  const add = (x: number, y: number, z: number) => shellVertex(builder, [side * x, y, z], 0.5, 0.5);
  const tip = add(0.075, 0.1, 0.55);
  const rim = [add(0.035, 0.07, 0.47), add(0.075, 0.06, 0.46), add(0.05, 0.03, 0.47)];
  rim.push(rim[0]);
  // Mirroring x flips the winding, so one side needs its rim the other way round.
  builder.fan(tip, side < 0 ? rim : rim.reverse());
}

function addTailFan(builder: FishMeshBuilder) {
  // Five blades, 0.32 radians apart and 0.26 wide, from 0.13 long in the middle to 0.106 outside.
  for (let k = -2; k <= 2; k++) {
    const length = 0.13 - 0.012 * Math.abs(k);
    const tip = (angle: number): Point => [Math.sin(angle) * length, -0.06, -0.36 - Math.cos(angle) * length];
    for (const isBack of [false, true]) {
      const root = shellVertex(builder, [0, -0.05, -0.36], 0, 0);
      const first = shellVertex(builder, tip(0.32 * k - 0.13), 1, 0);
      const second = shellVertex(builder, tip(0.32 * k + 0.13), 1, 1);
      builder.fan(root, isBack ? [second, first] : [first, second]);
    }
  }
}

/**
 * Starts at z = 0.48, reaches forward to about 0.59, then sweeps outward and back to about −0.14.
 */
function feeler(parts: number): Point[] {
  return Array.from({ length: parts + 1 }, (_, k) => {
    const u = k / parts;
    return [
      0.05 + 0.28 * Math.sin(2.2 * u),
      0.05 + 0.06 * u - 0.1 * u * u,
      0.48 + 0.25 * Math.sin(2.6 * u) - 0.75 * u * u,
    ];
  });
}
