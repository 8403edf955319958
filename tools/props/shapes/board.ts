import { Vector3 } from 'three';
import type { Shape } from '../Shape.ts';
import { loft } from './loft.ts';

export interface BoardOptions {
  /** How far its edges are worn round. */
  worn?: number;
  /** How far it is bent out of the straight. */
  bow?: number;
  /** Where it is measured along its length, besides the ends: more of them let its edges wander. */
  cuts?: number;
  /** How far its edges wander. */
  rough?: number;
}

/** A sawn board along x, `width` along y and `thickness` along z. */
export function board(
  length: number,
  width: number,
  thickness: number,
  random: () => number,
  { worn = 0.0025, bow = 0.002, cuts = 2, rough = 0.001 }: BoardOptions = {},
): Shape {
  const spread = (amount: number) => (2 * random() - 1) * amount;
  const bevel = Math.min(worn, 0.22 * thickness);
  const [sag, sway, twist] = [spread(bow), spread(0.4 * bow), spread(bow / width)];
  const half = length / 2;
  const stations = [-half, -half + bevel];
  for (let i = 1; i <= cuts; i++) stations.push(length * (i / (cuts + 1) - 0.5) + spread(0.2 / cuts) * half);
  stations.push(half - bevel, half);

  const places: Vector3[][] = [];
  const rings = stations.map((x, i) => {
    const inset = i === 0 || i === stations.length - 1 ? bevel : 0;
    const top = width / 2 - inset + spread(rough);
    const bottom = -width / 2 + inset + spread(rough);
    const front = thickness / 2 - 0.6 * inset;
    const corners = [
      [top, front],
      [bottom, front],
      [bottom, -front],
      [top, -front],
    ];
    const section = corners.flatMap(([y, z]) => {
      const cut = bevel * (0.6 + 0.8 * random());
      const onEdge = new Vector3(x, y, z - Math.sign(z) * cut);
      const onFace = new Vector3(x, y - Math.sign(y) * cut, z);
      return y * z > 0 ? [onEdge, onFace] : [onFace, onEdge];
    });
    places.push(section.map(point => point.clone()));
    const t = x / half;
    for (const point of section) {
      point.z += sag * (1 - t * t) + twist * t * point.y;
      point.y += sway * (1 - t * t);
    }
    return section;
  });
  return { ...loft(rings, { places }), texelRatio: 0.62 };
}
