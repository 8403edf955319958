/** Ground height at a place; the sea level is 0. */
interface Ground {
  heightAt(x: number, z: number): number;
}

export interface BeachStationOptions {
  x0?: number;
  x1?: number;
  /** Metres of shoreline between two stations. */
  spacing?: number;
}

export interface BeachStations {
  /** For each station its x and z and its unit normal, which points out to sea. */
  data: Float32Array<ArrayBuffer>;
  count: number;
  spacing: number;
}

interface Shore {
  x: number;
  z: number;
}

/** Metres between the columns in which the shoreline is searched. */
const COLUMN = 0.5;
/** Where the search begins, out in the water, and where it gives up. */
const OFFSHORE = 12;
const INLAND = -110;
/** Least depth at which it may begin. */
const START_DEPTH = 0.3;

/** The longest unbroken stretch of the beach that faces the open sea (+z), as evenly spaced stations. */
export function buildBeachStations(
  ground: Ground,
  { x0 = -175, x1 = 195, spacing = 0.6 }: BeachStationOptions = {},
): BeachStations {
  const shores: Shore[] = [];
  for (let i = 0; x0 + i * COLUMN <= x1; i++) {
    const x = x0 + i * COLUMN;
    const z = findShoreline(ground, x);
    if (z !== undefined) shores.push({ x, z });
  }
  const data = spaceOut(soften(longestRun(shores)), spacing);
  return { data, count: data.length / 4, spacing };
}

function findShoreline(ground: Ground, x: number): number | undefined {
  if (ground.heightAt(x, OFFSHORE) >= -START_DEPTH) return undefined;
  for (let z = OFFSHORE; z > INLAND; z -= 0.5) {
    if (ground.heightAt(x, z) <= 0) continue;
    let land = z;
    let sea = z + 0.5;
    let middle = z;
    for (let step = 0; step < 16; step++) {
      middle = (land + sea) / 2;
      if (ground.heightAt(x, middle) > 0) land = middle;
      else sea = middle;
    }
    return middle;
  }
  return undefined;
}

/** A rock, a jetty or a gap of two columns ends a run. */
function longestRun(shores: readonly Shore[]): readonly Shore[] {
  let longest: readonly Shore[] = [];
  let start = 0;
  for (let i = 1; i <= shores.length; i++) {
    const goesOn =
      i < shores.length &&
      Math.abs(shores[i].z - shores[i - 1].z) <= 3 &&
      shores[i].x - shores[i - 1].x <= 2 * COLUMN + 0.01;
    if (goesOn) continue;
    if (i - start > longest.length) longest = shores.slice(start, i);
    start = i;
  }
  return longest;
}

function soften(shores: readonly Shore[]): readonly Shore[] {
  let line = shores;
  for (let pass = 0; pass < 30; pass++) {
    const last = line;
    line = last.map(({ x, z }, i) =>
      i === 0 || i === last.length - 1 ? { x, z } : { x, z: (last[i - 1].z + 2 * z + last[i + 1].z) / 4 },
    );
  }
  return line;
}

function spaceOut(line: readonly Shore[], spacing: number): Float32Array<ArrayBuffer> {
  const stations: number[] = [];
  let from = 0;
  let next = 0;
  for (let i = 1; i < line.length; i++) {
    const a = line[i - 1];
    const b = line[i];
    const length = Math.hypot(b.x - a.x, b.z - a.z);
    const tx = (b.x - a.x) / length;
    const tz = (b.z - a.z) / length;
    for (; next <= from + length; next = (stations.length / 4) * spacing) {
      stations.push(a.x + tx * (next - from), a.z + tz * (next - from), -tz, tx);
    }
    from += length;
  }
  return new Float32Array(stations);
}
