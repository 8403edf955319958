/*
 * Stops pointer, context menu and some key events while they bubble through an interface element,
 * so listeners further up the page don't receive them.
 */
import { isEditableTarget } from './elements.ts';
import { uiKeyCodes } from './uiKeyCodes.ts';

const POINTER_EVENTS = ['pointerdown', 'mousedown', 'click', 'dblclick', 'wheel', 'touchstart'] as const;

/** Keeps what happens on an interface element from the game's input behind it. */
export function isolate(element: HTMLElement): void {
  for (const type of POINTER_EVENTS) {
    // Passive is possible because the handler never cancels the default action, so scrolling
    // needn't wait for it.
    element.addEventListener(type, event => event.stopPropagation(), { passive: true });
  }
  element.addEventListener('contextmenu', event => {
    event.stopPropagation();
    // Editable targets keep the browser's own context menu; elsewhere it is suppressed.
    if (!isEditableTarget(event.target)) event.preventDefault();
  });
  element.addEventListener('keydown', event => {
    if (uiKeyCodes.has(event.code) && event.target !== document.body) event.stopPropagation();
  });
}
