import { BufferGeometry, Float32BufferAttribute } from 'three';
import { BODY_VERTICES, buildCritterBodies, critterBodyTriangles } from './buildCritterBodies.ts';
import { CritterKind } from './CritterKind.ts';
import { critterLimbLayout, LIMB_COUNT, LIMB_FLOATS } from './critterLimbLayout.ts';

/** Vertices of a ring round a limb. */
const SIDES = 4;

/** Where a ring lies on its limb: segment, fraction along that segment, share of the limb's radius. */
type LimbRing = readonly [segment: number, t: number, width: number];

interface LimbTube {
  rings: readonly LimbRing[];
  tip: LimbRing;
}

const leg: LimbTube = {
  rings: [
    [0, 0, 1.15],
    [1, 0, 1],
    [2, 0, 0.8],
  ],
  tip: [2, 1, 0],
};
/** Swells to the hand and runs out past its last joint. */
const claw: LimbTube = {
  rings: [
    [0, 0, 1],
    [1, 0, 1],
    [2, 0, 1.6],
    [2, 0.45, 2.1],
    [2, 1, 0.9],
  ],
  tip: [2, 1.18, 0],
};
/** Ends in the club of the eye. */
const eyestalk: LimbTube = {
  rings: [
    [0, 0, 1],
    [1, 0, 0.8],
    [1, 0.5, 1.6],
    [1, 1, 1.3],
  ],
  tip: [1, 1.12, 0],
};

export interface CritterTemplate {
  /** Drawn once for every animal; the vertex stage puts each vertex in its place. */
  geometry: BufferGeometry;
  /** The bodies of all kinds. */
  bodyData: Float32Array<ArrayBuffer>;
  /** The limb layouts of all kinds. */
  limbs: Float32Array;
  /** How many kinds there are. */
  species: number;
  vertices: number;
  triangles: number;
}

export function buildCritterTemplate(): CritterTemplate {
  const kinds = Object.values(CritterKind);
  const bodyTriangles = critterBodyTriangles();
  const index = [...bodyTriangles];
  const limb: number[] = [];
  const ring: number[] = [];
  for (let i = 0; i < BODY_VERTICES; i++) {
    limb.push(-1, 0, 0, 0);
    ring.push(0, 0);
  }
  for (let i = 0; i < LIMB_COUNT; i++) {
    const tube = i < 8 ? leg : i < 10 ? claw : eyestalk;
    addTube(tube, i, { limb, ring, index });
  }

  const vertices = ring.length / 2;
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(new Float32Array(vertices * 3), 3));
  const up = Array.from({ length: vertices }, () => [0, 1, 0]).flat();
  geometry.setAttribute('normal', new Float32BufferAttribute(up, 3));
  geometry.setAttribute('aLimb', new Float32BufferAttribute(limb, 4));
  geometry.setAttribute('aRing', new Float32BufferAttribute(ring, 2));
  geometry.setIndex(index);

  const limbs = new Float32Array(kinds.length * LIMB_COUNT * LIMB_FLOATS);
  for (const kind of kinds) limbs.set(critterLimbLayout(kind), kind * LIMB_COUNT * LIMB_FLOATS);
  return {
    geometry,
    bodyData: buildCritterBodies(bodyTriangles),
    limbs,
    species: kinds.length,
    vertices,
    triangles: index.length / 3,
  };
}

interface TubeTarget {
  limb: number[];
  ring: number[];
  index: number[];
}

function addTube({ rings, tip }: LimbTube, limbNumber: number, { limb, ring, index }: TubeTarget) {
  const first = ring.length / 2;
  for (const place of rings) {
    for (let j = 0; j < SIDES; j++) {
      const angle = Math.PI * (0.25 + 0.5 * j);
      limb.push(limbNumber, ...place);
      ring.push(Math.cos(angle), Math.sin(angle));
    }
  }
  limb.push(limbNumber, ...tip);
  ring.push(0, 0);

  const end = first + rings.length * SIDES;
  for (let here = first; here < end; here += SIDES) {
    for (let j = 0; j < SIDES; j++) {
      const next = (j + 1) % SIDES;
      const beyond = here + SIDES;
      if (beyond === end) index.push(here + j, end, here + next);
      else index.push(here + j, beyond + j, here + next, here + next, beyond + j, beyond + next);
    }
  }
}
