import { TerrainData } from '../src/terrain/TerrainData.ts';
import { Seabirds } from '../src/wildlife/seabirds/Seabirds.ts';
import { median, print } from './measure.ts';

const DT = 1 / 60;

/** What the seabirds cost: the map of the heights that they keep, and a frame of all their lives. */
export default function seabirds() {
  const terrain = new TerrainData();
  let start = performance.now();
  const birds = new Seabirds({ terrain });
  print('the bay as birds know it', performance.now() - start, 'ms');
  const frames: number[] = [];
  for (let time = 0; time < 120; time += DT) {
    start = performance.now();
    birds.live(DT, null);
    frames.push(performance.now() - start);
  }
  print(`a frame of ${birds.agents.length} birds`, median(frames), 'ms');
}
