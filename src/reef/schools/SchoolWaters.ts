import type { ShoreField } from '../../terrain/ShoreField.ts';
import type { SchoolZone } from './SchoolGroup.ts';
import type { SchoolSpecies } from './SchoolSpecies.ts';
import { schoolConstants } from './schoolConstants.ts';

export interface ReefFloor {
  /** The sea floor with the solid reef on it. */
  floorHeightAt(x: number, z: number): number;
}

/** What fish ask of the sea floor. */
export interface SchoolWatersOptions {
  terrain: { heightAt(x: number, z: number): number };
  reef?: ReefFloor;
  /** Without it the swell breaks everywhere as on the open beach. */
  shoreField?: Pick<ShoreField, 'data' | 'res' | 'cellSize' | 'origin'>;
}

/** Amplitude of the swell off the shore (m), and height of a wave in water of depth 1 in which it breaks. */
const SWELL = 0.546;
const BREAKING = 0.78;

/** Waves break only before the beaches; their depths are kept in cells of so many metres. */
const CELL = 2;
const SURF = { x: -256, z: -64, columns: 256, rows: 52 } as const;

/** Depths and floors as the fish know them: where they fit, and how high they swim. */
export class SchoolWaters {
  private readonly _breakDepths = new Float32Array(SURF.columns * SURF.rows).fill(-1);

  constructor(private readonly _options: SchoolWatersOptions) {}

  /** Depth of the water over sand and rock, whatever grows on them. */
  depthAt(x: number, z: number): number {
    return -this._options.terrain.heightAt(x, z);
  }

  floorAt(x: number, z: number): number {
    const { terrain, reef } = this._options;
    return reef ? reef.floorHeightAt(x, z) : terrain.heightAt(x, z);
  }

  /** Depth in which the swell breaks at a place; less where it arrives weakened. */
  breakDepth(x: number, z: number): number {
    return ((3.556 * SWELL * this._exposure(x, z)) / BREAKING) ** 0.8;
  }

  /** The same off the beaches, remembered, and 0 elsewhere. */
  breakDepthFast(x: number, z: number): number {
    const column = Math.floor((x - SURF.x) / CELL);
    const row = Math.floor((z - SURF.z) / CELL);
    if (column < 0 || column >= SURF.columns || row < 0 || row >= SURF.rows) return 0;
    const at = row * SURF.columns + column;
    if (this._breakDepths[at] < 0) {
      const middle = this.breakDepth(SURF.x + (column + 0.5) * CELL, SURF.z + (row + 0.5) * CELL);
      this._breakDepths[at] = middle;
    }
    return this._breakDepths[at];
  }

  /** Whether a species can live at a place of its zone. */
  fits({ minDepth }: SchoolSpecies, { band }: SchoolZone, x: number, z: number): boolean {
    const depth = this.depthAt(x, z);
    if (depth < band[0] || depth > band[1] || depth < this.breakDepth(x, z) + 0.3) return false;
    return -this.floorAt(x, z) > minDepth + 0.3;
  }

  /** Height of a goal; `share` (0 to 1) chooses within the species' layer. */
  goalHeight({ mode, ceiling, depth }: SchoolSpecies, x: number, z: number, share: number): number {
    if (mode === 'surface') return ceiling - 0.08;
    const floor = this.floorAt(x, z);
    if (mode === 'glide') return floor + schoolConstants.clearance + 0.15;
    const layer = depth[0] + (depth[1] - depth[0]) * share;
    const above = schoolConstants.clearance + 0.1 + Math.max(0, ceiling - floor) * layer;
    return Math.min(ceiling - 0.2, floor + above);
  }

  clampHeight({ ceiling }: SchoolSpecies, x: number, z: number, y: number): number {
    const lowest = this.floorAt(x, z) + schoolConstants.clearance + 0.02;
    return Math.min(ceiling - 0.02, Math.max(lowest, y));
  }

  private _exposure(x: number, z: number): number {
    const { shoreField } = this._options;
    if (!shoreField) return 1;
    const { data, res, cellSize, origin } = shoreField;
    const i = Math.floor((x - origin) / cellSize);
    const j = Math.floor((z - origin) / cellSize);
    if (i < 0 || j < 0 || i >= res || j >= res) return 1;
    const at = 4 * (j * res + i);
    return Math.min(1, Math.hypot(data[at + 1], data[at + 2]));
  }
}
