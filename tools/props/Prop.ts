import type { Material } from './Material.ts';
import type { PropModel, Triple } from './PropModel.ts';

/** What the stalls' layouts are measured against, and how to build it. */
export interface Prop {
  min: Triple;
  max: Triple;
  /** The way its unseen side faces: down, where it isn't told. */
  hidden?: Triple;
  /** What salt, rain and hands did to the whole of it. */
  weather?: Material;
  /** About how many triangles the game gets, however finely it is built and painted: all, where it isn't told. */
  triangles?: number;
  build(model: PropModel): void;
}
