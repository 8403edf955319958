/*
 * Builds each prop's mesh without painting it, then checks the finished vertices and indices:
 * their bounds, which way their triangles face, and whether two of them claim the same texel. The
 * mesh is made once per prop while tests are collected, and its three tests share it and only read
 * it. Two further tests look at the lantern alone: which vertices carry its glass layer, and how
 * dark the glass material comes out.
 */
import { describe, expect, test } from 'vitest';
import type { Finish, Spot } from './Material.ts';
import { makeProp, type PropMesh } from './makeProp.ts';
import { lanternGlass } from './materials/lanternGlass.ts';
import { PROPS } from './props.ts';
import { Rays } from './Rays.ts';

/** Least and greatest x, y and z: the stalls are laid out for these. */
const SIZES: Record<string, number[]> = {
  wooden_crate_02: [-0.2646, -0.0099, -0.5833, 0.2646, 0.4541, 0.583],
  wooden_crate_01: [-0.4122, -0.0079, -0.1959, 0.4122, 0.3417, 0.2129],
  wooden_bucket_01: [-0.1843, -0.0001, -0.1696, 0.1825, 0.55, 0.1723],
  fish_knife: [-0.0145, -0.1103, -0.0081, 0.0145, 0.1055, 0.0081],
  wooden_cutting_board: [-0.2242, 0.0001, -0.1232, 0.2257, 0.0413, 0.1234],
  lifebuoy: [-0.3904, -0.4622, -0.0706, 0.3926, 0.379, 0.0844],
  wooden_lantern_01: [-0.1105, -0.0104, -0.1106, 0.1105, 0.5185, 0.124],
  fishermans_hat: [-0.1624, -0.0346, -0.1721, 0.1613, 0.0897, 0.1777],
  WoodenTable_03: [-0.6587, 0, -0.2809, 0.6681, 0.8301, 0.2944],
  metal_jerrycan_green: [-0.1881, 0, -0.0859, 0.1724, 0.4999, 0.0859],
  plastic_jerrycan: [-0.1347, -0.0001, -0.1665, 0.1333, 0.3183, 0.1741],
  life_jacket: [-0.354, -0.4631, -0.0889, 0.3421, 0.53, 0.0953],
  metal_toolbox: [-0.2, 0, -0.1567, 0.2, 0.3054, 0.114],
  wooden_display_shelves_01: [-0.1858, 0.0004, -0.5389, 0.1858, 1.5566, 0.5389],
};

/**
 * A view, not a copy, of one vertex: position at 0 to 2, normal at 3 to 5, u and v at 6 and 7,
 * layer at 8.
 */
const vertex = ({ vertices }: PropMesh, index: number) => vertices.subarray(9 * index, 9 * index + 9);

describe.each(Object.keys(PROPS))('%s', name => {
  const { mesh } = makeProp(PROPS[name], 0);
  const count = mesh.vertices.length / 9;

  test('is as large as the stalls expect', () => {
    const bounds = [Math.min, Math.max].flatMap(pick =>
      [0, 1, 2].map(axis =>
        Array.from({ length: count }, (_, i) => vertex(mesh, i)[axis]).reduce((a, b) => pick(a, b)),
      ),
    );
    // A precision of 3.3 allows half of 10^-3.3, about 0.00025, either way.
    expect(bounds).toEqual(SIZES[name].map(value => expect.closeTo(value, 3.3)));
  });

  test('shows its front to whoever looks at it', () => {
    expect(mesh.indices.every(index => index < count)).toBe(true);
    const corners = Float64Array.from(
      [...mesh.indices].flatMap(index => [...vertex(mesh, index).subarray(0, 3)]),
    );
    const rays = new Rays(corners);
    const [x0, y0, z0, x1, y1, z1] = SIZES[name];
    let hits = 0;
    let backs = 0;
    for (let i = 0; i < 400; i++) {
      // Fractions of growing multiples spread the targets over the middle 80% of the box, the same
      // on every run.
      const at = [0.1 + 0.8 * ((i * 0.618) % 1), 0.1 + 0.8 * ((i * 0.755) % 1), 0.1 + 0.8 * ((i * 0.57) % 1)];
      const way = [Math.sin(i), Math.cos(2.4 * i), Math.cos(i)];
      // The direction is at least 1 long, so three steps back put the eye outside even the largest
      // box.
      const eye = [x0 + at[0] * (x1 - x0), y0 + at[1] * (y1 - y0), z0 + at[2] * (z1 - z0)].map(
        (value, axis) => value - 3 * way[axis],
      );
      if (rays.cast(eye[0], eye[1], eye[2], way[0], way[1], way[2], 10) < 0) continue;
      hits++;
      const [a, b, c] = [0, 3, 6].map(k =>
        corners.subarray(9 * rays.triangle + k, 9 * rays.triangle + k + 3),
      );
      const [u, v] = [b, c].map(corner => corner.map((value, axis) => value - a[axis]));
      // The cross product of two edges points out of the front. With u along x and v along y it is
      // +z, so a ray going toward +z gets a positive value and has met a back.
      const facing =
        way[0] * (u[1] * v[2] - u[2] * v[1]) +
        way[1] * (u[2] * v[0] - u[0] * v[2]) +
        way[2] * (u[0] * v[1] - u[1] * v[0]);
      if (facing > 0) backs++;
    }
    // Without this, a mesh that the rays hardly meet would pass with no backs.
    expect(hits).toBeGreaterThan(50);
    expect(backs).toBe(0);
  });

  test('has each texel to one face', () => {
    const side = 512;
    const owners = new Map<number, Uint8Array>();
    let shared = 0;
    for (let i = 0; i < mesh.indices.length; i += 3) {
      const [a, b, c] = [0, 1, 2].map(k => vertex(mesh, mesh.indices[i + k]));
      const covered = owners.get(a[8]) ?? new Uint8Array(side * side);
      owners.set(a[8], covered);
      // Moves the middles of texels to whole numbers: u = 0.5 / 512 becomes 0.
      const [us, vs] = [6, 7].map(k => [a, b, c].map(corner => corner[k] * side - 0.5));
      const area = (us[1] - us[0]) * (vs[2] - vs[0]) - (us[2] - us[0]) * (vs[1] - vs[0]);
      for (let y = Math.ceil(Math.min(...vs)); y <= Math.max(...vs); y++) {
        for (let x = Math.ceil(Math.min(...us)); x <= Math.max(...us); x++) {
          const s = ((x - us[0]) * (vs[2] - vs[0]) - (us[2] - us[0]) * (y - vs[0])) / area;
          const t = ((us[1] - us[0]) * (y - vs[0]) - (x - us[0]) * (vs[1] - vs[0])) / area;
          // Middles on an edge are left out, as two neighbouring faces of a chart would both claim
          // them.
          if (Math.min(s, t, 1 - s - t) > 1e-3) shared += covered[y * side + x]++ ? 1 : 0;
        }
      }
    }
    expect(shared).toBe(0);
  });
});

test('only the panes of the lantern are tall thin pieces between its base and its roof', () => {
  const { mesh } = makeProp(PROPS.wooden_lantern_01, 6);
  const pieces = new Map<string, string>();
  const find = (key: string): string => {
    const parent = pieces.get(key) ?? key;
    return parent === key ? key : find(parent);
  };
  // Rounded to 0.0001, so that vertices split by normal or texture place still join at one point.
  const place = (index: number) =>
    [...vertex(mesh, index).subarray(0, 3)].map(value => Math.round(value * 1e4)).join();
  for (let i = 0; i < mesh.indices.length; i += 3) {
    const [a, b, c] = [0, 1, 2].map(k => find(place(mesh.indices[i + k])));
    // The roots are looked up again after the first link. If c was already in a's piece, linking b
    // to the old root would close a circle, and find would recurse without end.
    pieces.set(a, b).set(find(b), find(c));
  }
  const groups = new Map<string, number[]>();
  for (let i = 0; i < mesh.vertices.length / 9; i++) {
    const piece = find(place(i));
    groups.set(piece, [...(groups.get(piece) ?? []), i]);
  }
  const panes = [...groups.values()].filter(own => {
    const [x, y, z] = [0, 1, 2].map(axis => own.map(i => vertex(mesh, i)[axis]));
    const extent = (values: number[]) => Math.max(...values) - Math.min(...values);
    const isBetween = Math.min(...y) > 0.045 && Math.max(...y) < 0.3;
    return extent(y) > 0.2 && isBetween && Math.min(extent(x), extent(z)) < 0.015;
  });
  expect(panes).toHaveLength(4);
  const glass = Array.from({ length: mesh.vertices.length / 9 }, (_, i) => i).filter(
    i => vertex(mesh, i)[8] === 7,
  );
  // Equal lists mean that each pane vertex is glass and no other vertex is. Layer 7 is set 1 above
  // a first layer of 6.
  expect(panes.flat().sort((a, b) => a - b)).toEqual(glass);
});

test('the lantern lets its light through: its glass is dark', () => {
  const finish = {} as Finish;
  for (let i = 0; i < 400; i++) {
    const [along, across] = [0.0075 * (i % 20) - 0.07, 0.011 * Math.floor(i / 20) - 0.105];
    lanternGlass({ along, across, halfLength: 0.076, halfWidth: 0.114, seed: 0.3 } as Spot, finish);
    // Colours run between two fixed ends, so glass under full dust gives the most: 0.3 × 0.052 +
    // 0.55 × 0.047 + 0.15 × 0.038 = 0.047.
    expect(0.3 * finish.r + 0.55 * finish.g + 0.15 * finish.b).toBeLessThan(0.05);
  }
});
