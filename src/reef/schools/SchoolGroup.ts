import { Vector3 } from 'three';
import type { Range, SchoolSpecies } from './SchoolSpecies.ts';
import type { SchoolName } from './schoolTable.ts';

export type Place = readonly [x: number, z: number];

/** Where a group may live: a disc of the sea over water of certain depths. */
export interface SchoolZone {
  x: number;
  z: number;
  r: number;
  band: Range;
  /** Points of the drop-off, which patrols follow. */
  path?: readonly Place[];
  /** Piles of the pier, for those that circle them. */
  piles?: readonly Place[];
  /** Its goals lie on bare sand. */
  sand?: boolean;
}

interface SchoolGroupOptions {
  name: SchoolName;
  species: SchoolSpecies;
  count: number;
  /** Number of its first fish. */
  offset: number;
  zone: SchoolZone;
  random: () => number;
}

/** A flock of one species, with a home and a goal. */
export class SchoolGroup {
  readonly name: SchoolName;
  readonly species: SchoolSpecies;
  readonly count: number;
  readonly offset: number;
  readonly zone: SchoolZone;
  readonly random: () => number;
  readonly home: Vector3;
  readonly goal: Vector3;
  /** Mean place of its fish. */
  readonly center: Vector3;
  readonly heading = new Vector3(1, 0, 0);
  /** Its fish are nearer to the centre than this. */
  radius = 4;
  /** Seconds to the next goal, and until a fright is over. */
  timer = 0;
  alarm = 0;
  /** Sense in which it circles. */
  readonly spin: number;
  active = false;
  /** 0 to 1: how tight the bait ball is, or how far the whale's company has moved aside. */
  ball = 0;
  /** Seconds that a ray still rests. */
  rest = 0;
  /** Seconds to a turtle's next breath, and to the next leap. */
  breath: number;
  jumpTimer: number;
  /** Where on the zone's path it is, and which way it goes. */
  pathIndex = 0;
  pathDir = 1;
  /** It has its places beside the whale. */
  attached = false;

  constructor({ name, species, count, offset, zone, random }: SchoolGroupOptions) {
    this.name = name;
    this.species = species;
    this.count = count;
    this.offset = offset;
    this.zone = zone;
    this.random = random;
    this.home = new Vector3(zone.x, 0, zone.z);
    this.goal = this.home.clone();
    this.center = this.home.clone();
    this.spin = random() < 0.5 ? 1 : -1;
    this.breath = 30 + 40 * random();
    this.jumpTimer = 3 + 6 * random();
  }
}
