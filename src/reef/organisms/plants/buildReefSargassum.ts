import { type BufferGeometry, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { stepPolyline, taper } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';
import { addDeformedIcosphere } from '../kit/surfaces.ts';
import { perpendicularOf, sweepTube } from '../kit/sweepTube.ts';
import { addReefStrip } from './addReefStrip.ts';

/** What the shader colours each part by. */
const AXIS = 0;
const FROND = 1;
const BLADDER = 2;

const HEIGHT = 0.65;
const STEPS = 6;
/** Coarser levels bend their axes at every second or third step. */
const LEVELS = [
  { sides: 4, stride: 1, fronds: 26, wider: 1, bladders: true },
  { sides: 3, stride: 2, fronds: 13, wider: 1.3, bladders: false },
  { sides: 3, stride: 3, fronds: 4, wider: 2.6, bladders: false },
] as const;

/** Sargassum: wiry axes from one holdfast, set with narrow fronds and, near by, with the bladders that lift it. */
export function buildReefSargassum(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  if (lod === 0) addHoldfast(builder);
  const count = 3 + Math.floor(4 * rng());
  for (let axis = 0; axis < count; axis++) addAxis(builder, rng, lod, (2 * Math.PI * axis) / count);
  return builder.build();
}

function addHoldfast(builder: ReefMeshBuilder) {
  addDeformedIcosphere(builder, 1, (u, out) => {
    out.set(0.03 * u.x, Math.max(0.022 * u.y, -0.01), 0.03 * u.z);
    return [0, AXIS, 0];
  });
  builder.recomputeNormals();
}

function addAxis(builder: ReefMeshBuilder, rng: Random, lod: number, around: number) {
  const { sides, stride, fronds, wider } = LEVELS[lod];
  const azimuth = around + randRange(rng, -0.5, 0.5);
  const lean = randRange(rng, 0.15, 0.55);
  const length = randRange(rng, 0.4, HEIGHT);
  const wander = randRange(rng, -0.16, 0.16);
  const rnd = rng();
  // The finest level's draws come first, so that all levels share their axes.
  const leaves = Array.from({ length: LEVELS[0].fronds }, () => [rng(), rng(), rng(), rng()] as const);
  const direction = new Vector3(lean * Math.cos(azimuth), 1, lean * Math.sin(azimuth));
  const path = stepPolyline(new Vector3(0, -0.01, 0), direction, length, STEPS, (_, heading) => {
    heading.y += 0.06;
    heading.x -= wander * Math.sin(azimuth);
    heading.z += wander * Math.cos(azimuth);
  });
  const joints = path.filter((_, k) => k % stride === 0);
  sweepTube(builder, joints, taper(STEPS / stride, 0.0042 * wider, 0.0018 * wider), {
    sides,
    cap: lod === 0,
    data: k => [clamp(joints[k].y / HEIGHT, 0, 1), AXIS, rnd],
  });
  for (let k = 0; k < fronds; k++) addFrond(builder, lod, path, (k + 1) / fronds, k, rnd, leaves[k]);
}

/** Fronds stand in a spiral, the longest in the middle of the axis. */
function addFrond(
  builder: ReefMeshBuilder,
  lod: number,
  path: readonly Vector3[],
  along: number,
  order: number,
  axisRnd: number,
  [q1, q2, q3, q4]: readonly [number, number, number, number],
) {
  const { wider, bladders } = LEVELS[lod];
  const at = (0.12 + 0.88 * along) * STEPS;
  const k = Math.min(STEPS - 1, Math.floor(at));
  const base = path[k].clone().lerp(path[k + 1], at - k);
  const stem = new Vector3().subVectors(path[k + 1], path[k]).normalize();
  const side = perpendicularOf(stem).applyAxisAngle(stem, 2.4 * order + 0.8 * q1);
  const direction = stem
    .clone()
    .multiplyScalar(0.55 + 0.5 * q2)
    .addScaledVector(side, 0.9)
    .normalize();
  const t = clamp(base.y / HEIGHT, 0, 1);
  // Nearly the axis's own value: it is also the phase in which the surge moves both.
  const rnd = clamp(axisRnd + 0.04 * (q3 - 0.5), 0, 1);
  const length = (0.075 + 0.055 * q3) * (1.15 - 0.5 * along);
  addReefStrip(builder, base, direction, side, {
    length,
    width: (0.016 + 0.008 * q4) * wider,
    bend: 0.3 * length,
    segments: lod === 0 ? 2 : 1,
    rnd,
    aoBase: 0.7,
    grown: [t, Math.min(1, t + 0.08)],
    part: FROND,
  });
  if (!bladders || order % 3 !== 1) return;
  const centre = base.addScaledVector(side, -0.014).addScaledVector(stem, 0.01);
  const size = 0.0055 + 0.003 * q4;
  addDeformedIcosphere(builder, 0, (u, out) => {
    out.copy(centre).addScaledVector(u, size);
    return [t, BLADDER, rnd];
  });
}
