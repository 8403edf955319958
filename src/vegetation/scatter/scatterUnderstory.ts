/*
 * Tries a plant at each point of a jittered grid and keeps those that pass tests of height,
 * fertility, ground and room.
 */
import type { PlantRecord } from './PlantRecord.ts';
import { jitteredGrid, type PlantScatter } from './PlantScatter.ts';
import { MOST_FERTILE, type UnderstoryRule } from './understoryRules.ts';

export function scatterUnderstory(scatter: PlantScatter, rule: UnderstoryRule): PlantRecord[] {
  const { site, random, trunks, cover: c } = scatter;
  const { lowest = -Infinity, highest = Infinity, villageReach = Infinity, minNy = 0, limits } = rule;
  const [leastScale, scaleSpread] = rule.scale;
  const plants: PlantRecord[] = [];
  jitteredGrid(random, ...rule.area, rule.step, (x, z) => {
    if (site.villageDist(x, z) > villageReach) return;
    const h = site.height(x, z);
    if (h < lowest || h > highest) return;
    const draw = random();
    const groups = rule.groups(site, x, z);
    // One draw serves both fertility tests, so this one merely spares the look at the cover: with
    // `groups` at 0.5, a draw above 0.65 fails whatever the ground.
    if (draw > MOST_FERTILE * groups) return;
    site.cover(x, z, c);
    if (draw > rule.ground(site, x, z, c) * groups) return;
    if (!site.allowed(x, z, c, limits) || c.ny < minNy) return;
    const s = leastScale + scaleSpread * random();
    if (!trunks.free(x, z, rule.radius * s)) return;
    // Claims room in proportion to size, so later plants of this and other rules keep off.
    trunks.add(x, z, rule.radius * s, rule.kind);
    const yaw = random() * 2 * Math.PI;
    const la = rule.lean ? random() * 2 * Math.PI : 0;
    const l = rule.lean ? rule.lean * random() : 0;
    const H = rule.stemHeight(s, random);
    const y = site.groundY(x, z, rule.foot ?? 0) - rule.sunk;
    plants.push({ x, y, z, s, yaw, la, l, H, seed: random() });
  });
  return plants;
}
