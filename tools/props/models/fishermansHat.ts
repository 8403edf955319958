import { Matrix4, Vector3 } from 'three';
import { lerp, smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import type { Spot } from '../Material.ts';
import { cloth } from '../materials/cloth.ts';
import { plastic } from '../materials/plastic.ts';
import { layers, noise } from '../noise.ts';
import type { Prop } from '../Prop.ts';
import { tube } from '../shapes/tube.ts';
import { wrapping } from '../shapes/wrapping.ts';

/** Half sizes of the opening for the head. */
const HEAD = { x: 0.079, z: 0.097 };
const TALL = 0.086;
const BRIM = 0.082;
const AROUND = 120;

/** The hat's section: from the middle of the crown down its side and out over the brim. */
const CROWN = 0.072;
const EDGE = CROWN + TALL;

const khaki = cloth({
  dye: colour('5a5338'),
  faded: colour('8f8564'),
  thread: colour('9d9372'),
  seam,
  soaked: ({ along, halfLength }) => smoothstep(0.028, 0.002, Math.abs(along + halfLength - EDGE + 0.012)),
});

const ribbon = cloth({
  dye: colour('2e2a24'),
  faded: colour('5d5445'),
  thread: colour('6f6552'),
  weave: 0.0022,
});
const feather = cloth({ dye: colour('b9ad95'), faded: colour('d2c8b2'), thread: colour('d2c8b2') });
const red = plastic({ tone: colour('8f1d12'), faded: colour('b24a35') });

/** A soft hat of sail cloth, sewn in rows round its brim. */
export const fishermansHat: Prop = {
  min: [-0.1624, -0.0346, -0.1721],
  max: [0.1613, 0.0897, 0.1777],
  triangles: 3000,
  build(model) {
    const outside = section(0, EDGE + BRIM, 62, 0);
    const inside = section(EDGE + BRIM, 0.03, 24, 0.0022);
    model.add(
      wrapping([...outside.rings, ...inside.rings], {
        strips: 5,
        places: [...outside.places, ...inside.places],
      }),
      khaki,
    );

    // A ribbon round the crown keeps two flies for the next day.
    const hem = [0.036, 0.035, 0.031, 0.02, 0.009, 0.005, 0.004].map((above, i) => {
      const out = i === 0 || i === 6 ? 0.002 : -0.0018;
      return ANGLES.map(angle => surface(EDGE - above, angle, out));
    });
    model.add(wrapping(hem, { strips: 4, straight: true }), ribbon, { detail: 0.9 });
    for (const [angle, lean] of FLIES) {
      const at = surface(EDGE - 0.018, angle, -0.004);
      const fly = new Matrix4()
        .makeRotationY(Math.PI / 2 - angle)
        .multiply(new Matrix4().makeRotationZ(lean))
        .setPosition(at);
      const body = [-0.006, 0, 0.006].map(x => new Vector3(x, 0, 0.001));
      model.add(tube(body, 0.0022, { sides: 7, steps: 4 }), red, { at: fly, detail: 1.3 });
      for (const [up, out] of FEATHERS) {
        const quill = [0, 0.5, 1].map(t => new Vector3(0.005 + 0.02 * t, up * t, 0.001 + out * t * (2 - t)));
        const width = (t: number) => 0.0004 + 0.0026 * Math.sin(Math.PI * Math.min(1, 0.12 + 0.85 * t));
        model.add(tube(quill, 0.002, { sides: 5, steps: 4, radiusAt: width }), feather, { at: fly });
      }
    }
  },
};

const ANGLES = Array.from({ length: AROUND }, (_, k) => (2 * Math.PI * k) / AROUND);
/** Where each fly is stuck, and how it is turned. */
const FLIES = [
  [1.15, 0.5],
  [1.62, -0.35],
] as const;
/** How far the tips of a fly's feathers go, up and out. */
const FEATHERS = [
  [0.007, 0.002],
  [0.001, 0.005],
  [-0.006, 0.003],
] as const;

function section(from: number, to: number, steps: number, inset: number) {
  const rings: Vector3[][] = [];
  const places: Vector3[][] = [];
  for (let i = 0; i <= steps; i++) {
    const reach = lerp(from, to, i / steps);
    rings.push(ANGLES.map(angle => surface(reach, angle, inset)));
    places.push(ANGLES.map(() => new Vector3(reach, 0, 0)));
  }
  return { rings, places };
}

/** A point of the hat, `reach` metres from the middle of its crown over the cloth. */
function surface(reach: number, angle: number, inset: number): Vector3 {
  const [c, s] = [Math.cos(angle), Math.sin(angle)];
  const side = smoothstep(0, 1, (reach - CROWN) / TALL);
  const brim = Math.max(0, reach - EDGE);
  let wide: number;
  let y: number;
  if (reach < CROWN) {
    wide = 0.84 * (reach / CROWN);
    y = TALL - 0.006 * (reach / CROWN) ** 4;
  } else if (reach < EDGE) {
    wide = lerp(0.84, 1, side);
    y = TALL - 0.006 - (TALL - 0.006) * ((reach - CROWN) / TALL);
  } else {
    wide = 1;
    y = -0.3 * brim;
  }
  const point = new Vector3(HEAD.x * wide * c + brim * c, y, HEAD.z * wide * s + 0.95 * brim * s);
  // Soft cloth: the crown has sunk on one side, the brim waves.
  const share = brim / BRIM;
  point.y +=
    share *
    (0.011 * Math.sin(2 * angle + 0.6) + 0.006 * Math.sin(3 * angle + 2) + 0.003 * Math.sin(7 * angle));
  const sag = smoothstep(0.02, 0.08, point.y);
  const dent = Math.exp(-(((point.x - 0.012) / 0.03) ** 2 + ((point.z + 0.01) / 0.075) ** 2));
  point.y -= sag * (0.02 * dent + 0.009 * (1 + noise(14 * point.x, 3, 14 * point.z)));
  const [px, py, pz] = [20 * point.x, 26 * point.y, 20 * point.z];
  const fold = layers(2, px + 3, py, pz) + 0.8 * Math.abs(noise(1.7 * px, 3.2 * py + 1.5 * px, 1.7 * pz));
  const soft = 0.0065 * (1 - 0.75 * smoothstep(0, 0.3, share));
  point.x += (soft * fold - inset) * c * Number(reach > 0.02);
  point.z += (soft * fold - inset) * s * Number(reach > 0.02);
  point.y += 0.5 * soft * noise(px, py + 7, pz) - (brim > 0 || reach < CROWN ? inset : 0);
  return point;
}

const ROWS = [0.004, 0.014, 0.025, 0.036, 0.047, 0.058, 0.069, 0.078].map(row => EDGE + row);

/** Rows round the brim, one on either side of the crown's edge, and the seam up the back. */
function seam({ along, halfLength, x, z }: Spot): [number, number] {
  const reach = along + halfLength;
  const angle = Math.atan2(z, x);
  const rows = [...ROWS, CROWN - 0.004, CROWN + 0.004];
  const distance = Math.min(...rows.map(row => Math.abs(reach - row)));
  const back = reach > CROWN && reach < EDGE && z < 0 ? Math.abs(Math.abs(x) - 0.003) : 1;
  return back < distance ? [back, reach] : [distance, angle * Math.hypot(x, z)];
}
