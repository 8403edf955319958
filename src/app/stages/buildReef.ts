import { Reef } from '../../reef/Reef.ts';
import type { App } from '../App.ts';
import { required } from '../required.ts';

/** The reef grows on the finished sea floor. */
export function buildReef(app: App) {
  app.reef = new Reef({ scene: app.scene, terrain: required(app.terrainData, 'terrain data') });
}
