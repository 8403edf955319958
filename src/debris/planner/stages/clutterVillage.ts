import type { DebrisScatter } from '../DebrisScatter.ts';
import { type Frame, frameAt } from '../frameAt.ts';
import { clutterHut } from './clutterHut.ts';
import { YARD_KINDS, type YardKind, yardGroups } from './yardGroups.ts';

/** A house or shed as it stands, with its walls' half sides. */
export interface BuildingBox {
  stilts: boolean;
  isShed: boolean;
  x: number;
  z: number;
  hx: number;
  hz: number;
  yaw: number;
}

/** Places where people work, with their things. */
const YARDS: readonly (readonly [kind: YardKind, x: number, z: number, yaw: number])[] = [
  ['crates', 34.4, -114.4, 0.3],
  ['barrels', 47.6, -114.8, -0.4],
  ['traps', 60.4, -63.2, 0.2],
  ['crates', 50.6, -62.5, -0.2],
  ['traps', 76.2, -66, -0.1],
  ['junk', 86.5, -66.5, 0.3],
  ['barrels', 42.2, -67.8, 0.5],
  ['crates', 96.8, -62.8, -0.1],
];

const STEEPEST_YARD = 0.45;
/** The spring tide comes so far. */
const LOWEST_YARD = 1.2;
/** Groups against a wall keep this distance from it, and their own radius from all else. */
const WALL_GAP = 0.36;

const isWall = (tag: string) => tag === 'house' || tag === 'shed';

/** What the people of the village keep beside and under their houses, and where they work. */
export function clutterVillage(scatter: DebrisScatter) {
  for (const building of findBuildings(scatter)) {
    if (building.stilts) clutterHut(scatter, building);
    else clutterYard(scatter, building);
  }
  const { rand } = scatter;
  for (const [kind, x, z, yaw] of YARDS) {
    for (let attempt = 0; attempt < 8; attempt++) {
      const px = x + (rand() - 0.5) * 0.6 * attempt;
      const pz = z + (rand() - 0.5) * 0.6 * attempt;
      if (placeGroup(scatter, kind, px, pz, yaw)) break;
    }
  }
}

function findBuildings({ surroundings: { village, colliders } }: DebrisScatter): BuildingBox[] {
  const boxes = (colliders?.boxes ?? []).filter(({ tag }) => isWall(tag));
  return (village?.buildings ?? []).flatMap(({ x, z, stilts }) => {
    const away = ({ center }: (typeof boxes)[number]) => Math.hypot(center.x - x, center.z - z);
    const nearest = boxes.reduce<(typeof boxes)[number] | undefined>(
      (best, box) => (best && away(best) <= away(box) ? best : box),
      undefined,
    );
    if (!nearest || away(nearest) >= 1) return [];
    const { center, half, rotY, tag } = nearest;
    return {
      stilts,
      isShed: tag === 'shed',
      x: center.x,
      z: center.z,
      hx: half.x,
      hz: half.z,
      yaw: rotY,
    };
  });
}

/** One to three groups of things around a building, no two alike. */
function clutterYard(scatter: DebrisScatter, { x, z, hx, hz, yaw, isShed }: BuildingBox) {
  const { rand } = scatter;
  const behind = [-0.6, 0, 0.6].map(share => [share * hx, -hz - 0.45, Math.PI] as const);
  const beside = [-1, 1].flatMap(side =>
    [-0.5, 0.1].map(share => [side * (hx + 0.45), share * hz, (side * Math.PI) / 2] as const),
  );
  const corners = [-1, 1].map(
    side => [side * (hx + 0.9), -hz - 0.9, Math.PI - (side * Math.PI) / 4] as const,
  );
  const slots = scatter.shuffle([...behind, ...beside, ...corners]);
  let wanted = (isShed ? 1 : 2) + Math.floor(2 * rand());
  const used = new Set<YardKind>();
  const { at } = frameAt(x, z, yaw);
  for (const [lx, lz, turn] of slots) {
    if (wanted === 0) return;
    const kind = pickKind(rand, used);
    const [px, pz] = at(lx, lz);
    if (!placeGroup(scatter, kind, px, pz, yaw + turn, isWall)) continue;
    used.add(kind);
    wanted--;
  }
}

function pickKind(rand: () => number, used: ReadonlySet<YardKind>): YardKind {
  const left = YARD_KINDS.filter(kind => !used.has(kind));
  let rest = rand() * left.reduce((sum, kind) => sum + yardGroups[kind].weight, 0);
  return left.find(kind => (rest -= yardGroups[kind].weight) <= 0) ?? 'crates';
}

/** False where there is no room, and then nothing is drawn. `against` names what the group may lean on. */
function placeGroup(
  scatter: DebrisScatter,
  kind: YardKind,
  x: number,
  z: number,
  yaw: number,
  against?: (tag: string) => boolean,
): boolean {
  const { radius, place } = yardGroups[kind];
  if (!scatter.clear(x, z, radius, { path: 0.3, ignore: against })) return false;
  if (against && scatter.obstacles.dist(x, z) < WALL_GAP) return false;
  if (scatter.slope(x, z) > STEEPEST_YARD) return false;
  const frame: Frame = frameAt(x, z, yaw);
  const base = scatter.lowestAround(x, z, 0.7 * radius);
  if (base < LOWEST_YARD) return false;
  place(scatter, frame, base);
  scatter.take(x, z, radius);
  return true;
}
