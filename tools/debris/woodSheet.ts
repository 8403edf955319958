import { Vector3 } from 'three';
import { clamp, smoothMin, smoothstep } from '../../src/math/numbers.ts';
import { layers, noise } from '../props/noise.ts';
import { driftwood, type Knot, type Timber } from './driftwood.ts';
import type { Limb } from './Limb.ts';
import type { Sheet } from './Sheet.ts';

export interface WoodOptions extends Pick<Sheet, 'area' | 'cells'> {
  seed: number;
  /** What its limbs are like. */
  timber: Timber;
  knots?: readonly Knot[];
  /** How far splinters stand out at the ends, in metres; without a number the limb begins within another one. */
  start?: number;
  end: number;
}

const middle = new Vector3();
const ray = new Vector3();
const probe = new Vector3();
const frame = { tangent: new Vector3(), side: new Vector3(), up: new Vector3() };

/** The skin of one limb, which flows into that of the others where they fork. */
export function woodSheet(limb: Limb, others: readonly Limb[], options: WoodOptions): Sheet {
  const { area, cells, seed, timber, start, end } = options;
  const head = start === undefined ? 0 : limb.radius(0);
  const tail = limb.radius(1);
  const whole = head + limb.length + tail;
  const { fillet, flutes, girth, lumps } = timber;

  const forks = (start === undefined ? [] : others).map((other): Knot => {
    return [...limb.placeOf(other), 1.1 * other.radius(0.4), true];
  });
  const nearestOther = (point: Vector3) => Math.min(...others.map(other => other.distance(point)));

  /** From the middle along `ray` to where the limbs' common skin lies; it goes on within the others, unseen. */
  const reachSkin = (own: number) => {
    let reach = own;
    for (let step = 0; others.length > 0 && step < 14; step++) {
      probe.copy(middle).addScaledVector(ray, reach);
      reach -= 0.8 * smoothMin(reach - own, nearestOther(probe), fillet);
    }
    // Beyond this it is nearer to another limb: that one's skin shows, and its own sinks away.
    const meeting = own + 0.25 * fillet;
    return reach > meeting
      ? {
          reach: Math.max(0.2 * own, meeting - 0.6 * (reach - meeting)),
          hidden: reach > meeting + 0.01 * fillet,
        }
      : { reach, hidden: false };
  };

  return {
    area,
    cells,
    bend(s, t, out) {
      const along = s * whole - head;
      const share = along / limb.length;
      const angle = 2 * Math.PI * t;
      limb.at(share, middle, frame);
      ray.copy(frame.side).multiplyScalar(Math.cos(angle)).addScaledVector(frame.up, Math.sin(angle));
      const own = limb.radius(share);
      const { reach, hidden } = reachSkin(own);

      out.copy(middle).addScaledVector(ray, reach);
      // The others have the same lumps at the same places, so that the skins still meet.
      const lump = girth * lumps * layers(2, (0.45 * out.x) / girth, out.y / girth, out.z / girth);
      const flute =
        flutes * noise((0.12 * along) / girth + seed, 1.4 * Math.cos(angle), 1.4 * Math.sin(angle));
      const calm = smoothstep(fillet, 3 * fillet, nearestOther(out));
      // Beyond its ends the skin closes over the broken wood.
      const before = clamp(-along / head || 0, 0, 1);
      const behind = clamp((along - limb.length) / tail, 0, 1);
      const radius = (reach + lump + own * calm * flute) * Math.sqrt(1 - Math.max(before, behind) ** 1.6);
      out.copy(middle).addScaledVector(ray, radius);

      const [x, y] = [(radius * Math.cos(angle)) / own, (radius * Math.sin(angle)) / own];
      let shift = 0.25 * own * (behind - before);
      if (start !== undefined)
        shift += start * smoothstep(3 * start + own, 0, along) * splinter(x, y, seed, 1);
      shift += end * smoothstep(3 * end + own, 0, limb.length - along) * splinter(x, y, seed, 2);
      out.addScaledVector(frame.tangent, shift);
      return !hidden;
    },
    paint: driftwood({
      ...options,
      knots: [...(options.knots ?? []), ...forks],
      length: limb.length,
      head,
      whole,
      radius: share => limb.radius(share),
    }),
  };
}

/** How far a break stands out at a place of its cut, whose rim is at 1. */
function splinter(x: number, y: number, seed: number, which: number): number {
  return (
    1.2 * noise(1.1 * x + seed, 1.1 * y, 7 * which) +
    0.7 * noise(3.5 * x + seed, 3.5 * y, 3 * which) +
    0.35 * noise(8 * x + seed, 8 * y, 5 * which)
  );
}
