import { Color, type Object3D, Vector3 } from 'three';
import type { LampShelter } from './LampShelter.ts';
import type { LocalLightSource, LocalLights } from './LocalLights.ts';

/** A lamp of the village, or a window behind which one burns. */
export interface VillageLight {
  /** Of a hanging lantern the place that its swing moves. */
  readonly position: Vector3;
  readonly color: LocalLightSource['color'];
  readonly intensity: number;
  readonly kind?: string;
  readonly shelter?: LampShelter;
}

interface LitVillage {
  getLightSources(): readonly VillageLight[];
  readonly buildings: readonly { readonly x: number; readonly z: number }[];
}

/** What the village's lights are worth by kind: factor of the intensity, and range in metres. */
const VILLAGE_KINDS: Readonly<Record<string, readonly [factor: number, range: number]>> = {
  lantern: [1.5, 11],
  lampPost: [8, 14],
  pathLight: [1, 7],
  window: [0.8, 6],
};
const OTHER_KIND = [1.2, 12] as const;
/** The hood of a lamp on a post throws its light onto the ground. */
const LAMP_HOOD = { dir: new Vector3(0, -1, 0), cosInner: 0.95, cosOuter: 0.15 } as const;

export function addVillageLights(lights: LocalLights, village: LitVillage) {
  for (const light of village.getLightSources()) {
    const { kind = 'lantern', position, color, intensity, shelter } = light;
    const [factor, range] = VILLAGE_KINDS[kind] ?? OTHER_KIND;
    const source = { position, color, intensity: intensity * factor, range, kind, shelter };
    if (kind !== 'window') {
      lights.add({ ...source, ...(kind === 'lampPost' && LAMP_HOOD), flicker: 0.08 });
      continue;
    }
    // The lamp stands inside, and lights what lies before its window.
    const dir = awayFromHouse(position, village);
    lights.add({
      ...source,
      position: position.clone().addScaledVector(dir, 0.35),
      dir,
      cosInner: 0.35,
      cosOuter: -0.15,
    });
  }
}

function awayFromHouse(window: Vector3, { buildings }: LitVillage): Vector3 {
  const out = new Vector3(0, 0, 1);
  let nearest = Infinity;
  for (const { x, z } of buildings) {
    const distance = (x - window.x) ** 2 + (z - window.z) ** 2;
    if (distance >= nearest) continue;
    nearest = distance;
    out.set(window.x - x, 0, window.z - z);
  }
  return out.length() < 0.001 ? out.set(0, 0, 1) : out.normalize();
}

interface LitBoat {
  readonly group: Object3D;
  readonly lines: { readonly zAft: number; sheerY(t: number): number };
}

/** Adds the boat's own lamps, which go with her. */
export function addBoatLights(lights: LocalLights, { group, lines }: LitBoat): LocalLightSource[] {
  const white = [1, 0.95, 0.85] as const;
  const sideCone = { cosInner: 0.25, cosOuter: -0.2 };
  return [
    { kind: 'boatDome', at: [0, 2.24, 0.42], color: [1, 0.84, 0.62], intensity: 0.9, range: 5.5 },
    { kind: 'boatInstruments', at: [-0.45, 1.5, 1.12], color: [0.45, 0.75, 1], intensity: 0.12, range: 2.2 },
    { kind: 'boatNav', at: [0.47, 3.45, -0.47], color: [1, 0.06, 0.03], intensity: 1.4, range: 8, side: 1 },
    { kind: 'boatNav', at: [-0.47, 3.45, -0.47], color: [0.05, 1, 0.3], intensity: 1.4, range: 8, side: -1 },
    { kind: 'boatNav', at: [0, 3.97, -0.5], color: white, intensity: 1.2, range: 8 },
    {
      kind: 'boatNav',
      at: [0, lines.sheerY(0) + 0.1, lines.zAft - 0.05],
      color: white,
      intensity: 0.8,
      range: 7,
    },
  ].map(({ at, color, side, ...rest }) =>
    addCarriedLight(lights, group, {
      ...rest,
      color: new Color().fromArray(color),
      at: new Vector3().fromArray(at),
      ...(side && { axis: new Vector3(side, 0, 0), ...sideCone }),
    }),
  );
}

interface CarriedLight extends Omit<LocalLightSource, 'position' | 'dir' | 'update'> {
  /** Place on its carrier. */
  at: Vector3;
  axis?: Vector3;
}

/** Adds a lamp that is fixed to something that moves. */
export function addCarriedLight(
  lights: LocalLights,
  carrier: Object3D,
  { at, axis, ...light }: CarriedLight,
): LocalLightSource {
  const position = new Vector3();
  const dir = axis && new Vector3();
  const update = () => {
    carrier.updateWorldMatrix(true, false);
    position.copy(at).applyMatrix4(carrier.matrixWorld);
    if (axis) dir?.copy(axis).transformDirection(carrier.matrixWorld);
  };
  update();
  return lights.add({ ...light, position, dir, update });
}
