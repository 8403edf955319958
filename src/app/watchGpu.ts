import { GPU } from '../gpu/GPU.ts';
import { translate } from '../ui/translation.ts';
import type { UiShell } from '../ui/UiShell.ts';

/** When the graphics card stopped last, and when the page last started itself anew (ms of the wall clock). */
const LOST_AT = 'saltmere.gpuLostAt';
const RESTARTED_AT = 'saltmere.restartedAt';
/** A card that fails again within this time (ms) can't bear the game; a slow start takes minutes of it. */
const SOON = 600_000;
/** The browser needs a moment to start its GPU process anew. */
const RELOAD_DELAY = 1800;

type Screen = Pick<UiShell, 'setLoadingError' | 'showRestart'>;

/** A lost GPU leaves the world white for good: the page starts once more, and the game goes on from its save. */
export function watchGpu(screen: Screen, reload?: () => void) {
  GPU.onLost = () => {
    restartOnce(screen, '', reload);
    sessionStorage.setItem(LOST_AT, String(Date.now()));
  };
}

/** A GPU that failed often works after a restart; when it fails again soon, the screen tells why. */
export function restartOnce(screen: Screen, reason: string, reload = () => location.reload()) {
  if (!isRecent(RESTARTED_AT)) {
    sessionStorage.setItem(RESTARTED_AT, String(Date.now()));
    screen.showRestart();
    setTimeout(reload, RELOAD_DELAY);
    return;
  }
  // After two resets the browser denies the page its card until it is started anew itself: that there is none
  // would be the lesser truth.
  const stopped =
    'The graphics card stopped twice in a short time. Your game is saved: close it and start it again.';
  screen.setLoadingError(!reason || isRecent(LOST_AT) ? translate(stopped) : reason);
}

function isRecent(event: string): boolean {
  return Date.now() - Number(sessionStorage.getItem(event)) < SOON;
}
