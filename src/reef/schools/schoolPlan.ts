import { WorldLayout } from '../../terrain/WorldLayout.ts';
import type { Place, SchoolZone } from './SchoolGroup.ts';
import type { SchoolName } from './schoolTable.ts';

/** A zone before a species has chosen its depths. */
type PlannedZone = Omit<SchoolZone, 'band'> & Partial<Pick<SchoolZone, 'band'>>;

/** Groups of one species that look for homes in a zone. */
export interface PlannedSchools {
  name: SchoolName;
  /** Fish of each group. */
  counts: readonly number[];
  zone: PlannedZone;
  /** Its homes lie close to one of these. */
  anchors?: readonly Place[];
  /** It needs no home in the sea. */
  homeless?: boolean;
}

interface ReefWaters {
  center: { readonly x: number; readonly z: number };
  radius: number;
  /** Points over the big heads of the reef; without them its fish live all over it. */
  anchors?: readonly Place[];
  /** Points along its outer edge. */
  dropPath: readonly Place[];
}

/** Who lives on the reef and along its drop-off. */
export function planReef({ center, radius, anchors, dropPath }: ReefWaters): PlannedSchools[] {
  const reef = { x: center.x, z: center.z, r: 0.75 * radius };
  const [x, z] = dropPath.at(dropPath.length >> 1) ?? [reef.x, reef.z + reef.r];
  const dropOff = { x, z, r: 30, path: dropPath };
  const around = { ...reef, r: radius };
  return [
    { name: 'sergeant', counts: [14, 12, 10, 12], zone: reef, anchors },
    { name: 'chromis', counts: [26, 22, 20, 24, 18, 22], zone: reef, anchors },
    { name: 'grunt', counts: [28, 22, 20, 16, 16], zone: reef, anchors },
    { name: 'yellowtail', counts: [16, 12], zone: reef },
    { name: 'tang', counts: [18, 12], zone: reef },
    { name: 'wrasse', counts: [16, 12, 12, 14], zone: reef },
    { name: 'parrot', counts: [4, 3, 3, 3], zone: reef },
    { name: 'angel', counts: [2, 2, 2], zone: reef, anchors },
    { name: 'grouper', counts: [1, 1], zone: reef, anchors },
    { name: 'barracuda', counts: [1, 1], zone: reef },
    { name: 'silverside', counts: [150, 120], zone: reef },
    { name: 'bait', counts: [900], zone: { ...dropOff, r: 14 } },
    { name: 'jack', counts: [9, 6], zone: dropOff },
    { name: 'eagleRay', counts: [1], zone: dropOff },
    { name: 'stingray', counts: [1, 1], zone: { ...around, band: [3, 12], sand: true } },
    { name: 'turtle', counts: [1], zone: { ...around, band: [3, 10] } },
  ];
}

/** Who lives in the bay, with the whale, and under the pier, whose deep piles are given. */
export function planBay(piles: readonly Place[]): PlannedSchools[] {
  const { x, zEnd } = WorldLayout.pier;
  const bay = { x: 45, z: 70, r: 45 };
  const beyondSurf = { x: 0, z: 200, r: 5 };
  const underPier = { x, z: zEnd - 8, r: 18, piles };
  const fry = (at: number, count: number): PlannedSchools => {
    return { name: 'fry', counts: [count], zone: { x: at, z: 0, r: 30 } };
  };
  return [
    { name: 'tarpon', counts: [3], zone: { ...bay, band: [5, 14] } },
    { name: 'jack', counts: [5], zone: { x, z: zEnd, r: 20, band: [3, 10] } },
    { name: 'stingray', counts: [1], zone: { ...bay, band: [3, 9], sand: true } },
    { name: 'barracuda', counts: [1], zone: { x: x + 6, z: zEnd - 4, r: 8, band: [3, 8] } },
    { name: 'needlefish', counts: [3, 2, 1], zone: { x: 30, z: 30, r: 60, band: [2, 12] } },
    { name: 'mullet', counts: [9, 7], zone: { x: 20, z: 5, r: 70 } },
    ...[fry(-60, 90), fry(-10, 70), fry(30, 80), fry(110, 60), fry(150, 70)],
    { name: 'pilot', counts: [12], zone: beyondSurf, homeless: true },
    { name: 'juvenile', counts: [6], zone: beyondSurf, homeless: true },
    { name: 'remora', counts: [4], zone: beyondSurf, homeless: true },
    { name: 'pierGrunt', counts: [14], zone: underPier, anchors: piles },
    { name: 'pierSnapper', counts: [10], zone: underPier, anchors: piles },
    { name: 'pierSergeant', counts: [12], zone: underPier, anchors: piles },
  ];
}
