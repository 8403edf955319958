/*
 * Checks the reef's geometry without drawing it. The variants are built once and shared by the
 * first tests, which count them and inspect their vertices; the later tests grow single models
 * from fixed seeds, so that two calls can be compared. The helpers at the end recover blade feet
 * from the vertex data and measure whether faces and normals point the same way.
 */
import { type BufferGeometry, Vector3 } from 'three';
import { describe, expect, it } from 'vitest';
import { seededRandom } from '../../math/numbers.ts';
import { buildReefVariants } from './buildReefVariants.ts';
import { type ReefModelName, reefModels } from './reefModels.ts';

const { kinds, models } = buildReefVariants();
const all = [...kinds.hard, ...kinds.soft];

it('grows 52 shapes of 35 organisms, with 14 stand-ins for shadows', () => {
  expect([models.size, [...models.values()].flat().length]).toEqual([35, 52]);
  expect([kinds.hard.length, kinds.soft.length]).toEqual([151, 12]);
  expect(kinds.hard.filter(kind => kind.shadowOnly)).toHaveLength(14);
});

it.each(Object.keys(reefModels))('gives %s sound vertices at every level', name => {
  for (const { type, lod, geometry } of all) {
    if (type !== name) continue;
    const { position, normal, aData } = geometry.attributes;
    const corner = new Vector3();
    let unevenness = 0;
    let darkest = 1;
    for (let k = 0; k < position.count; k++) {
      const length = corner.fromBufferAttribute(normal, k).length();
      // A NaN normal turns the maximum into NaN for good, and the comparison below then fails.
      unevenness = Math.max(unevenness, Math.abs(length - 1));
      darkest = Math.min(darkest, aData.getY(k));
    }
    expect(unevenness, `normals at ${lod}`).toBeLessThan(1e-4);
    expect(darkest, `light at ${lod}`).toBeGreaterThan(0.0499);
    expect(facing(geometry), `faces at ${lod}`).toBeGreaterThan(0);
  }
});

it.each(['elkhorn', 'meadow', 'fan'] as const)('grows the same %s from the same seed', name => {
  // Each call starts a fresh generator, so a difference could only come from something other than
  // the seed.
  const grow = () => reefModels[name].gen(seededRandom(5), 0).attributes;
  expect(grow().position.array).toEqual(grow().position.array);
  expect(grow().aData.array).toEqual(grow().aData.array);
});

describe('a thick sheet', () => {
  // Neighbours that look to the same side run along their common edge in opposite directions.
  it.each(['blades', 'plates', 'wallPlates', 'ear'] as const)('of %s looks outward on every side', name => {
    const { position } = reefModels[name].gen(seededRandom(3), 0).attributes;
    const indices = reefModels[name].gen(seededRandom(3), 0).index?.array ?? [];
    // Compares corners by place, not by index, because faces may meet at separate vertices with
    // equal positions.
    const key = (k: number) =>
      [position.getX(k), position.getY(k), position.getZ(k)].map(c => Math.round(c * 2e4)).join();
    const edges = new Set<string>();
    let twice = 0;
    for (let k = 0; k < indices.length; k++) {
      const from = key(indices[k]);
      // The next corner within the same triangle: for k = 5 it is 3.
      const to = key(indices[k % 3 === 2 ? k - 2 : k + 1]);
      // An edge shrunk to a point has no direction to compare.
      if (from === to) continue;
      if (edges.has(`${from}>${to}`)) twice++;
      edges.add(`${from}>${to}`);
    }
    expect(twice).toBe(0);
  });
});

it('stands a distant meadow on the first shoots of the near one', () => {
  // A shoot has at most four blades, so the first 64 feet include those of the first 16 shoots.
  const near = feet('meadow', 0).slice(0, 16 * 4);
  const far = feet('meadow', 2);
  expect(far).toHaveLength(16);
  for (const foot of far) expect(Math.min(...near.map(other => other.distanceTo(foot)))).toBeLessThan(0.006);
});

/** Middles of the blades' lower ends; each blade is there twice, once a side. */
function feet(name: ReefModelName, lod: number): Vector3[] {
  const { position, aData } = reefModels[name].gen(seededRandom(9), lod).attributes;
  const found: Vector3[] = [];
  for (let k = 0; k < position.count; k++) {
    // Picks one corner of a blade's lower end; the opposite corner must be the very next vertex.
    if (aData.getX(k) !== 0 || aData.getZ(k) !== -1) continue;
    const foot = new Vector3().fromBufferAttribute(position, k);
    foot.add(new Vector3().fromBufferAttribute(position, k + 1)).divideScalar(2);
    if (!found.some(other => other.distanceTo(foot) < 1e-6)) found.push(foot);
  }
  return found;
}

/** How well the vertex normals agree with the faces, −1 to 1. */
function facing(geometry: BufferGeometry): number {
  const { position, normal } = geometry.attributes;
  const indices = geometry.index?.array ?? [];
  const [a, b, c, n] = [new Vector3(), new Vector3(), new Vector3(), new Vector3()];
  let sum = 0;
  for (let k = 0; k < indices.length; k += 3) {
    a.fromBufferAttribute(position, indices[k]);
    b.fromBufferAttribute(position, indices[k + 1]).sub(a);
    c.fromBufferAttribute(position, indices[k + 2]).sub(a);
    // Normalizing gives each triangle the same weight, whatever its size. Only its first corner's
    // normal is compared.
    sum += b.cross(c).normalize().dot(n.fromBufferAttribute(normal, indices[k]));
  }
  return sum / (indices.length / 3);
}
