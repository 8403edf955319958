/*
 * Scatters random candidates over the bay in four passes, from patches down to single animals.
 * Each pass first decides by depth, noise and distance from pier and reef whether a candidate
 * grows anything, then places a middle item or a group around it. The passes share the site's
 * random stream and placer, so their order, and the order of draws within them, decides the
 * result. Main items go through `_placeOnGround`, which leaves the depth check to its caller,
 * while companions go through `_around`, which checks the depth where they land.
 */
import { smoothstep } from '../../math/numbers.ts';
import type { Random } from '../organisms/kit/random.ts';
import { emptyHabitat } from './HabitatMap.ts';
import { suits } from './kindRules.ts';
import type { ReefKindName } from './kinds/reefKinds.ts';
import { isNearPier, pierPull } from './pierWater.ts';
import type { ReefSite } from './ReefSite.ts';
import { BAY_ZONE, isInside, REEF_ZONE } from './reefZones.ts';

const WIDTH = BAY_ZONE.x1 - BAY_ZONE.x0;
const DEPTH = BAY_ZONE.z1 - BAY_ZONE.z0;

/** Square metres for each candidate of the four passes. */
const AREA = { patch: 7, head: 16, shallows: 2.5, scatter: 4 };

/**
 * Repeated names raise the odds: `brain` is drawn 2 times in 16, `tube` once.
 */
const PATCH_CORALS = [
  'brain',
  'brain',
  'starlet',
  'knobby',
  'knobby',
  'tube',
  'rope',
  'rod',
  'rod',
  'fan',
  'plume',
  'urchin',
  'urchin',
  'anemone',
  'vase',
  'finger',
] as const;
const HEADS = ['brain', 'starlet', 'knobby', 'brainWide', 'tube', 'finger', 'staghorn'] as const;
const SHALLOW_CORALS = ['brain', 'starlet', 'knobby', 'knobby'] as const;

/**
 * Handed to each lookup in place of a new object; the result is read at once and not kept.
 */
const here = emptyHabitat();

/** The floor of the bay around the reef: patches of rock and of weed, single heads, and life on the sand. */
export function plantBay(site: ReefSite) {
  const { rng } = site;
  const bay = new BayPlanter(site);
  // A larger area means fewer tries: 1,000 square metres at 16 each would give 62. Both
  // coordinates are drawn before the attempt makes its own draws.
  const tryAll = (area: number, attempt: (x: number, z: number) => void) => {
    for (let k = Math.floor((WIDTH * DEPTH) / area); k > 0; k--) {
      const x = BAY_ZONE.x0 + rng() * WIDTH;
      attempt(x, BAY_ZONE.z0 + rng() * DEPTH);
    }
  };
  tryAll(AREA.patch, (x, z) => bay.plantPatch(x, z));
  tryAll(AREA.head, (x, z) => bay.plantHead(x, z));
  tryAll(AREA.shallows, (x, z) => bay.plantShallows(x, z));
  tryAll(AREA.scatter, (x, z) => bay.scatter(x, z));
}

/** How an item is put near a patch's middle: distances, occupancy layer and overlap. */
interface Near {
  from?: number;
  to: number;
  layer: number;
  allow: number;
}

class BayPlanter {
  private readonly _rng: Random;

  constructor(private readonly _site: ReefSite) {
    this._rng = _site.rng;
  }

  plantPatch(x: number, z: number) {
    const rng = this._rng;
    const weight = this._weight(x, z);
    // The power lifts middling weights: 0.5 gives a chance of about 0.62. Weights of 1 or more
    // always pass. A weight of 0 returns before anything is drawn.
    if (weight <= 0 || rng() > weight ** 0.7) return;
    const depth = this._depthAt(x, z);
    // Below a depth of 2.4 the noise has no say and the patch is rock, so weed patches start in
    // deeper water.
    const isRock = this._site.habitats.noise2.fbm(x / 22 + 3.3, z / 22 - 5.7, 2) > -0.12 || depth < 2.4;
    if (isRock) this._plantRocks(x, z, weight, depth);
    else this._plantWeeds(x, z);
  }

  plantHead(x: number, z: number) {
    const rng = this._rng;
    const weight = this._weight(x, z);
    if (weight <= 0 || rng() > 0.5 * weight) return;
    const kind = pick(HEADS, rng);
    // The depth must be checked here because `_placeOnGround` does not do it. An unsuited kind
    // ends the attempt, with no second pick.
    if (suits(kind, this._depthAt(x, z))) this._placeOnGround(kind, x, z, 1, 0.3, `bay_${kind}`);
  }

  plantShallows(x: number, z: number) {
    const rng = this._rng;
    const depth = this._depthAt(x, z);
    // Tests the depth itself instead of using `_weight`, which is 0 above 0.7 and would leave the
    // shallowest strip bare.
    if (depth < 0.45 || depth > 3.2 || isNearPier(x, z) || this._isReef(x, z)) return;
    const { noise, noise2 } = this._site.habitats;
    const patchy =
      noise2.fbm(x / 18 - 31.7, z / 18 + 12.9, 3) + 0.25 * noise.fbm(x / 6 + 5.5, z / 6 - 1.1, 2);
    if (rng() > 0.9 * smoothstep(0.02, 0.38, patchy)) return;
    // One draw splits the outcomes: 22% shore rock, 23% boulders, 20% rubble, 13% a single animal,
    // 12% corals and 10% weeds.
    const what = rng();
    if (what < 0.22) this._plantShoreRock(x, z, depth);
    else if (what < 0.45)
      this._run(2, 3, () => this._around(x, z, 'bayBoulder', { to: 2.2, layer: 0, allow: 0.4 }));
    else if (what < 0.65) {
      this._run(2, 3, () => this._around(x, z, 'rubble', { to: 2.5, layer: 2, allow: 0.5 }));
      if (rng() < 0.5) {
        this._around(x, z, rng() < 0.5 ? 'conch' : 'starfish', { to: 2, layer: 2, allow: 0.3 });
      }
    } else if (what < 0.78) {
      // The second draw happens only if the first fails, so the shares are 40% conch, 30% starfish
      // and 30% urchin.
      const kind = rng() < 0.4 ? 'conch' : rng() < 0.5 ? 'starfish' : 'urchin';
      this._around(x, z, kind, { to: 1, layer: 2, allow: 0.3 });
    } else if (what < 0.9) this._plantShallowCorals(x, z, depth);
    else this._plantShallowWeeds(x, z, depth);
  }

  scatter(x: number, z: number) {
    const rng = this._rng;
    const weight = this._weight(x, z);
    // Sparse even at good places: a weight of 0.25 gives a chance of 0.11, a weight of 1 gives
    // 0.22.
    if (weight <= 0 || rng() > Math.sqrt(weight) * 0.22) return;
    const what = rng();
    const kind =
      what < 0.3
        ? 'starfish'
        : what < 0.5
          ? 'cucumber'
          : what < 0.62
            ? 'conch'
            : what < 0.8
              ? 'urchin'
              : 'rubble';
    const onGround = kind !== 'urchin';
    if (this._site.placer.place(kind, x, z, rng, { layer: 2, allow: 0.3, onGround })) {
      this._site.count(`bay_${kind}`);
    }
  }

  private _plantRocks(x: number, z: number, weight: number, depth: number) {
    const rng = this._rng;
    const kind = rng() < 0.45 ? 'bayRock' : rng() < 0.65 ? 'baySlab' : 'bayBoulder';
    // The companions need their main rock; if it finds no room, the whole patch is given up.
    if (!this._placeOnGround(kind, x, z, 0, 0.35, kind)) return;
    // A weight of 0.5 gives 1 to 4 boulders, a weight of 1 gives 1 to 6.
    const boulders = 1 + Math.floor(4 * weight * rng() + 2 * rng());
    for (let k = 0; k < boulders; k++) {
      this._around(x, z, 'bayBoulder', { from: 0.8, to: 3.5, layer: 0, allow: 0.4 });
    }
    this._run(2, 3, () => this._around(x, z, 'rubble', { from: 1, to: 4.5, layer: 2, allow: 0.5 }));
    // Shallow water thins the corals: 1 to 5 from a depth of 3 on, but 0 to 2 at 1.5.
    const corals = Math.floor((1 + 5 * rng()) * Math.min(1, depth / 3));
    for (let k = 0; k < corals; k++) {
      this._around(x, z, pick(PATCH_CORALS, rng), { to: 2.2, layer: 1, allow: 0.3 });
    }
  }

  private _plantWeeds(x: number, z: number) {
    const rng = this._rng;
    const tufts = 3 + Math.floor(7 * rng());
    for (let k = 0; k < tufts; k++) {
      // The patch widens with its number of tufts, from a reach of 2.25 for 3 tufts to 4.35 for 9.
      this._around(x, z, 'meadow', { to: 1.2 + 0.35 * tufts, layer: 3, allow: 0.45 });
    }
    const near: Near = { from: 0.5, to: 3, layer: 2, allow: 0.3 };
    for (let k = 0; k < 2; k++) {
      if (rng() < 0.6) this._around(x, z, rng() < 0.7 ? 'halimeda' : 'penicillus', near);
    }
    if (rng() < 0.5) this._around(x, z, rng() < 0.6 ? 'cucumber' : 'conch', near);
  }

  private _plantShoreRock(x: number, z: number, depth: number) {
    const rng = this._rng;
    if (!this._placeOnGround('shoreRock', x, z, 0, 0.3, 'shoreRock')) return;
    this._run(1, 3, () => this._around(x, z, 'bayBoulder', { from: 0.8, to: 2.8, layer: 0, allow: 0.4 }));
    if (rng() < 0.6) this._around(x, z, 'rubble', { from: 0.6, to: 3, layer: 2, allow: 0.5 });
    if (depth > 1.2 && rng() < 0.5) {
      this._around(x, z, rng() < 0.5 ? 'urchin' : 'knobby', { to: 1.6, layer: 1, allow: 0.3 });
    }
  }

  private _plantShallowCorals(x: number, z: number, depth: number) {
    const rng = this._rng;
    if (depth > 1.1) {
      this._run(1, 2, () => this._around(x, z, pick(SHALLOW_CORALS, rng), { to: 1.4, layer: 1, allow: 0.3 }));
    }
    if (depth > 1.5 && rng() < 0.4) {
      this._around(x, z, rng() < 0.6 ? 'tube' : 'rope', { from: 0.5, to: 2, layer: 1, allow: 0.3 });
    }
  }

  private _plantShallowWeeds(x: number, z: number, depth: number) {
    const rng = this._rng;
    // Seagrass is kept for depths above 2.4; shallower places get one alga at most.
    if (depth <= 2.4) {
      this._around(x, z, rng() < 0.5 ? 'halimeda' : 'penicillus', { to: 1.2, layer: 2, allow: 0.3 });
      return;
    }
    this._run(3, 3, () => this._around(x, z, 'meadow', { to: 1.8, layer: 3, allow: 0.45 }));
    if (rng() < 0.5) this._around(x, z, 'halimeda', { from: 0.5, to: 2, layer: 2, allow: 0.3 });
  }

  /** How readily the bay grows something there; most of all along the pier. */
  private _weight(x: number, z: number): number {
    const depth = this._depthAt(x, z);
    // These exclusions come first, so callers can treat 0 as forbidden ground and stop without a
    // draw.
    if (depth < 0.7 || isNearPier(x, z) || this._isReef(x, z)) return 0;
    const { noise, noise2 } = this._site.habitats;
    const patchy = noise.fbm(x / 30 + 17.3, z / 30 - 8.1, 3) + 0.3 * noise2.fbm(x / 8 - 4.4, z / 8 + 2.2, 2);
    // The factors multiply, so any one of them can bring the weight to 0. Between depths of 3.2
    // and 16 and in full noise, it is about 0.55 far from the pier and can reach 1.85 along its
    // axis.
    return (
      smoothstep(0.5, 3.2, depth) *
      (1 - smoothstep(16, 22, depth)) *
      smoothstep(-0.12, 0.4, patchy) *
      (0.55 + 1.3 * pierPull(x, z))
    );
  }

  private _depthAt(x: number, z: number): number {
    return -this._site.terrain.heightAt(x, z);
  }

  private _isReef(x: number, z: number): boolean {
    // The zone test comes first and spares the habitat lookup for the rest of the bay.
    return isInside(REEF_ZONE, x, z) && this._site.habitats.habitatCached(x, z, here).f > 0.1;
  }

  private _placeOnGround(
    kind: ReefKindName,
    x: number,
    z: number,
    layer: number,
    allow: number,
    countedAs: string,
  ): boolean {
    const placed = this._site.placer.place(kind, x, z, this._rng, { layer, allow, onGround: true });
    if (placed) this._site.count(countedAs);
    return placed;
  }

  private _around(x: number, z: number, kind: ReefKindName, { from = 0, to, layer, allow }: Near) {
    const rng = this._rng;
    const angle = rng() * 2 * Math.PI;
    // Distance is drawn evenly, not by area, so companions crowd towards the middle.
    const distance = from + (to - from) * rng();
    const px = x + Math.cos(angle) * distance;
    const pz = z + Math.sin(angle) * distance;
    const depth = this._depthAt(px, pz);
    // The middle passed its own checks, but a companion may land in pier water or at another
    // depth.
    if (isNearPier(px, pz) || depth < 0.45 || !suits(kind, depth)) return;
    if (this._site.placer.place(kind, px, pz, rng, { layer, allow })) this._site.count(`bay_${kind}`);
  }

  /** At least `least` attempts; before each a new draw decides whether it was the last. */
  private _run(least: number, more: number, attempt: () => void) {
    // With `least` 2 and `more` 3, a third attempt follows in 2 of 3 cases and a fourth after that
    // in 1 of 3, so there are 2 to 4. Drawing the number once would change both the odds and all
    // later draws.
    for (let done = 0; done < least + Math.floor(more * this._rng()); done++) attempt();
  }
}

function pick<T>(list: readonly T[], rng: Random): T {
  return list[Math.floor(rng() * list.length)];
}
