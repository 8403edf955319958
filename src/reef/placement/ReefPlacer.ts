import { Quaternion, Vector3 } from 'three';
import { lerp } from '../../math/numbers.ts';
import { SpacingGrid } from '../../placement/SpacingGrid.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { ReefVariants } from '../organisms/buildReefVariants.ts';
import { type Random, randRange } from '../organisms/kit/random.ts';
import { type ReefModel, reefModels } from '../organisms/reefModels.ts';
import { jitterReefColor } from './jitterReefColor.ts';
import type { ReefKind } from './kinds/ReefKind.ts';
import { type ReefKindName, reefKinds } from './kinds/reefKinds.ts';
import type { ReefFloor } from './ReefFloor.ts';
import type { ReefItem } from './ReefItem.ts';

/** Highest top of what must stay under water. */
const CEILING = -0.6;
/** Highest ground on which ordinary kinds and those that may emerge grow. */
const SHALLOWEST = { ordinary: CEILING - 0.3, emerging: -0.35 };
const LAYERS = 5;
/** Side of the square around the origin that holds reef and bay. */
const EXTENT = 440;
/** Where the ground under an item's rim is felt. */
const RIM = Array.from({ length: 5 }, (_, k) => {
  const angle = (k * 2 * Math.PI) / 5 + 0.3;
  return { x: Math.cos(angle), z: Math.sin(angle) };
});
const UP = new Vector3(0, 1, 0);

export type ReefTerrain = Pick<TerrainData, 'heightAt' | 'normalAt' | 'seagrass' | 'origin'>;

interface PlaceOptions {
  /** Items keep clear of each other only within the same layer. */
  layer?: number;
  /** Share of two items' radii that may overlap. */
  allow?: number;
  /** Stands on the sea floor, not on what grew before. */
  onGround?: boolean;
}

const normal = new Vector3();
const axis = new Vector3();
const turn = new Quaternion();

/** Puts single items in their place, one upon the other. */
export class ReefPlacer {
  readonly items: Record<'hard' | 'soft', ReefItem[]> = { hard: [], soft: [] };
  private readonly _taken = Array.from({ length: LAYERS }, () => new SpacingGrid(2, EXTENT));

  constructor(
    private readonly _terrain: ReefTerrain,
    private readonly _models: ReefVariants['models'],
    private readonly _floor: ReefFloor,
  ) {}

  /** Whether there was room, and water enough. The draws come in the same order whatever happens. */
  place(
    name: ReefKindName,
    x: number,
    z: number,
    rng: Random,
    { layer = 1, allow = 0.25, onGround = false }: PlaceOptions = {},
  ): boolean {
    const kind = reefKinds[name];
    const variants = this._models.get(kind.model) ?? [];
    const model = variants[Math.floor(rng() * variants.length)];
    const drawn = lerp(kind.scale[0], kind.scale[1], rng() ** 1.3);
    const sx = randRange(rng, kind.sxz[0], kind.sxz[1]);
    const stretch = randRange(rng, kind.sy[0], kind.sy[1]);
    const room = model.radius * drawn * 0.8;
    if (!this._taken[layer].free(x, z, room, 1 - allow)) return false;
    const ground = this._terrain.heightAt(x, z);
    if (ground > (kind.emerge ? SHALLOWEST.emerging : SHALLOWEST.ordinary)) return false;

    const base = this._lowestAround(x, z, room * (0.6 - 0.45 * kind.align), onGround);
    if (onGround) this._terrain.normalAt(x, z, normal);
    else this._floor.groundNormal(x, z, normal);
    axis.copy(UP).lerp(normal, kind.align).normalize();
    const q = new Quaternion()
      .setFromUnitVectors(UP, axis)
      .multiply(turn.setFromAxisAngle(UP, drawYaw(kind, rng)));

    const size = fitUnderWater(kind, model.top, axis.y, base, drawn, stretch);
    if (!size) return false;
    const { s, sy } = size;
    const item: ReefItem = {
      name,
      model,
      x,
      y: base - kind.sink * model.top * s * sy,
      z,
      s,
      sx,
      sy,
      sz: 1 / sx,
      q,
      c1: drawColor(kind.c1, kind, rng),
      c2: drawColor(kind.c2, kind, rng),
      seed: rng(),
      flex: kind.flex ? kind.flex * (0.8 + 0.4 * rng()) : -(kind.warp ?? 0) * (0.6 + 0.8 * rng()),
      radius: model.radius * s * Math.max(sx, 1 / sx, sy),
    };
    const { soft }: ReefModel = reefModels[kind.model];
    (soft ? this.items.soft : this.items.hard).push(item);
    this._taken[layer].add(x, z, room);
    if (kind.solid) this._floor.stamp(model.stamp, item);
    return true;
  }

  /** Lowest ground under an item's foot, so that no side of it hangs in the water. */
  private _lowestAround(x: number, z: number, radius: number, onGround: boolean): number {
    const ground = onGround ? this._terrain : this._floor;
    let lowest = ground.heightAt(x, z);
    for (const rim of RIM) {
      lowest = Math.min(lowest, ground.heightAt(x + rim.x * radius, z + rim.z * radius));
    }
    return lowest;
  }
}

function drawYaw({ fan }: ReefKind, rng: Random): number {
  const yaw = rng() * 2 * Math.PI;
  const { x, y } = WorldLayout.swellDir;
  return fan ? Math.atan2(x, y) + (rng() - 0.5) * 0.7 : yaw;
}

function drawColor(palette: readonly number[], { warm = 0.5 }: ReefKind, rng: Random): number {
  return jitterReefColor(palette[Math.floor(rng() * palette.length)], rng, warm);
}

/** Flattens, then shrinks what would break the surface; nothing when too little of it would be left. */
function fitUnderWater(
  kind: ReefKind,
  modelTop: number,
  upright: number,
  base: number,
  drawn: number,
  stretch: number,
): { s: number; sy: number } | undefined {
  let s = drawn;
  let sy = stretch;
  const topOf = (height: number) => base + height * upright - kind.sink * height;
  const height = modelTop * s * sy;
  if (kind.emerge || topOf(height) <= CEILING) return { s, sy };

  let fit = (CEILING - base + kind.sink * height) / (height * upright);
  const flattest = kind.flat === undefined ? undefined : kind.sy[0] * kind.flat;
  if (flattest !== undefined && sy * fit >= flattest) {
    sy *= fit;
  } else {
    if (flattest !== undefined) {
      fit *= sy / flattest;
      sy = flattest;
    }
    s *= fit;
  }
  const tooSmall = s < 0.4 * drawn || s < 0.4 * kind.scale[0];
  return tooSmall || topOf(modelTop * s * sy) > CEILING + 0.01 ? undefined : { s, sy };
}
