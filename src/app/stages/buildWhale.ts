import { Whale } from '../../wildlife/whale/Whale.ts';
import type { App } from '../App.ts';

/** Start-up doesn't wait for her files; whoever swims with her joins her once she is there. */
export function buildWhale(app: App) {
  const { scene, terrainData: terrain, query, spray, boatCtl: boat, player } = app;
  const whale = new Whale({ scene, terrain, query, spray, boat, player });
  app.whale = whale;
  whale.load().then(
    () => {
      if (app.schools) app.schools.whale = whale;
    },
    error => {
      console.warn('whale model failed to load', error);
      app.whale = null;
    },
  );
}
