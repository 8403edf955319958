import { Vector3 } from 'three';
import { clamp, seededRandom } from '../../math/numbers.ts';
import type { SprayParticles } from '../../shore/spray/SprayParticles.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { EscortedWhale } from './EscortedWhale.ts';
import { FlockSums } from './FlockSums.ts';
import { placeFish } from './placeFish.ts';
import { SchoolFish } from './SchoolFish.ts';
import type { Place, SchoolGroup } from './SchoolGroup.ts';
import type { SchoolSea } from './SchoolSea.ts';
import { type ReefFloor, SchoolWaters, type SchoolWatersOptions } from './SchoolWaters.ts';
import { schoolConstants } from './schoolConstants.ts';
import { findDeepPiles, findDropOff } from './schoolPlaces.ts';
import { planBay, planReef } from './schoolPlan.ts';
import { settleSchools } from './settleSchools.ts';
import { attachEscort } from './stepEscort.ts';
import { stepGroup } from './stepGroup.ts';
import { warmUpSchools } from './warmUpSchools.ts';

/** What fish know of the reef. */
export interface FishReef extends ReefFloor {
  /** Where they gather: over its big heads. */
  readonly anchors: readonly Place[];
}

export interface SchoolSimulationOptions extends SchoolWatersOptions {
  reef?: FishReef;
  seed?: number;
}

/** The longest step (s); a slow frame takes up to three. */
const LONGEST_STEP = 1 / 30;
const MOST_STEPS = 3;
/** Fish live beyond the reef's edge, up to so many metres. */
const MARGIN = 10;

const threat = new Vector3();

/** Two thousand fish on the reef, in the bay, under the pier and beside the whale: how they live, without looks. */
export class SchoolSimulation implements SchoolSea {
  readonly waters: SchoolWaters;
  readonly groups: readonly SchoolGroup[];
  readonly fish: SchoolFish;
  readonly sums: FlockSums;
  time = 0;
  frame = 0;
  spray?: Pick<SprayParticles, 'emit'>;
  whale?: EscortedWhale;
  /** Any fish swim now. */
  isActive = false;

  constructor(options: SchoolSimulationOptions) {
    const { reef, seed = 23 } = options;
    const { center } = WorldLayout.reef;
    const radius = WorldLayout.reef.radius + MARGIN;
    this.waters = new SchoolWaters(options);
    const dropPath = findDropOff(this.waters, center, radius);
    const plan = [
      ...planReef({ center, radius, anchors: reef?.anchors, dropPath }),
      ...planBay(findDeepPiles(this.waters)),
    ];
    this.groups = settleSchools(this.waters, plan, seededRandom(seed));
    this.fish = new SchoolFish(this.groups.reduce((sum, { count }) => sum + count, 0));
    this.sums = new FlockSums(Math.max(0, ...this.groups.map(({ count }) => count)));
    for (const group of this.groups) placeFish(this.waters, this.fish, group);
    warmUpSchools(this);
  }

  /** Lets the groups near the eye swim on, and all of them without one. */
  swim(dt: number, eye?: Vector3) {
    this.frame++;
    this.time += dt;
    this.isActive = false;
    for (const group of this.groups) this._wake(group, eye);
    if (!this.isActive) return;
    this.fish.prev.set(this.fish.pos);
    if (dt <= 0) return;
    const fright = eye && this._findThreat(eye);
    const steps = clamp(Math.ceil(dt / LONGEST_STEP - 1e-9), 1, MOST_STEPS);
    for (let i = 0; i < steps; i++) {
      for (const group of this.groups) if (group.active) stepGroup(this, group, dt / steps, fright);
    }
  }

  private _wake(group: SchoolGroup, eye: Vector3 | undefined) {
    const wasActive = group.active;
    const { mode } = group.species;
    if (mode === 'escort' || mode === 'remora') {
      const whale = this.whale?.ready ? this.whale : undefined;
      const isNear = !eye || (whale && whale.brain.position.distanceTo(eye) < schoolConstants.whaleDistance);
      group.active = whale !== undefined && isNear === true;
      if (whale && group.active && !wasActive) attachEscort(this.fish, group, whale);
    } else {
      const { center, radius } = group;
      const reach = schoolConstants.activeDistance + radius;
      group.active = !eye || Math.hypot(center.x - eye.x, center.z - eye.z) < reach;
    }
    this.isActive ||= group.active;
  }

  /** What the fish fear: whoever dives, or the legs of whoever wades. */
  private _findThreat({ x, y, z }: Vector3): Vector3 | undefined {
    if (y < -0.1) return threat.set(x, y, z);
    const floor = -this.waters.depthAt(x, z);
    if (floor >= -0.2 || y - floor >= 2.4) return undefined;
    return threat.set(x, Math.max(floor + 0.3, Math.min(-0.3, y - 1.3)), z);
  }
}
