const MIN_WIDTH = 1024;
const MIN_HEIGHT = 640;
/** Milliseconds after the last change of size: the window must not fight the hand that drags it. */
const PATIENCE = 250;

/** Gives a window that has become too small for the interface its least size back. */
export function keepWindowLarge() {
  let timer = 0;
  window.addEventListener('resize', () => {
    clearTimeout(timer);
    timer = window.setTimeout(() => {
      if (outerWidth >= MIN_WIDTH && outerHeight >= MIN_HEIGHT) return;
      // Only the game's own window obeys; a browser's tab stays as it is.
      window.resizeTo(Math.max(outerWidth, MIN_WIDTH), Math.max(outerHeight, MIN_HEIGHT));
    }, PATIENCE);
  });
}
