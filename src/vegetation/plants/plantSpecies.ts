import { type BufferGeometry, Vector3 } from 'three';
import { seededRandom } from '../../math/numbers.ts';
import { PlantMeshBuilder } from './PlantMeshBuilder.ts';

/** Leaves and blades that follow each other stand this far apart round the plant, so that none shades the next. */
export const GOLDEN_ANGLE = 2.39996;

interface SpeciesOptions {
  /** The seed it grows from unless told otherwise: the same plant at every start. */
  seed: number;
  /** Sphere that holds the plant however it leans and sways. */
  radius: number;
  centre: readonly [x: number, y: number, z: number];
}

/** Grows one plant, by itself or into a builder that several share. */
export type SpeciesBuilder = (seed?: number, builder?: PlantMeshBuilder) => { geometry: BufferGeometry };

export function plantSpecies(
  { seed: ownSeed, radius, centre }: SpeciesOptions,
  grow: (builder: PlantMeshBuilder, random: () => number) => void,
): SpeciesBuilder {
  return (seed = ownSeed, builder = new PlantMeshBuilder()) => {
    grow(builder, seededRandom(seed));
    return { geometry: builder.build(radius, new Vector3(...centre)) };
  };
}

/** Unit vector in the horizontal plane. */
export function heading(azimuth: number): Vector3 {
  return new Vector3(Math.cos(azimuth), 0, Math.sin(azimuth));
}
