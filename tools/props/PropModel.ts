import { Euler, Matrix4, Vector3 } from 'three';
import { seededRandom } from '../../src/math/numbers.ts';
import type { Material } from './Material.ts';
import type { Shape } from './Shape.ts';
import { type BoardOptions, board } from './shapes/board.ts';

export interface Piece extends Shape {
  places: Vector3[];
  material: Material;
  half: Vector3;
  seeds: [number, number];
  set: number;
  detail: number;
}

export interface PieceOptions {
  /** Where it goes in the prop. */
  at?: Matrix4;
  /** Which of the prop's texture sets shows it; 0 is the first. */
  set?: number;
  /** Its texels to a metre, compared with the rest of the prop. */
  detail?: number;
}

export type Triple = readonly [x: number, y: number, z: number];

/** The pieces of one prop, in its own frame: metres, y up. */
export class PropModel {
  readonly pieces: Piece[] = [];
  readonly random: () => number;

  constructor(seed: number) {
    this.random = seededRandom(seed);
  }

  add(shape: Shape, material: Material, { at = new Matrix4(), set = 0, detail = 1 }: PieceOptions = {}) {
    const places = shape.places ?? shape.points.map(point => point.clone());
    const [min, max] = bounds(places);
    const middle = new Vector3().addVectors(min, max).multiplyScalar(0.5);
    this.pieces.push({
      ...shape,
      points: shape.points.map(point => point.clone().applyMatrix4(at)),
      places: places.map(place => place.clone().sub(middle)),
      material,
      half: max.sub(min).multiplyScalar(0.5),
      seeds: [this.random(), this.random()],
      set,
      detail,
    });
  }

  /** A board with its grain along the longest side of `size`, turned about its middle. */
  board(
    middle: Triple,
    size: Triple,
    material: Material,
    { turn = [0, 0, 0], ...options }: { turn?: Triple } & BoardOptions & Omit<PieceOptions, 'at'> = {},
  ) {
    const [long, wide, thick] = [0, 1, 2].sort((a, b) => size[b] - size[a]);
    const axes = [long, wide].map(axis => new Vector3().setComponent(axis, 1));
    const at = placed(middle, turn).multiply(
      new Matrix4().makeBasis(axes[0], axes[1], new Vector3().crossVectors(axes[0], axes[1])),
    );
    this.add(board(size[long], size[wide], size[thick], this.random, options), material, { ...options, at });
  }

  /** Stretches the whole to its exact size, which the stalls are laid out for. */
  fit(min: Triple, max: Triple) {
    const [low, high] = bounds(this.pieces.flatMap(piece => piece.points));
    const scale = new Vector3(...max).sub(new Vector3(...min)).divide(high.sub(low));
    for (const point of this.pieces.flatMap(piece => piece.points)) {
      point
        .sub(low)
        .multiply(scale)
        .add(new Vector3(...min));
    }
    return scale;
  }
}

/** Turned about x, y and z, then moved. */
export function placed(position: Triple, turn: Triple = [0, 0, 0]): Matrix4 {
  return new Matrix4().makeRotationFromEuler(new Euler(...turn)).setPosition(...position);
}

export function bounds(points: Vector3[]): [min: Vector3, max: Vector3] {
  const min = new Vector3(Infinity, Infinity, Infinity);
  const max = min.clone().negate();
  for (const point of points) {
    min.min(point);
    max.max(point);
  }
  return [min, max];
}
