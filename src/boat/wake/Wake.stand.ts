import { sharedUniforms } from '../../gpu/frameBlock.ts';
import { GPU } from '../../gpu/GPU.ts';
import type { Stand } from '../../testing/Stand.ts';

const DT = 1 / 30;
/** Seconds under way before the pictures, and those of them in which spray flies too. */
const WAY = 6;
const SPRAY_TIME = 1.2;
const THROTTLE = 0.78;
/** Of the pictures: the surf must stand as high as when the boat was set on it. */
const TIME = 1000;

/** The boat at 8 m/s with the wake of the last seconds. She heads for +z over waves that stand still. */
export default {
  water: true,
  terrain: true,
  boat: true,
  at: [30, 150],
  size: 24,
  lookAt: [0, 0.5, -12],
  async place({ need, spot }) {
    const boat = need('boatCtl');
    const [query, wake, boatSpray, spray] = [need('query'), need('wake'), need('boatSpray'), need('spray')];
    need('fft').update(DT);
    boat.position.set(spot.x, 0, spot.z - 8 * WAY);
    boat.velocity.set(0, 0, 8);
    boat.driven = true;
    sharedUniforms.time.value = TIME - WAY;
    for (let left = WAY; left > 0; left -= DT) {
      GPU.beginFrame();
      sharedUniforms.time.value += DT;
      sharedUniforms.dt.value = DT;
      boat.throttle = THROTTLE;
      boat.update(DT);
      boat.queueQueries();
      query.update();
      wake.update(DT);
      if (left < SPRAY_TIME) {
        boatSpray.update(DT);
        spray.update();
      }
      GPU.submit();
      await GPU.requireDevice().queue.onSubmittedWorkDone();
    }
    return undefined;
  },
} satisfies Stand;
