/*
 * Grows a few plants as chains of flat discs. Each plant starts from one seed in a queue; handling
 * a segment adds its disc and returns the segments that follow, until the chain is high enough,
 * old enough or the plant reaches its cap. Since the queue works by generation, the cap trims the
 * youngest growth and leaves no gaps in a chain. Coarser levels have fewer but larger discs.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { clamp } from '../../../math/numbers.ts';
import { growQueue } from '../kit/growth.ts';
import { ReefMeshBuilder } from '../kit/ReefMeshBuilder.ts';
import { type Random, randRange } from '../kit/random.ts';

interface Segment {
  start: Vector3;
  direction: Vector3;
  generation: number;
}

const MOST = [28, 11, 4] as const;
const WIDER = [1, 1.4, 2.2] as const;
const HEIGHT = 0.25;

/** Bushy chains of kidney-shaped chalk segments. */
export function buildReefHalimeda(rng: Random, lod: number): BufferGeometry {
  const builder = new ReefMeshBuilder();
  for (let plants = 3 + Math.floor(3 * rng()); plants > 0; plants--) {
    const azimuth = 2 * Math.PI * rng();
    const distance = Math.sqrt(rng()) * 0.13;
    const turn = 20 * rng();
    const seed: Segment = {
      start: new Vector3(distance * Math.cos(azimuth), 0, distance * Math.sin(azimuth)),
      direction: new Vector3(randRange(rng, -0.3, 0.3), 1, randRange(rng, -0.3, 0.3)).normalize(),
      generation: 0,
    };
    growQueue([seed], MOST[lod], segment => growSegment(builder, rng, lod, turn, segment));
  }
  return builder.build();
}

function growSegment(
  builder: ReefMeshBuilder,
  rng: Random,
  lod: number,
  turn: number,
  { start, direction, generation }: Segment,
): Segment[] | undefined {
  // Segments shrink with height: one that starts at 0.25 has three quarters of its drawn size.
  const radius = randRange(rng, 0.011, 0.016) * WIDER[lod] * (1 - start.y);
  const centre = start.clone().addScaledVector(direction, radius);
  // Each generation turns the disc by one radian about the vertical, so a chain shows faces in
  // many directions; `turn` sets where the plant begins.
  const facing = new Vector3(Math.cos(turn + generation), 0.25, Math.sin(turn + generation)).normalize();
  addDisc(builder, lod === 0 ? 7 : 5, centre, facing, direction, radius, rng());
  // Checked after the disc is added, so the segment that crosses the limit is still drawn. The
  // oldest possible generation is 10.
  if (centre.y > HEIGHT || generation > 9) return undefined;

  const children = generation > 1 && rng() < 0.35 ? 2 : 1;
  // Children start within the parent's disc, 0.35 radii past its centre, so the chain has no gaps.
  // The small upward pull bends wandering branches back towards the light.
  return Array.from({ length: children }, () => ({
    start: centre.clone().addScaledVector(direction, 0.35 * radius),
    direction: new Vector3(randRange(rng, -0.35, 0.35), 0.15, randRange(rng, -0.35, 0.35))
      .add(direction)
      .normalize(),
    generation: generation + 1,
  }));
}

function addDisc(
  builder: ReefMeshBuilder,
  sides: number,
  centre: Vector3,
  facing: Vector3,
  direction: Vector3,
  radius: number,
  rnd: number,
) {
  // `long` and `short` span the plane of the disc; `short` is the growth direction with its part
  // along `facing` removed.
  const long = new Vector3().crossVectors(facing, direction).normalize();
  const short = new Vector3().crossVectors(long, facing).normalize();
  const t = clamp(centre.y / HEIGHT, 0, 1);
  const mark = builder.mark;
  const middle = builder.vertex(centre, facing, t, 1, 0, rnd);
  const position = new Vector3();
  for (let k = 0; k < sides; k++) {
    const angle = (2 * Math.PI * k) / sides;
    const cos = Math.cos(angle);
    // Wider than tall, and pressed in on the side of growth: the far edge lies at 0.75 radii, the
    // near one at a full radius.
    position
      .copy(centre)
      .addScaledVector(long, 1.15 * radius * Math.sin(angle))
      .addScaledVector(short, radius * cos * (1 - 0.25 * Math.max(0, cos)));
    builder.vertex(position, facing, t, 0.9, 0, rnd);
  }
  for (let k = 0; k < sides; k++) builder.tri(middle, middle + 1 + k, middle + 1 + ((k + 1) % sides));
  builder.backfaces(mark);
}
