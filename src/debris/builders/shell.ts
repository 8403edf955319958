import { Vector3 } from 'three';
import { partMatrix } from '../../render/kit/poseMatrix.ts';
import { latheShape, type Profile } from '../../render/kit/shapes/latheShape.ts';
import { cachedShape, type MeshData } from '../../render/kit/shapes/MeshData.ts';
import type { DebrisSite } from './DebrisSite.ts';
import { DebrisKind, debrisData } from './debrisData.ts';
import { loftRings } from './loftRings.ts';

type ShellType = 'cup' | 'turban';

/** Rows from the hinge to the rim, and spans across the fan. */
const ROWS = 6;
const SPANS = 16;
/** Half the angle that the fan opens. */
const FAN = 1.25;
const RIBS = 8;

/**
 * One valve of a cockle, 1 wide: a ribbed dome whose hinge looks toward −z. It lies on its rim, its hollow side
 * below.
 */
export function cupGeometry(): MeshData {
  return cachedShape('cockle', () => {
    const rowAt = (t: number, wall: number) =>
      Array.from({ length: SPANS + 1 }, (_, j) => {
        const a = (2 * j) / SPANS - 1;
        const angle = FAN * a;
        const rib = Math.cos(2 * Math.PI * RIBS * a) * t;
        // The rim is scalloped by the ribs, and shorter toward the ends of the hinge.
        const reach = t * (0.86 - 0.14 * a * a + 0.018 * rib);
        const dome = 0.36 * Math.sin(Math.PI * Math.min(1, 0.12 + 0.88 * t)) ** 0.8 * (1 - 0.55 * a * a);
        const y = Math.max(0, dome + 0.012 * rib - wall);
        return new Vector3(reach * Math.sin(angle) * 0.62, y, reach * Math.cos(angle) - 0.42);
      });
    const steps = Array.from({ length: ROWS + 1 }, (_, k) => (k / ROWS) ** 0.8);
    const rows = [...steps.map(t => rowAt(t, 0)), ...steps.toReversed().map(t => rowAt(0.985 * t, 0.035))];
    const isOutside = (row: number) => row <= ROWS;
    return loftRings(rows, {
      closed: false,
      uvOf: (j, row) => [isOutside(row) ? steps[row] : steps[2 * ROWS + 1 - row], (2.645 * j) / SPANS],
      outwardOf: (row, _j, _point, out) => out.set(0, isOutside(row) ? 1 : -1, 0),
    });
  });
}

/** Whorls from the mouth to the tip. */
const TURBAN: Profile = [
  [0.001, 0],
  [0.3, 0.02],
  [0.47, 0.12],
  [0.5, 0.22],
  [0.43, 0.35],
  [0.37, 0.4],
  [0.38, 0.5],
  [0.29, 0.6],
  [0.24, 0.64],
  [0.24, 0.73],
  [0.15, 0.82],
  [0.13, 0.88],
  [0.001, 1],
];

/** A turban shell that stands on its mouth, 1 high. */
function turbanGeometry(): MeshData {
  return latheShape(TURBAN, 14);
}

/** A cockle's half, either side up, or a turban shell on its side. */
export function addShell(site: DebrisSite, x: number, z: number, size: number, type?: ShellType) {
  const { rand } = site;
  const shape = type ?? (rand() < 0.65 ? 'cup' : 'turban');
  const seed = rand();
  const hue = rand();
  if (shape === 'cup') addCup(site, x, z, size, seed, hue);
  else addTurban(site, x, z, size, seed, hue);
}

function addCup(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  size: number,
  seed: number,
  hue: number,
) {
  const isOpen = rand() < 0.55;
  const ry = 2 * Math.PI * rand();
  const tilt = (rand() - 0.5) * 0.3;
  kit.part('nature', cupGeometry(), x, ground(x, z) + (isOpen ? 0.3 * size : -0.003), z, {
    ry,
    rx: isOpen ? Math.PI + tilt : tilt,
    sx: size,
    sy: size,
    sz: size,
    data: debrisData(seed, DebrisKind.SHELL, hue, size),
  });
}

function addTurban(
  { kit, ground, rand }: DebrisSite,
  x: number,
  z: number,
  size: number,
  seed: number,
  hue: number,
) {
  const ry = 2 * Math.PI * rand();
  const rz = Math.PI / 2 - 0.35 + (rand() - 0.5) * 0.3;
  kit.push(partMatrix(x, ground(x, z) + 0.3 * size, z, { ry, rz, sx: size, sy: size, sz: size }));
  kit.part('nature', turbanGeometry(), 0, -0.4, 0, {
    data: debrisData(seed, DebrisKind.SHELL, 1 + hue, size),
  });
  kit.pop();
}
