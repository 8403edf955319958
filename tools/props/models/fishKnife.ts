/*
 * Models a knife along the y axis from a lofted blade, grip and collar and three turned rivets,
 * with steel, wood and brass materials made once at load. The parts are separate shapes that
 * overlap: the collar hides where blade and grip end inside it, and the rivets take their length
 * from the same thickness function as the grip.
 */
import { Vector3 } from 'three';
import { smoothstep } from '../../../src/math/numbers.ts';
import { colour } from '../../picture/colour.ts';
import type { Material } from '../Material.ts';
import { metal } from '../materials/metal.ts';
import { wood } from '../materials/wood.ts';
import { layers, noise } from '../noise.ts';
import type { Prop } from '../Prop.ts';
import { placed } from '../PropModel.ts';
import { lathe } from '../shapes/lathe.ts';
import { loft } from '../shapes/loft.ts';

const steel = metal({
  bright: colour('c4c4c0'),
  dull: colour('7f807d'),
  roughness: 0.3,
  rust: 0.12,
  rubbed: 0.2,
});
const brass = metal({ bright: colour('c8a45c'), dull: colour('75572c'), roughness: 0.35, rust: 0 });
/**
 * With no knots the wood's search leaves its default, 1 m away and 0.01 in size, so knot darkening
 * vanishes. The factor 5 thins the fibres but not the year lines.
 */
const grip = wood({
  young: colour('77492d'),
  dark: colour('311d13'),
  weathered: 0.1,
  year: 0.02,
  knots: 0,
  fine: 5,
  depth: 0.0002,
});

/** Ground along its edge, scratched by the stone, stained by fish. */
const blade: Material = (spot, finish) => {
  // Must run first: the lines below scale and shift what it wrote.
  steel(spot, finish);
  const { x, y, seed } = spot;
  const scratch = noise(2600 * y + 160 * x, 90 * x, seed) * 0.5 + noise(900 * y, 40 * x, 4.5) * 0.5;
  // Below y = 0.055 the ground strip is complete where x is under -0.0065; further up its border
  // moves towards +x.
  const ground = smoothstep(0.0055, 0.0065, -x + 0.14 * Math.max(0, y - 0.055));
  const stain = smoothstep(0.1, 0.5, layers(3, 90 * x, 60 * y, 2.5)) * (1 - ground);
  const shade = (1 + 0.14 * scratch + 0.16 * ground) * (1 - 0.4 * stain);
  finish.r *= shade;
  finish.g *= shade * (1 - 0.04 * stain);
  finish.b *= shade * (1 - 0.12 * stain);
  finish.roughness += 0.1 * scratch + 0.15 * stain - 0.06 * ground;
  finish.height += 0.00002 * scratch;
};

/** A short filleting knife, its point upward; it lies on its −z side. */
export const fishKnife: Prop = {
  min: [-0.0145, -0.1103, -0.0081],
  max: [0.0145, 0.1055, 0.0081],
  hidden: [0, 0, -1],
  // The y bounds above repeat numbers used here: the grip starts at -0.1103 and the blade ends at
  // -0.012 + 0.1175 = 0.1055. Change them together.
  build(model) {
    const bladeRings = Array.from({ length: 29 }, (_, i) => {
      const t = i / 28;
      const y = -0.012 + 0.1175 * t;
      // The edge sweeps up to the point, the back falls to meet it.
      const edge = -0.0138 + 0.0205 * Math.max(0, (t - 0.45) / 0.55) ** 2.2;
      // At the tip the back is at 0.0072 and the edge at 0.0067, so the last ring keeps half a
      // millimetre of width.
      const back = 0.0098 - 0.0026 * Math.max(0, (t - 0.3) / 0.7) ** 2;
      const thick = 0.0011 * (1 - 0.75 * t);
      const belly = edge + 0.35 * (back - edge);
      return [
        new Vector3(back, y, thick),
        new Vector3(belly, y, thick * 0.8),
        new Vector3(edge, y, 0.0001),
        new Vector3(edge, y, -0.0001),
        new Vector3(belly, y, -thick * 0.8),
        new Vector3(back, y, -thick),
      ];
    });
    model.add(loft(bladeRings), blade);

    const gripRings = Array.from({ length: 25 }, (_, i) => {
      const t = i / 24;
      const y = -0.1103 + 0.1 * t;
      // Rounds off the butt: 0.5 at t = 0, about 0.9 at t = 0.05, and 1 from t = 0.1 on.
      const closing = Math.sqrt(1 - Math.max(0, 1 - t / 0.1) ** 2 * 0.75);
      const wide = (0.0108 + 0.0028 * Math.cos(2 * Math.PI * (t * 1.15 - 0.05))) * closing;
      const thick = halfThickness(y) * closing;
      const bend = 0.0012 * Math.cos(5 * t) - 0.001;
      return Array.from({ length: 20 }, (_, k) => {
        const angle = (k / 20) * 2 * Math.PI;
        const [c, s] = [Math.cos(angle), Math.sin(angle)];
        return new Vector3(
          bend + wide * Math.sign(c) * Math.abs(c) ** 0.75,
          y,
          thick * Math.sign(s) * Math.abs(s) ** 0.75,
        );
      });
    });
    // Swaps x and y so that the wood's grain runs along the grip.
    const places = gripRings.map(ring => ring.map(({ x, y, z }) => new Vector3(y, x, z)));
    model.add(loft(gripRings, { places }), grip);

    const collar = [-0.0145, -0.0135, -0.0065, -0.0055].map((y, i) => {
      const inset = i === 0 || i === 3 ? 0.001 : 0;
      return Array.from({ length: 20 }, (_, k) => {
        const angle = (k / 20) * 2 * Math.PI;
        const [c, s] = [Math.cos(angle), Math.sin(angle)];
        return new Vector3(
          -0.0005 + (0.0138 - inset) * Math.sign(c) * Math.abs(c) ** 0.7,
          y,
          (0.0079 - inset) * Math.sign(s) * Math.abs(s) ** 0.7,
        );
      });
    });
    model.add(loft(collar), brass);
    for (const y of [-0.09, -0.062, -0.034]) {
      // The rivets sit where the grip's closing factor is already 1, so this matches its real half
      // thickness.
      const half = halfThickness(y);
      const rivet = lathe(
        [
          [0, -half - 0.0003],
          [0.0024, -half],
          [0.0024, half],
          [0, half + 0.0003],
        ],
        12,
      );
      model.add(rivet, brass, { at: placed([0, y, 0], [Math.PI / 2, 0, 0]) });
    }
  },
};

/** Of the grip, which swells where the palm holds it. */
function halfThickness(y: number): number {
  // In radians, peaking at 0.0076 where y = -0.065.
  return 0.007 + 0.0006 * Math.cos(60 * (y + 0.065));
}
