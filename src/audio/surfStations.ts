import { Vector2 } from 'three';
import { clamp } from '../math/numbers.ts';
import { sampleField } from '../shore/waves/shoreDirections.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { ShoreSource } from './SoundWorld.ts';

const SURF_STATION_COUNT = 9;
/** Metres of coast between two of them. */
const SURF_STATION_SPACING = 11;
/** Metres out to sea that a station knows. */
export const SURF_STATION_SAMPLES = 110;
/** Arrival times beyond this belong to water that no swell reaches. */
const UNREACHED = 1e4;

/** A point at the waterline where the waves are listened to. */
export interface SurfStation {
  readonly x: number;
  readonly z: number;
  /** Unit direction in which the waves travel. */
  readonly dx: number;
  readonly dz: number;
  /** When the swell reaches the waterline; as the swash has it, without smoothing. */
  readonly swashArrival: number;
  /** 0 to 1. */
  readonly exposure: number;
  /** Metres along the coast. */
  readonly along: number;
  /** Water depth, and when the swell arrives, at each metre out to sea. */
  readonly depth: Float32Array;
  readonly arrival: Float32Array;
  /** The last wave whose breaking, wash and backwash were taken care of. */
  readonly last: { crash: number; wash: number; back: number };
}

type Ground = Omit<ShoreSource, 'shore'>;
interface Place {
  readonly x: number;
  readonly z: number;
}

/** The stretch of coast that the swell passing the listener runs to. Empty where there is none near. */
export function buildSurfStations(ground: Ground, listener: Place): SurfStation[] {
  const swell = directionAt(ground, listener);
  const anchor = findWaterline(ground, listener, swell, { from: 1, to: 400, step: 1.5 });
  if (!anchor) return [];
  const stations: SurfStation[] = [];
  for (let i = 0; i < SURF_STATION_COUNT; i++) {
    const aside = (i - (SURF_STATION_COUNT - 1) / 2) * SURF_STATION_SPACING;
    const station = buildStation(ground, {
      x: anchor.x - aside * swell.y,
      z: anchor.z + aside * swell.x,
    });
    if (station) stations.push(station);
  }
  return stations;
}

function buildStation(ground: Ground, start: Place): SurfStation | undefined {
  const { field, terrain } = ground;
  const exposure = Math.hypot(
    sampleField(field, start.x, start.z, 1),
    sampleField(field, start.x, start.z, 2),
  );
  if (exposure < 0.03) return undefined;
  const { x: dx, y: dz } = directionAt(ground, start);
  const at = findWaterline(ground, start, { x: dx, y: dz }, { from: 0, to: 60, step: 0.5 });
  if (!at) return undefined;

  const { x, z } = at;
  const swashArrival = sampleField(field, x, z, 3);
  const depth = new Float32Array(SURF_STATION_SAMPLES);
  const arrival = new Float32Array(SURF_STATION_SAMPLES);
  for (let k = 0; k < SURF_STATION_SAMPLES; k++) {
    depth[k] = -terrain.heightAt(x - k * dx, z - k * dz);
    arrival[k] = sampleField(field, x - k * dx, z - k * dz, 0);
  }
  if (arrival[0] >= UNREACHED || swashArrival >= UNREACHED) return undefined;
  return {
    x,
    z,
    dx,
    dz,
    swashArrival,
    exposure: clamp(1.4 * exposure, 0, 1),
    along: z * dx - x * dz,
    depth,
    arrival,
    last: { crash: -1e9, wash: -1e9, back: -1e9 },
  };
}

/** Where the swell travels to. */
function directionAt({ field }: Ground, { x, z }: Place): Vector2 {
  const direction = new Vector2(sampleField(field, x, z, 1), sampleField(field, x, z, 2));
  return direction.length() > 0.001 ? direction.normalize() : direction.copy(WorldLayout.swellDir);
}

/** The first point between water and land: up the beach for those in the water, down it for those on land. */
function findWaterline(
  { terrain }: Ground,
  { x, z }: Place,
  shoreward: Pick<Vector2, 'x' | 'y'>,
  { from, to, step }: { from: number; to: number; step: number },
): Place | undefined {
  const atSea = terrain.heightAt(x, z) <= 0;
  const side = atSea ? 1 : -1;
  for (let way = from; way < to; way += step) {
    const point = { x: x + side * way * shoreward.x, z: z + side * way * shoreward.y };
    if (terrain.heightAt(point.x, point.z) <= 0 !== atSea) return point;
  }
  return undefined;
}
