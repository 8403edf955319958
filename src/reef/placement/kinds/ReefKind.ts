import type { ReefModelName } from '../../organisms/reefModels.ts';
import type { ReefSurfaceName } from '../../shading/ReefSurface.ts';

type Range = readonly [lo: number, hi: number];

/** What grows where it is put: an organism's shape in a size, posture and colours. */
export interface ReefKind {
  model: ReefModelName;
  surface: ReefSurfaceName;
  /** Uniform scale; small ones are more common. */
  scale: Range;
  /** Stretches the height, and the width in one direction at the cost of the other. */
  sy: Range;
  sxz: Range;
  /** Distances in radii: where each level ends, then where the kind is no longer drawn. */
  lod: readonly number[];
  /** 0 stands upright, 1 follows the ground. */
  align: number;
  /** Share of the height that is buried. */
  sink: number;
  /** How far it may be flattened to stay under water, as a share of the lowest `sy`. */
  flat?: number;
  /** Others grow on it, and one can stand on it. */
  solid?: boolean;
  /** May reach the surface. */
  emerge?: boolean;
  /** Drawn from far away. */
  far?: boolean;
  /** Turns its face to the swell. */
  fan?: boolean;
  /** Distorts every colony in its own way. */
  warp?: number;
  /** Sways with the swell. */
  flex?: number;
  /** Shift of the colours towards red, 0.5 without it. */
  warm?: number;
  /** sRGB colours, of which each item draws one. */
  c1: readonly number[];
  c2: readonly number[];
}
