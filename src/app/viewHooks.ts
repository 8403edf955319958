import { Vector3 } from 'three';
import type { App } from './App.ts';
import { findView, VIEWS, type View } from './views.ts';

const position = new Vector3();
const forward = new Vector3();

/** Lets a developer list, read and visit views from the page's console. */
export function installViewHooks(app: App) {
  window.__views = Object.keys(VIEWS);
  window.__pose = () => describePose(app);
  window.__view = name => (visitView(app, name) ? name : 'unknown view');
}

/** The camera's place in the form of a row of `VIEWS`. */
function describePose({ camera, settings }: App): string {
  const { x, y, z } = camera.position;
  camera.getWorldDirection(forward);
  const yaw = Math.atan2(-forward.x, -forward.z);
  return JSON.stringify({
    p: [x, y, z].map(round),
    yaw: round(yaw),
    pitch: round(Math.asin(forward.y)),
    time: round(settings.timeOfDay),
  });
}

function round(value: number): number {
  return Math.round(value * 100) / 100;
}

/** Moves the free camera to a view, at the view's hour. False when there is no view of that name. */
export function visitView(app: App, name: string): boolean {
  const view = findView(name);
  if (view) goToView(app, view);
  return view !== undefined;
}

export function goToView(app: App, view: View) {
  if (view.time !== undefined) app.settings.timeOfDay = view.time;
  app.setFreeCam(true);
  app.fly.setPose(position.set(...view.p), view.yaw, view.pitch);
  app.fly.velocity.set(0, 0, 0);
}
