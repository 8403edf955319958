/** Side of a sector in metres. */
const SECTOR = 48;

/** Deals triangles out to squares of the map by their first corners; within each they keep their order. */
export function sortBySector(indices: ArrayLike<number>, position: ArrayLike<number>): Map<string, number[]> {
  const sectors = new Map<string, number[]>();
  let key = '';
  let sector: number[] = [];
  for (let k = 0; k < indices.length; k += 3) {
    const x = Math.floor(position[3 * indices[k]] / SECTOR);
    const z = Math.floor(position[3 * indices[k] + 2] / SECTOR);
    const own = `${x},${z}`;
    if (own !== key) {
      key = own;
      sector = sectors.get(key) ?? [];
      sectors.set(key, sector);
    }
    sector.push(indices[k], indices[k + 1], indices[k + 2]);
  }
  return sectors;
}
