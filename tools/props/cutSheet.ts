/** A flat piece of cloth, cut from an outline on a grid of square cells. */
export interface Sheet {
  /** Two numbers a vertex. */
  readonly positions: number[];
  readonly cells: [number, number, number, number][];
  /** The vertices round the edge, counter-clockwise, for each closed loop; the longest first. */
  readonly rims: number[][];
}

/** Metres to the outline in the plane of the sheet, negative inside it. */
export type Outline = (x: number, y: number) => number;

/**
 * Keeps the grid cells whose four corners all pass `inside`, then slides only the edge vertices
 * onto the outline, so cells away from the edge stay square.
 */
export function cutSheet(
  outline: Outline,
  cellSize: number,
  [left, bottom, right, top]: readonly [number, number, number, number],
): Sheet {
  const columns = Math.round((right - left) / cellSize);
  const rows = Math.round((top - bottom) / cellSize);
  // Corners less than 0.45 of a cell outside still count: with cells of 0.01, one that is 0.004
  // outside is kept and later pulled in.
  const inside = (i: number, j: number) =>
    outline(left + i * cellSize, bottom + j * cellSize) < cellSize * 0.45;
  const positions: number[] = [];
  const cells: Sheet['cells'] = [];
  const numbers = new Map<number, number>();
  const vertex = (i: number, j: number) => {
    // A row has one more vertex than cells; with `columns` alone, its last vertex and the next
    // row's first would share a key.
    const key = j * (columns + 1) + i;
    let number = numbers.get(key);
    if (number === undefined) {
      number = positions.length / 2;
      numbers.set(key, number);
      positions.push(left + i * cellSize, bottom + j * cellSize);
    }
    return number;
  };
  for (let j = 0; j < rows; j++) {
    for (let i = 0; i < columns; i++) {
      if (inside(i, j) && inside(i + 1, j) && inside(i + 1, j + 1) && inside(i, j + 1)) {
        cells.push([vertex(i, j), vertex(i + 1, j), vertex(i + 1, j + 1), vertex(i, j + 1)]);
      }
    }
  }
  const rims = findRims(cells);
  for (const rim of rims) {
    for (const number of rim) moveToOutline(positions, number * 2, outline);
  }
  return { positions, cells, rims };
}

function findRims(cells: Sheet['cells']): number[][] {
  const sides = new Set<string>();
  for (const cell of cells) {
    // Sides keep their direction: neighbouring cells run along a shared side opposite ways, so a
    // side whose reverse is absent lies on the edge.
    for (let i = 0; i < 4; i++) sides.add(`${cell[i]} ${cell[(i + 1) % 4]}`);
  }
  const next = new Map<number, number>();
  for (const side of sides) {
    const [a, b] = side.split(' ').map(Number);
    if (!sides.has(`${b} ${a}`)) next.set(a, b);
  }
  const rims: number[][] = [];
  for (const start of next.keys()) {
    const rim: number[] = [];
    for (let at: number | undefined = start; at !== undefined; ) {
      const following = next.get(at);
      if (following === undefined) break;
      rim.push(at);
      // Taking out each vertex as it is passed ends the walk back at its start, and keeps the
      // outer loop from walking the same rim again.
      next.delete(at);
      at = following;
    }
    if (rim.length > 2) rims.push(rim);
  }
  return rims.sort((a, b) => b.length - a.length);
}

function moveToOutline(positions: number[], at: number, outline: Outline) {
  const reach = 1e-3;
  for (let round = 0; round < 4; round++) {
    const x = positions[at];
    const y = positions[at + 1];
    const distance = outline(x, y);
    const dx = (outline(x + reach, y) - outline(x - reach, y)) / (2 * reach);
    const dy = (outline(x, y + reach) - outline(x, y - reach)) / (2 * reach);
    // A Newton step down the slope: where the slope is 1, a vertex 0.004 outside a straight edge
    // moves 0.004 inwards. The floor of 0.25 keeps the step finite where the slope vanishes.
    const step = distance / Math.max(0.25, dx * dx + dy * dy);
    positions[at] -= dx * step;
    positions[at + 1] -= dy * step;
  }
}
