import type { Vector3 } from 'three';

/** A corner of a face: a point of the shape, and its place on the flat chart in metres. */
export interface Corner {
  point: number;
  u: number;
  v: number;
}

/** A part of the skin that lies flat in the texture without a cut. */
export interface Chart {
  /** Counterclockwise from outside. */
  faces: Corner[][];
  /** Where long bands of faces meet, as heights v: a band that nobody sees is laid out narrower. */
  bands?: number[];
  /** Its texels to a metre, compared with the rest of its piece. */
  detail?: number;
}

/** One solid thing that a prop is built from: a board, a turned knob, a bent wire. */
export interface Shape {
  points: Vector3[];
  /** Each point's place in the straight, unworn thing: x runs along the grain. The points without it. */
  places?: Vector3[];
  charts: Chart[];
  /** Texels along u for each one along v: wood changes little along its grain and can do with fewer. */
  texelRatio?: number;
}
