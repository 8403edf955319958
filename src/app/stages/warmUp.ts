import { GPU } from '../../gpu/GPU.ts';
import type { App } from '../App.ts';

/** Two frames behind the loading screen: the first ones that the player sees must run smoothly. */
export async function warmUp(app: App) {
  for (let frame = 0; frame < 2; frame++) {
    app.frame(1 / 60);
    await GPU.requireDevice().queue.onSubmittedWorkDone();
  }
}
