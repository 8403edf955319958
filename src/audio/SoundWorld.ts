import type { Vector3Like } from 'three';
import type { ShoreWaves } from '../shore/waves/ShoreWaves.ts';
import type { DirectionField } from '../shore/waves/shoreDirections.ts';
import type { TerrainData } from '../terrain/TerrainData.ts';

export interface HeardBird {
  readonly kind: string;
  readonly visible?: boolean;
  /** Its flight, with the pose of this frame. */
  readonly f: { readonly P: { readonly pos: Vector3Like } };
}

export interface HeardWhale {
  readonly ready: boolean;
  readonly brain: {
    readonly position: Vector3Like;
    readonly state: string;
    /** Height of the water there. */
    readonly water: number;
    readonly yaw: number;
    /** Above 0 while it breathes out. */
    readonly blow: number;
    /** 0 to 1 while the flukes rise. */
    readonly flukeUp: number;
    /** Leaps out of the water, and falls back into it, since the whale was born. */
    readonly breaches: number;
    readonly splashes: number;
  };
}

export type HeardGround = Pick<TerrainData, 'heightAt' | 'coastDistance'>;

/** The surf that one sees, for those who time its sounds. */
export interface ShoreSource {
  readonly shore: Pick<ShoreWaves, 'enabled' | 'period' | 'amplitude' | 'variation' | 'gamma' | 'time'>;
  /** When the swell arrives at every point, and from where. */
  readonly field: DirectionField;
  readonly terrain: Pick<HeardGround, 'heightAt'>;
}

/** What makes sounds of its own in the game. It may come later, or never. */
export interface SoundWorld {
  readonly shore?: ShoreSource['shore'];
  readonly shoreField?: DirectionField;
  readonly terrainData?: HeardGround;
  readonly wildlife?: { readonly birds?: { readonly agents: readonly HeardBird[] } };
  readonly whale?: HeardWhale | null;
  readonly settings?: { readonly timeOfDay: number };
}
