import { makeElement } from '../elements.ts';

export interface TypedEntry {
  /** the value button that the field stands in for */
  readonly button: HTMLElement;
  readonly text: string;
  readonly decimal?: boolean;
  commit(text: string): void;
  /** the button is back; `refocus` after a key, not after a click elsewhere */
  done(refocus: boolean): void;
}

/** Replaces a value by a text field. Enter and leaving the field commit, Escape cancels. */
export function openTypedEntry({ button, text, decimal, commit, done }: TypedEntry): void {
  const field = makeElement('input', 'qx-value-input', {
    type: 'text',
    inputmode: decimal && 'decimal',
    spellcheck: 'false',
    autocomplete: 'off',
  });
  field.value = text;
  let open = true;
  const close = (save: boolean, refocus: boolean) => {
    if (!open) return;
    open = false;
    if (save) commit(field.value);
    field.replaceWith(button);
    done(refocus);
  };
  field.addEventListener('keydown', event => {
    event.stopPropagation();
    if (event.code === 'Enter' || event.code === 'NumpadEnter') close(true, true);
    else if (event.code === 'Escape') close(false, true);
  });
  field.addEventListener('blur', () => close(true, false));
  button.replaceWith(field);
  field.focus();
  field.select();
}
