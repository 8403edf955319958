/*
 * Lays out a fish stall from two fixed tables, one for the trays on the counter and one for the
 * fish on the beam, and lets random numbers vary how each piece lies. The exported function takes
 * the heights of counter and beam and hands them down, and the helpers add their parts straight to
 * the kit. Everything draws from one stream in the order of the code, so an extra, dropped or
 * moved draw changes whatever is drawn after it.
 */
import type { MeshKit } from '../../render/kit/MeshKit.ts';
import { hexColor } from '../../render/kit/propColors.ts';
import { WOOD, woodData } from '../../render/kit/vertexData.ts';
import { addDisplayFish, addIce, addLeaf, addLobster } from '../props/fishDisplay.ts';
import { addHangLoop, addHook } from '../props/hangers.ts';
import type { RandomStream } from '../RandomStream.ts';

const BASKET = hexColor(0xc9a66a);

/** Radius and height: out along the floor, up the side, over the rim and back inside. */
const TRAY_PROFILE = [
  [0, 0],
  [0.21, 0],
  [0.21, 0],
  [0.3, 0.16],
  [0.315, 0.17],
  [0.29, 0.165],
  [0.2, 0.03],
  [0, 0.03],
] as const;

interface Tray {
  x: number;
  bed: 'ice' | 'leaf';
  /** Species and length in metres. */
  fish: readonly (readonly [species: Species, length: number])[];
  lobsters: number;
}

/**
 * Derived from the hanging table plus four names, so a new species on the beam is accepted in the
 * trays as well.
 */
type Species = (typeof HANGING)[number][1] | 'parrot' | 'grunt' | 'jack' | 'mullet';

const TRAYS: readonly Tray[] = [
  {
    x: -1.05,
    bed: 'ice',
    fish: [
      ['redSnapper', 0.4],
      ['redSnapper', 0.36],
      ['yellowtail', 0.36],
      ['redSnapper', 0.38],
      ['yellowtail', 0.34],
    ],
    lobsters: 0,
  },
  {
    x: 0,
    bed: 'leaf',
    fish: [
      ['parrot', 0.42],
      ['grunt', 0.3],
      ['grunt', 0.28],
      ['parrot', 0.38],
      ['grunt', 0.3],
    ],
    lobsters: 0,
  },
  {
    x: 1.05,
    bed: 'ice',
    fish: [
      ['jack', 0.4],
      ['mullet', 0.36],
      ['jack', 0.38],
    ],
    lobsters: 2,
  },
];

/** Fish on the beam above the counter: place, species, length, and what they hang by. */
const HANGING = [
  [-1.42, 'mahi', 0.9, 'tail'],
  [-0.9, 'redSnapper', 0.46, 'gill'],
  [-0.45, 'grouper', 0.62, 'tail'],
  [0.05, 'barracuda', 0.95, 'tail'],
  [0.52, 'tuna', 0.58, 'tail'],
  [0.95, 'redSnapper', 0.42, 'gill'],
  [1.4, 'yellowtail', 0.4, 'gill'],
] as const;

/** What the fishermen sell today: trays and small fish on the counter, big fish on the beam. */
export function addFishDisplay(kit: MeshKit, rand: RandomStream, counter: number, beam: number) {
  for (const tray of TRAYS) addTray(kit, rand, tray, counter);
  // Trays at 0 and ±1.05 reach 0.315 out at the rim, which leaves a gap from 0.315 to 0.735 with
  // its middle near 0.52.
  for (const x of [-0.52, 0.52]) addSmallFish(kit, rand, x, counter);
  for (const [x, species, len, pose] of HANGING) {
    // Both ways yield the height at which the fish is placed: the lower end of the loop for a
    // tail, the hook's result for a gill.
    const y =
      pose === 'tail' ? tieLoop(kit, rand, x, beam, len) : addHook(kit, x, beam, 1.2, 0.06, rand.next());
    addDisplayFish(kit, x, y, 1.2, {
      species,
      len,
      pose,
      ry: rand.range(-0.15, 0.15),
      sag: rand.range(-0.2, 0.2),
      curl: rand.range(-0.25, 0.25),
      jaw: pose === 'tail' ? rand.range(0.35, 0.6) : rand.range(0.1, 0.3),
      cloudy: rand.range(0.2, 0.5),
      blood: rand.range(0.4, 1),
      seed: rand.next(),
    });
  }
}

function tieLoop(kit: MeshKit, rand: RandomStream, x: number, beam: number, length: number): number {
  // The loop ends 0.2 to 0.28 below the beam, and this same height is returned so that rope and
  // fish meet.
  const end = beam - 0.2 - rand.range(0, 0.08);
  addHangLoop(kit, [x, beam - 0.05, 1.2], [x, end, 1.2], rand.next(), 0.012 + 0.01 * length);
  return end;
}

function addTray(kit: MeshKit, rand: RandomStream, { x, bed, fish, lobsters }: Tray, counter: number) {
  const z = 0.62;
  kit.lathe('wood', x, counter + 0.02, z, TRAY_PROFILE, {
    segs: 14,
    tint: BASKET,
    data: woodData(rand.next(), 0.2, 0, WOOD.planks),
  });
  // Height of the lowest fish, here on ice. A leaf bed lowers it to 0.07, just over the top leaf
  // at 0.054 + 3 × 0.002 = 0.06.
  let rest = counter + 0.15;
  if (bed === 'ice') {
    addIce(kit, x, counter + 0.12, z, 0.25, rand.next());
  } else {
    rest = counter + 0.07;
    addLeafBed(kit, rand, x, counter + 0.054, z);
  }
  fish.forEach(([species, len], k) => {
    // Steps of 2.4 radians, about 137 degrees, spread the fish around the tray. Each pair lies
    // 0.04 above the last, so five fish rest at 0, 0, 0.04, 0.04 and 0.08, and odd ones are turned
    // half round.
    const angle = 2.4 * k + rand.range(-0.4, 0.4);
    const out = rand.range(0, 0.07);
    addDisplayFish(
      kit,
      x + out * Math.cos(angle),
      rest + 0.04 * Math.floor(k / 2),
      z + out * Math.sin(angle),
      {
        species,
        len,
        ry: angle + (k % 2) * Math.PI + rand.range(-0.3, 0.3),
        rx: rand.range(-0.12, 0.12),
        rz: rand.range(-0.1, 0.1),
        flip: rand.chance(0.3),
        sag: rand.range(0.35, 0.8) * (rand.chance(0.5) ? 1 : -1),
        curl: rand.range(-0.25, 0.15),
        jaw: rand.range(0.15, 0.5),
        cloudy: rand.range(0.2, 0.6),
        blood: rand.range(0.3, 1),
        seed: rand.next(),
      },
    );
  });
  for (let k = 0; k < lobsters; k++) {
    // Half a turn apart, so two lobsters lie on opposite sides; a third would land on the first.
    const angle = Math.PI * k + 0.6;
    addLobster(
      kit,
      x + 0.09 * Math.cos(angle),
      rest + 0.07,
      z + 0.1 * Math.sin(angle),
      angle + Math.PI / 2,
      0.26,
      rand.next(),
      rand.range(-0.15, 0.15),
    );
  }
}

function addLeafBed(kit: MeshKit, rand: RandomStream, x: number, y: number, z: number) {
  for (let k = 0; k < 4; k++) {
    const angle = (k * Math.PI) / 2 + rand.range(-0.3, 0.3);
    // Each leaf lies 2 mm above the last, so that overlapping leaves don't share a plane.
    addLeaf(
      kit,
      x + 0.02 * Math.cos(angle),
      y + 0.002 * k,
      z + 0.02 * Math.sin(angle),
      -angle,
      0.36,
      rand.next(),
      0.5,
    );
  }
}

/** Three small fish on a leaf at the counter's front edge. */
function addSmallFish(kit: MeshKit, rand: RandomStream, x: number, counter: number) {
  addLeaf(kit, x - 0.22, counter + 0.025, 0.6, rand.range(-0.12, 0.12), 0.44, rand.next());
  // Each fish lies 12 mm higher and 0.05 further along z than the one before, and the middle one
  // faces roughly the other way.
  for (let k = 0; k < 3; k++) {
    addDisplayFish(kit, x + rand.range(-0.04, 0.04), counter + 0.035 + 0.012 * k, 0.56 + 0.05 * k, {
      species: rand.pick(['grunt', 'yellowtail', 'mullet'] as const),
      len: rand.range(0.2, 0.26),
      ry: (k % 2) * Math.PI + rand.range(-0.4, 0.4),
      sag: rand.range(-0.4, 0.4),
      jaw: rand.range(0.1, 0.4),
      seed: rand.next(),
    });
  }
}
