/*
 * Turns terrain data into the pixels of a north-up map. Each pixel takes its height and ground
 * layers from the terrain, is coloured as water or land, and leaves its height behind for a last
 * pass that draws the coast once all rows are there. The caller repeats `step` until it returns
 * true, puts the pixels on a canvas, and then draws the landmarks over them.
 */
import { clamp, smoothstep } from '../../math/numbers.ts';
import type { TerrainData } from '../../terrain/TerrainData.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { minimapPalette, type Rgb } from './minimapPalette.ts';

/**
 * Just the fields that painting reads, so a test can supply a small plain object in place of full
 * terrain.
 */
export type MapTerrain = Pick<
  TerrainData,
  | 'heightAt'
  | 'origin'
  | 'texel'
  | 'res'
  | 'pads'
  | 'rock'
  | 'sand'
  | 'path'
  | 'scarp'
  | 'seagrass'
  | 'rubble'
>;

/** Pixels a side, and what they show: north is up, and the corner lies at these world coordinates. */
export const MAP_SIZE = 640;
/**
 * At half a pixel a metre, 640 pixels span 1280 m: x runs from -640 to 640 and z from -820 to 460.
 */
export const MAP_X = -640;
export const MAP_Z = -820;
/** Pixels a metre. */
export const MAP_SCALE = 0.5;

/**
 * The map takes 14 steps: 13 of them paint 624 rows, and the last paints the remaining 16.
 */
const ROWS_PER_STEP = 48;
/** Half the distance over which the slope is measured, for the hills' shading (m). */
const SLOPE_REACH = 2.5;
/**
 * Already multiplied by its share of 0.7, hence the fractions; `_drawCoast` adds it to 0.3 of the
 * pixel.
 */
const COASTLINE: Rgb = [171.5, 168.7, 159.6];

/** Paints the island and its bay, some rows at a time: the whole map in one frame would make it stumble. */
export class MapPainter {
  /**
   * Clamped bytes matter here, because the hills' light can raise a channel above 255.
   */
  readonly pixels = new Uint8ClampedArray(4 * MAP_SIZE ** 2);
  private readonly _heights = new Float32Array(MAP_SIZE ** 2);
  /**
   * One working colour, reused for every pixel: `_start` sets it, and the blends then change it in
   * place.
   */
  private readonly _color = new Float64Array(3);
  private _row = 0;

  constructor(private readonly _terrain: MapTerrain) {}

  /** True when the map is complete. */
  step(): boolean {
    // Once this has returned true it must not be called again, or the coast would be laid over
    // itself a second time.
    const end = Math.min(MAP_SIZE, this._row + ROWS_PER_STEP);
    for (; this._row < end; this._row++) {
      for (let column = 0; column < MAP_SIZE; column++) this._paint(column, this._row);
    }
    if (this._row < MAP_SIZE) return false;
    this._drawCoast();
    return true;
  }

  private _paint(column: number, row: number) {
    // The half takes the pixel's middle: column 0 is sampled at x = -639.
    const x = MAP_X + (column + 0.5) / MAP_SCALE;
    const z = MAP_Z + (row + 0.5) / MAP_SCALE;
    const { _terrain: terrain, _color: color } = this;
    const height = terrain.heightAt(x, z);
    // The layers are stored row by row, with z choosing the row and x the column.
    const cell =
      Math.floor((z - terrain.origin) / terrain.texel) * terrain.res +
      Math.floor((x - terrain.origin) / terrain.texel);
    if (height < 0) this._paintWater(-height, cell);
    else this._paintLand(height, cell, x, z);
    const at = row * MAP_SIZE + column;
    this._heights[at] = height;
    for (let i = 0; i < 3; i++) this.pixels[4 * at + i] = color[i];
    this.pixels[4 * at + 3] = 255;
  }

  private _paintWater(depth: number, cell: number) {
    const { seagrass, rubble } = this._terrain;
    // Both ramps meet in `mid` at a depth of 6 m, so no edge shows there.
    if (depth < 6) {
      this._start(minimapPalette.shallow);
      this._blend(minimapPalette.mid, smoothstep(0.3, 6, depth));
    } else {
      this._start(minimapPalette.mid);
      this._blend(minimapPalette.deep, smoothstep(6, 40, depth));
    }
    // These layers hold bytes, so a full 255 blends in 55% of the colour.
    this._blend(minimapPalette.grassSea, (0.55 * seagrass[cell]) / 255);
    this._blend(minimapPalette.rubble, (0.6 * rubble[cell]) / 255);
    this._blend(minimapPalette.foam, 0.45 * smoothstep(0.5, 0, depth));
  }

  private _paintLand(height: number, cell: number, x: number, z: number) {
    const { sand, rock, path, scarp } = this._terrain;
    this._start(minimapPalette.grass);
    this._blend(minimapPalette.scrub, smoothstep(4, 16, height));
    this._blend(minimapPalette.forest, smoothstep(12, 40, height));
    // Order counts from here on: each blend covers part of those before it, so sand hides plants,
    // and paths run over rock.
    this._blend(minimapPalette.sand, Math.max(sand[cell] / 255, smoothstep(1.6, 0.4, height)));
    this._blend(minimapPalette.wet, 0.6 * smoothstep(0.5, 0, height));
    // Rock is compared as a fraction, without the division by 255 that the byte layers need.
    this._blend(minimapPalette.rock, smoothstep(0.35, 0.7, rock[cell]));
    this._blend(minimapPalette.path, (0.85 * path[cell]) / 255);
    this._blend(minimapPalette.scarp, (0.5 * scarp[cell]) / 255);
    const light = this._hillLight(x, z);
    for (let i = 0; i < 3; i++) this._color[i] *= light;
  }

  /** As if the sun stood in the north-west. */
  private _hillLight(x: number, z: number): number {
    const { _terrain: terrain } = this;
    const east = terrain.heightAt(x + SLOPE_REACH, z) - terrain.heightAt(x - SLOPE_REACH, z);
    const south = terrain.heightAt(x, z + SLOPE_REACH) - terrain.heightAt(x, z - SLOPE_REACH);
    const a = east / (2 * SLOPE_REACH);
    const b = south / (2 * SLOPE_REACH);
    // Flat ground comes to exactly 1 and so a light of 1.15. Ground falling to the south-east at
    // 0.5 both ways falls below 0 and gets the least, 0.7.
    const facing = (0.6 * a + 0.6 * b + 0.53) / Math.sqrt(a * a + b * b + 1) / 0.53;
    return 0.7 + 0.45 * clamp(facing, 0, 1);
  }

  private _start(color: Rgb) {
    for (let i = 0; i < 3; i++) this._color[i] = color[i];
  }

  private _blend(color: Rgb, amount: number) {
    // Most places have nothing of most colours.
    if (amount === 0) return;
    for (let i = 0; i < 3; i++) this._color[i] += (color[i] - this._color[i]) * amount;
  }

  /** A pale line on the land along the water. */
  private _drawCoast() {
    const { _heights: heights, pixels } = this;
    // The outermost pixels are left out because they lack a neighbour on some side.
    for (let row = 1; row < MAP_SIZE - 1; row++) {
      for (let column = 1; column < MAP_SIZE - 1; column++) {
        const at = row * MAP_SIZE + column;
        if (heights[at] < 0) continue;
        const lowest = Math.min(
          heights[at - 1],
          heights[at + 1],
          heights[at - MAP_SIZE],
          heights[at + MAP_SIZE],
        );
        if (lowest >= 0) continue;
        for (let i = 0; i < 3; i++) pixels[4 * at + i] = 0.3 * pixels[4 * at + i] + COASTLINE[i];
      }
    }
  }
}

/** Buildings and the pier, which the ground knows nothing of. */
export function drawLandmarks(context: CanvasRenderingContext2D, pads: MapTerrain['pads']) {
  const { pier } = WorldLayout;
  const toX = (x: number) => (x - MAP_X) * MAP_SCALE;
  const toY = (z: number) => (z - MAP_Z) * MAP_SCALE;
  context.fillStyle = `rgb(${minimapPalette.pad})`;
  for (const { x, z, radius } of pads) {
    // This is in pixels: a radius of 10 m gives a square 8 pixels wide, which is 16 m on the
    // ground.
    const half = Math.max(1.5, 0.4 * radius);
    context.fillRect(toX(x) - half, toY(z) - half, 2 * half, 2 * half);
  }
  context.fillStyle = '#d9c7a0';
  context.strokeStyle = 'rgba(40, 30, 20, 0.55)';
  context.lineWidth = 0.6;
  // `from` must be the northern end, since the rectangle grows southward from it. The fill comes
  // second and covers the inner half of the outline.
  const plank = (width: number, from: number, to: number) => {
    const rect = [
      toX(pier.x - width / 2),
      toY(from),
      width * MAP_SCALE,
      Math.abs(to - from) * MAP_SCALE,
    ] as const;
    context.strokeRect(...rect);
    context.fillRect(...rect);
  };
  plank(Math.max(pier.width, 3), pier.zStart, pier.zEnd);
  plank(pier.headWidth, pier.zEnd - pier.headDepth, pier.zEnd);
}
