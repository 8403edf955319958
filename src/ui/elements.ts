import { translate, translateHtml } from './translation.ts';

export type Attributes = Readonly<Record<string, string | number | boolean | null | undefined>>;

/**
 * Every interface element is made here. `text` and `html` are given in English and written in the
 * player's language; an absent or false attribute is left out, a true one is written empty.
 */
export function makeElement<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  className?: string,
  attributes: Attributes = {},
  ...children: readonly Node[]
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  if (className) element.className = className;
  for (const [name, value] of Object.entries(attributes)) {
    if (value === undefined || value === null || value === false) continue;
    if (name === 'html') element.innerHTML = String(translateHtml(value));
    else if (name === 'text') element.textContent = String(translate(value));
    else element.setAttribute(name, value === true ? '' : String(value));
  }
  element.append(...children);
  return element;
}

/** An element that the owner's own markup is known to hold. */
export function findPart<E extends Element = HTMLElement>(owner: ParentNode, selector: string): E {
  const part = owner.querySelector<E>(selector);
  if (!part) throw new Error(`Interface: no element ${selector}`);
  return part;
}

const ENTITIES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

export function escapeHtml(value: unknown): string {
  return String(value ?? '').replace(/[&<>"']/g, character => ENTITIES[character] ?? character);
}

let lastId = 0;

export function uniqueId(prefix = 'qx'): string {
  return `${prefix}-${++lastId}`;
}

const UNTYPED_INPUTS = /^(checkbox|radio|range|button|color|submit|reset)$/i;

/** Whether the element takes typed text, so that its keys belong to it alone. */
export function isEditableTarget(element: EventTarget | null | undefined): boolean {
  if (!(element instanceof HTMLElement)) return false;
  if (element instanceof HTMLInputElement) return !UNTYPED_INPUTS.test(element.type);
  return (
    element.isContentEditable ||
    element instanceof HTMLTextAreaElement ||
    element instanceof HTMLSelectElement
  );
}

/** Takes the focus from whatever inside the element has it. */
export function blurWithin(element: Element): void {
  const focused = document.activeElement;
  if (focused instanceof HTMLElement && element.contains(focused)) focused.blur();
}

/** Starts a one-shot animation class again, also while it still runs. */
export function restartAnimation(element: HTMLElement, className: string): void {
  element.classList.remove(className);
  void element.offsetWidth;
  element.classList.add(className);
}
