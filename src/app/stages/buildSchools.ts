import { FishSchools } from '../../reef/schools/FishSchools.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The fish gather over the reef, where there is one, and find their homes in the finished bay. */
export function buildSchools(app: App) {
  const { scene: parent, reef, shoreField } = app;
  app.schools = new FishSchools({
    parent,
    terrain: required(app.terrainData, 'terrain data'),
    reef,
    shoreField,
  });
}
