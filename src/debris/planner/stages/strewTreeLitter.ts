import { seededRandom } from '../../../math/numbers.ts';
import { WorldLayout } from '../../../terrain/WorldLayout.ts';
import type { DebrisSite } from '../../builders/DebrisSite.ts';
import { addDriftStick } from '../../builders/driftStick.ts';
import { addFallenLeaf } from '../../builders/fallenLeaf.ts';
import type { DebrisScatter } from '../DebrisScatter.ts';

/** Round the middle of the village: its edge and the valley behind it. */
const WALKED = 110;
/** From paths farther away one doesn't see leaves. */
const PATH_REACH = 10;
const PATH_SEARCH = 260;
/** From a trunk to its farthest leaf, in scales of the tree. */
const LITTER_REACH = 4.5;
const LEAVES = 85;
/** Of a tree's leaves, those that the wind has heaped up at its foot. */
const HEAPED = 0.62;
/** Metres between things and whatever people walk on or in. */
const MARGIN = 0.12;
/** The wind comes with the swell. */
const LEE = Math.atan2(WorldLayout.swellDir.y, WorldLayout.swellDir.x);

/** A tree under which things lie. */
interface Litter {
  site: DebrisSite;
  tree: { readonly x: number; readonly z: number; readonly s: number };
  /** From the trunk's middle to where it meets the ground. */
  foot: number;
  isFree(x: number, z: number, r: number): boolean;
}

/**
 * What broadleaved trees drop where people walk. It draws from a stream of its own and claims no room, so that
 * nothing else lies elsewhere because of it.
 */
export function strewTreeLitter(scatter: DebrisScatter) {
  const site = { kit: scatter.kit, ground: scatter.ground, rand: seededRandom(8317) };
  const { center } = WorldLayout.village;
  for (const tree of scatter.surroundings.vegetation?.records.trees ?? []) {
    const { x, z, s } = tree;
    const away = Math.hypot(x - center.x, z - center.z);
    if (away > PATH_SEARCH) continue;
    const toPath = scatter.pathDistance(x, z);
    if (away > WALKED && toPath > PATH_REACH) continue;
    const isOffPath = toPath > LITTER_REACH * s + 1;
    const isFree = (px: number, pz: number, r: number) =>
      scatter.obstacles.dist(px, pz, isTree) >= r + MARGIN &&
      (isOffPath || scatter.pathDistance(px, pz) >= r + MARGIN);
    const litter = { site, tree, foot: 0.42 * s, isFree };
    dropLeaves(litter);
    dropTwigs(litter);
  }
}

function dropLeaves({ site, tree: { x, z, s }, foot, isFree }: Litter) {
  const { rand } = site;
  const heap = LEE + (rand() - 0.5) * 0.9;
  // Farther out they gather where the ground or a root holds them.
  const hollows = Array.from({ length: 3 }, () => {
    const angle = heap + (rand() - 0.5) * 4.4;
    const away = foot + (0.7 + 1.5 * rand()) * s;
    return { x: x + away * Math.cos(angle), z: z + away * Math.sin(angle) };
  });
  const leaves = Math.round(LEAVES * s * (0.7 + 0.6 * rand()));
  for (let leaf = 0; leaf < leaves; leaf++) {
    const isHeaped = rand() < HEAPED;
    const angle = isHeaped ? heap + (rand() + rand() + rand() - 1.5) * 1.5 : 2 * Math.PI * rand();
    const out = rand() * rand();
    const away = isHeaped ? foot + 0.04 + 0.9 * out : 0.06 + 1.1 * out;
    const from = isHeaped ? { x, z } : hollows[leaf % hollows.length];
    const px = from.x + away * Math.cos(angle);
    const pz = from.z + away * Math.sin(angle);
    const lift = isHeaped ? 0.025 * rand() * (1 - out) : 0;
    if (isFree(px, pz, 0.06)) addFallenLeaf(site, px, pz, lift);
  }
}

function dropTwigs({ site, tree: { x, z }, foot, isFree }: Litter) {
  const { rand } = site;
  const twigs = Math.floor(1.6 * rand());
  for (let twig = 0; twig < twigs; twig++) {
    const angle = 2 * Math.PI * rand();
    const away = foot + 0.35 + 1.4 * rand();
    const length = 0.3 + 0.4 * rand();
    const px = x + away * Math.cos(angle);
    const pz = z + away * Math.sin(angle);
    // Across the way from the trunk, so that it doesn't lie in it.
    const yaw = Math.PI / 2 - angle + (rand() - 0.5);
    if (!isFree(px, pz, 0.6 * length)) continue;
    addDriftStick(site, px, pz, yaw, length, 0.006 + 0.006 * rand(), { fallen: true, twigs: 1 });
  }
}

function isTree(tag: string): boolean {
  return tag === 'tree';
}
