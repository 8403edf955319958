/*
 * Creates the birds in a fixed order and gives each its first perch, circle or flight. The order
 * matters: all draw on the one `rng` of the bay, and gulls choose perches before pelicans do. It
 * runs within the constructor of `Seabirds`, before `agents` and `squad` are set there, so both
 * are handed back instead.
 */
import type { BirdAgent } from './BirdAgent.ts';
import type { BirdBay } from './BirdBay.ts';
import type { BirdPerch } from './BirdPerch.ts';
import { Frigatebird } from './Frigatebird.ts';
import { Gull } from './Gull.ts';
import { Pelican } from './Pelican.ts';
import { PelicanSquad } from './PelicanSquad.ts';
import { SquadPelican } from './SquadPelican.ts';
import { Tern } from './Tern.ts';

/** Over which the frigatebirds circle, and how high. */
const FRIGATE_HOMES = [
  { x: -70, z: -170, y: 120 },
  { x: 90, z: -260, y: 160 },
  { x: 170, z: -110, y: 95 },
  { x: 10, z: 40, y: 75 },
  { x: -160, z: -60, y: 135 },
];

export type Seabird = BirdAgent & { update(dt: number, bay: BirdBay): void };

/** All seabirds of the bay, where they are when the game starts. */
export function populate(bay: BirdBay): { agents: Seabird[]; squad: PelicanSquad } {
  const agents: Seabird[] = [];
  const { rng } = bay;
  // Callers pass `agents.length` as the id before the push, so an id is also the bird's index in
  // the list.
  const add = <T extends Seabird>(bird: T): T => {
    agents.push(bird);
    return bird;
  };

  const gullPerches = bay.perches.filter(({ kinds }) => kinds.includes('gull'));
  const high = gullPerches.filter(({ kind }) => kind !== 'sand');
  for (let k = 0; k < 7; k++) {
    const gull = add(new Gull(agents.length, rng));
    // Spreads seven gulls evenly over the perches. With 14 they get every second one; with 3 the
    // indices are 0, 0, 0, 1, 1, 2, 2, and a gull that finds its perch taken roams, as it does
    // when there are none.
    const perch = high.at(Math.floor((k * high.length) / 7));
    if (perch && !perch.bird) gull.settle(perch, bay);
    else gull.roam(bay, 0, 20, 0);
  }
  for (const perch of gullPerches.filter(({ kind }) => kind === 'sand').slice(0, 4)) {
    add(new Gull(agents.length, rng)).settle(perch, bay);
  }
  for (let k = 0; k < 4; k++) {
    const gull = add(new Gull(agents.length, rng));
    gull.roam(bay, bay.between(-60, 140), bay.between(10, 35), bay.between(-40, 60));
  }
  for (let place = 0; place < 4; place++) add(new Tern(agents.length, place, bay));

  const squad = new PelicanSquad(rng);
  for (let slot = 0; slot < 5; slot++) add(new SquadPelican(agents.length, slot, squad, rng));
  add(new Pelican(agents.length, rng)).startForage(bay, 20, 35);
  add(new Pelican(agents.length, rng)).startForage(bay, 80, 55);
  // Looked up only now, so that perches taken by gulls drop out. Fewer free perches mean fewer
  // pelicans.
  for (const perch of freePelicanPerches(bay).slice(0, 2))
    add(new Pelican(agents.length, rng)).settle(perch, bay);
  for (const home of FRIGATE_HOMES) add(new Frigatebird(agents.length, home, bay));
  return { agents, squad };
}

function freePelicanPerches({ perches }: BirdBay): BirdPerch[] {
  return perches.filter(({ kinds, bird }) => kinds.includes('pelican') && !bird);
}
