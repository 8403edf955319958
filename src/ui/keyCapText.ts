import { getLanguage, translate } from './translation.ts';

const MOUSE_BUTTONS = new Set(['LMB', 'RMB', 'MMB']);

/** A key cap's text: in Chinese the mouse buttons go by name, other keys stay as written. */
export function keyCapText(key: string): string {
  return getLanguage() === 'zh' && MOUSE_BUTTONS.has(key) ? translate(key) : key;
}
