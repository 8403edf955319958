/*
 * Times the making of the fish simulation and then its steps, first without an eye and then with
 * one over the reef. Both runs use the same simulation, so the second goes on from where the first
 * left the fish.
 */
import { Vector3 } from 'three';
import { SchoolSimulation } from '../src/reef/schools/SchoolSimulation.ts';
import { buildShoreField } from '../src/terrain/ShoreField.ts';
import { TerrainData } from '../src/terrain/TerrainData.ts';
import { WorldLayout } from '../src/terrain/WorldLayout.ts';
import { median, print } from './measure.ts';

/** What the fish cost: their homes at the start of the game, and a step in each frame. */
export default function schools() {
  const terrain = new TerrainData();
  const shoreField = buildShoreField(terrain, { swellDir: WorldLayout.swellDir.toArray() });
  // The clock starts after terrain and shore field are built, which keeps them out of the figure.
  const start = performance.now();
  const sea = new SchoolSimulation({ terrain, shoreField });
  print(`homes for ${sea.fish.count} fish in ${sea.groups.length} groups`, performance.now() - start, 'ms');
  const { center } = WorldLayout.reef;
  print('step with all fish', timeStep(sea), 'ms');
  print('step for a diver over the reef', timeStep(sea, new Vector3(center.x, -4, center.z)), 'ms');
}

function timeStep(sea: SchoolSimulation, eye?: Vector3): number {
  const times: number[] = [];
  // 600 steps of 1/60 s are ten seconds of the fishes' time.
  for (let i = 0; i < 600; i++) {
    const start = performance.now();
    sea.swim(1 / 60, eye);
    times.push(performance.now() - start);
  }
  return median(times);
}
