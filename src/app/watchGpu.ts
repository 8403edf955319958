import { GPU } from '../gpu/GPU.ts';
import { translate } from '../ui/translation.ts';
import type { UiShell } from '../ui/UiShell.ts';

/** When the graphics card stopped last, in milliseconds of the wall clock. */
const LOST_AT = 'saltmere.gpuLostAt';
/** A card that stops again within this time (ms) can't bear the game. */
const SOON = 120_000;
/** The browser needs a moment to start its GPU process anew. */
export const RELOAD_DELAY = 1800;

/** A lost GPU leaves the world white for good: the page starts once more, and the game goes on from its save. */
export function watchGpu(
  shell: Pick<UiShell, 'setLoadingError' | 'showRestart'>,
  reload = () => location.reload(),
) {
  GPU.onLost = () => {
    const isAgain = Date.now() - Number(sessionStorage.getItem(LOST_AT)) < SOON;
    if (isAgain) {
      shell.setLoadingError(
        translate('The graphics card stopped twice in a short time. Your game is saved.'),
      );
      return;
    }
    sessionStorage.setItem(LOST_AT, String(Date.now()));
    shell.showRestart();
    setTimeout(reload, RELOAD_DELAY);
  };
}
