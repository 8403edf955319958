import { UiShell } from '../ui/UiShell.ts';

/** A fresh English interface on an empty page. */
export function testShell(): UiShell {
  localStorage.clear();
  localStorage.setItem('saltmere.settings.language', 'en');
  document.body.replaceChildren();
  return new UiShell();
}

/** A key press as the browser sends it; answers whether its default action stays. */
export function press(
  code: string,
  target: EventTarget = document.body,
  init: KeyboardEventInit = {},
): boolean {
  return target.dispatchEvent(
    new KeyboardEvent('keydown', { code, key: code, bubbles: true, cancelable: true, ...init }),
  );
}
