/** More than there are cells in a column of the world. */
const COLUMN = 65_536;

const NOTHING: readonly never[] = [];

/** A map of things that lie still: those near a point are found without a look at all the others. */
export class CellMap<Thing> {
  private readonly _cells = new Map<number, Thing[]>();

  /** `_side` is that of its squares (m). */
  constructor(private readonly _side: number) {}

  clear() {
    this._cells.clear();
  }

  /** Lists a thing wherever it reaches. */
  add(thing: Thing, minX: number, minZ: number, maxX: number, maxZ: number) {
    const { _side: side, _cells: cells } = this;
    for (let i = Math.floor(minX / side); i <= Math.floor(maxX / side); i++) {
      for (let j = Math.floor(minZ / side); j <= Math.floor(maxZ / side); j++) {
        const key = i * COLUMN + j;
        const cell = cells.get(key);
        if (cell) cell.push(thing);
        else cells.set(key, [thing]);
      }
    }
  }

  /** In the order in which they came, all things that reach a point, and some that end close by. */
  near(x: number, z: number): readonly Thing[] {
    const { _side: side } = this;
    return this._cells.get(Math.floor(x / side) * COLUMN + Math.floor(z / side)) ?? NOTHING;
  }
}
