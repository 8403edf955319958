/*
 * Turns the surroundings into the one ObstacleField that DebrisScatter asks before it puts
 * anything down. Colliders, walks, the pier, the spawn point, reserved ground, plants and rocks
 * each become padded shapes with a tag, by which a caller can ignore them. The order of adding
 * doesn't matter to distances, because the field takes the nearest shape. Colliders are read once,
 * here; DebrisScatter enters later ones in both places itself.
 */
import type { ColliderBox } from '../../terrain/Colliders.ts';
import { WorldLayout } from '../../terrain/WorldLayout.ts';
import { ObstacleField } from './ObstacleField.ts';
import type { ClutteredVillage, Surroundings } from './Surroundings.ts';

/** Metres kept free around steps, where people set their feet. */
const STEPS_PAD = 0.9;
const STEPS: readonly string[] = ['stairs', 'stoop', 'porch', 'ladder', 'pierStep'];
const ENTRIES: readonly string[] = ['stairs', 'stoop'];
/** From a step to where people turn. */
const DOORWAY = 3.2;
const WALK_WIDTH = 1.8;
const SPAWN_RADIUS = 3.5;
/** Farther from the village nothing is strewn. */
const REACH = 330;

/** Everything on the island that clutter must keep away from. */
export function gatherObstacles({
  village,
  vegetation,
  rocks,
  colliders,
  reserved = [],
}: Surroundings): ObstacleField {
  const field = new ObstacleField();
  const huts = (village?.buildings ?? []).filter(({ stilts }) => stilts);
  for (const box of colliders?.boxes ?? []) {
    const { center, half, rotY, tag } = box;
    // A house counts as a hut if its centre lies within 0.5 m of a building on stilts. The field
    // subtracts the pad, so with -0.6 a point 0.4 m inside the edge measures -0.4 + 0.6 = 0.2 and
    // is still free.
    const isHut = tag === 'house' && huts.some(({ x, z }) => Math.hypot(x - center.x, z - center.z) < 0.5);
    // Things may lie in the shade under a hut's edge.
    if (isHut) field.box(center.x, center.z, half.x, half.z, rotY, -0.6, 'hutFloor');
    else {
      field.box(center.x, center.z, half.x, half.z, rotY, padOf(box), tag);
      if (ENTRIES.includes(tag)) addDoorway(field, box);
    }
  }
  for (const { x, z, radius, tag } of colliders?.cylinders ?? []) {
    field.circle(x, z, radius, tag === 'pile' ? 0.25 : 0.05, tag);
  }
  if (village) addWalks(field, village);

  const { pier, spawn } = WorldLayout;
  field.capsule(pier.x, pier.zStart - 3, pier.x, pier.zEnd + pier.headDepth, pier.width / 2, 0.6, 'pier');
  field.circle(spawn.position.x, spawn.position.z, SPAWN_RADIUS, 0, 'spawn');
  for (const { x, z, r } of reserved) field.circle(x, z, r, 0, 'reserved');

  const plants = vegetation?.records;
  const { center } = WorldLayout.village;
  const isInReach = ({ x, z }: { x: number; z: number }) => Math.hypot(x - center.x, z - center.z) < REACH;
  for (const { x, z, s = 1 } of plants?.palms.filter(isInReach) ?? [])
    field.circle(x, z, 0.3 * s, 0.05, 'palm');
  for (const { x, z, s = 1 } of plants?.trees.filter(isInReach) ?? [])
    field.circle(x, z, 0.45 * s, 0.05, 'tree');
  for (const { x, z } of plants?.bananas.filter(isInReach) ?? []) field.circle(x, z, 0.3, 0.05, 'banana');
  for (const { x, z } of plants?.youngPalms.filter(isInReach) ?? [])
    field.circle(x, z, 0.2, 0.05, 'youngPalm');
  for (const { x, z, size } of rocks?.instances.filter(isInReach) ?? [])
    field.circle(x, z, 0.8 * size, 0.02, 'rock');
  return field;
}

/**
 * Steps must be tested first: 'pierStep' also starts with 'pier' and would otherwise get 0.4
 * instead of 0.9.
 */
function padOf({ tag, walkable }: ColliderBox): number {
  if (STEPS.includes(tag)) return STEPS_PAD;
  if (tag === 'boardwalk' || tag.startsWith('pier')) return 0.4;
  return walkable ? 0.3 : 0.06;
}

/**
 * Keeps a lane 1.8 m wide free from the middle of the steps along the box's own z axis. With rotY
 * 0 it runs 3.2 m towards positive z, plus a round end of 0.9 m.
 */
function addDoorway(field: ObstacleField, { center, rotY }: ColliderBox) {
  const x = center.x + DOORWAY * Math.sin(rotY);
  const z = center.z + DOORWAY * Math.cos(rotY);
  field.capsule(center.x, center.z, x, z, 0.9, 0, 'doorway');
}

function addWalks(field: ObstacleField, village: ClutteredVillage) {
  for (const { samples, width = WALK_WIDTH } of [village.path, ...(village.sidePaths ?? [])].filter(
    walk => walk !== undefined,
  )) {
    // Each pair of neighbouring samples gives one capsule, whose round ends close the gaps at
    // bends. A walk of a single sample adds nothing.
    for (let k = 1; k < samples.length; k++) {
      const a = samples[k - 1].p;
      const b = samples[k].p;
      field.capsule(a.x, a.z, b.x, b.z, width / 2, 0.35, 'boardwalk');
    }
  }
  for (const { x, z, r, kind } of village.getFootprints()) {
    if (kind === 'prop') field.circle(x, z, 0.55 * r, 0, 'prop');
  }
}
