import type { Colliders } from '../../terrain/Colliders.ts';
import type { Heights } from '../gradientAt.ts';
import type { SwashProbe } from './SwashProbe.ts';

/** What the shorebirds share. */
export interface ShoreScene {
  readonly terrain: Heights;
  /** The boats and boxes on the beach, round which they walk. */
  readonly colliders: Pick<Colliders, 'resolveCapsule'> | undefined;
  /** Without it the birds keep to the contour where waves usually end. */
  readonly probe: Pick<SwashProbe, 'set' | 'get' | 'update'> | undefined;
  readonly rng: () => number;
  /** Seconds since the first frame. */
  time: number;
}
