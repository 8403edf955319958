/*
 * Builds controls and folders into a body element and keeps them in a tree that can be refreshed
 * or reset as a whole. A new child puts its own element into the page while it is constructed, and
 * is then recorded in children, so both follow the order of the add calls. Folders are containers
 * themselves and nest to any depth. Whether something is shown is answered by asking up the same
 * tree.
 */
import { makeElement, uniqueId } from '../elements.ts';
import { iconSvg } from '../icons.ts';
import { translate } from '../translation.ts';
import { ButtonControl, type ButtonOptions } from './ButtonControl.ts';
import { ColorControl, type ColorOptions } from './ColorControl.ts';
import type { Bound, Control } from './Control.ts';
import type { ControlHost, ControlParent } from './ControlHost.ts';
import { InfoControl, type InfoOptions } from './InfoControl.ts';
import { PresetsControl, type PresetsOptions } from './PresetsControl.ts';
import { SelectControl, type SelectOptions } from './SelectControl.ts';
import { SliderControl, type SliderOptions } from './SliderControl.ts';
import { TimeOfDayControl, type TimeOfDayOptions } from './TimeOfDayControl.ts';
import { ToggleControl, type ToggleOptions } from './ToggleControl.ts';
import './ControlContainer.css';

export interface FolderOptions {
  readonly icon?: string;
  /** default true */
  readonly open?: boolean;
  readonly tooltip?: string;
}

/** What folders and tabs share: they make their controls and speak to all of them at once. */
export abstract class ControlContainer implements ControlParent {
  readonly ui: ControlHost;
  readonly parent?: ControlContainer;
  readonly children: (Control | Folder)[] = [];
  /**
   * Supplied by the subclass and not yet there while the base constructor runs. It has to exist
   * before the first child is added.
   */
  abstract readonly body: HTMLElement;

  constructor(ui: ControlHost, parent?: ControlContainer) {
    this.ui = ui;
    this.parent = parent;
  }

  abstract _isShown(): boolean;

  addFolder(title: string, options: FolderOptions = {}): Folder {
    // Folder extends this class and is declared below it; that works because the name is looked up
    // only when the method runs.
    return this._add(new Folder(this, title, options));
  }

  /**
   * T is inferred from the object, so a key that the object lacks is a compile error. The slider
   * itself receives just the object and a string.
   */
  addSlider<T extends object>(options: SliderOptions & Bound<T>): SliderControl {
    return this._add(new SliderControl(this, options));
  }

  addToggle<T extends object>(options: ToggleOptions & Bound<T>): ToggleControl {
    return this._add(new ToggleControl(this, options));
  }

  addSelect<T extends object, V>(options: SelectOptions<V> & Bound<T>): SelectControl<V> {
    return this._add(new SelectControl<V>(this, options));
  }

  addColor<T extends object>(options: ColorOptions & Bound<T>): ColorControl {
    return this._add(new ColorControl(this, options));
  }

  addButton(options: ButtonOptions): ButtonControl {
    return this._add(new ButtonControl(this, options));
  }

  addPresets(options: PresetsOptions): PresetsControl {
    return this._add(new PresetsControl(this, options));
  }

  addTimeOfDay<T extends object>(options: TimeOfDayOptions & Bound<T>): TimeOfDayControl {
    return this._add(new TimeOfDayControl(this, options));
  }

  addInfo<T extends object>(options: InfoOptions & Bound<T>): InfoControl {
    return this._add(new InfoControl(this, options));
  }

  /** Every control below, those of sub-folders in their place. */
  controls(): Control[] {
    // A body of a, a folder with b and c, then d gives a, b, c, d. The array is a new one, so
    // children added by a handler do not disturb a loop over it.
    return this.children.flatMap(child => (child instanceof Folder ? child.controls() : [child]));
  }

  refresh(): void {
    // Covers hidden controls as well, with no look at _isShown.
    for (const control of this.controls()) control.update();
  }

  reset(): void {
    // Each modified control calls its own onChange in turn, so early handlers run while later
    // controls still hold their old values.
    for (const control of this.controls()) control.reset();
  }

  _append(element: HTMLElement): void {
    this.body.append(element);
  }

  /**
   * The type parameter keeps the concrete class, which lets addSlider return a SliderControl
   * without a cast.
   */
  protected _add<C extends Control | Folder>(child: C): C {
    this.children.push(child);
    return child;
  }
}

export class Folder extends ControlContainer {
  label: string;
  isOpen: boolean;
  readonly el: HTMLElement;
  readonly head: HTMLElement;
  readonly wrap: HTMLElement;
  /**
   * Created as a field so that it is ready when the constructor puts it into the wrap.
   */
  readonly body = makeElement('div', 'qx-folder-body');
  private readonly _title: HTMLElement;

  constructor(parent: ControlContainer, title: string, { icon, open = true, tooltip }: FolderOptions) {
    super(parent.ui, parent);
    this.label = title;
    this.isOpen = open;
    this._title = makeElement('span', 'qx-folder-title', { text: title });
    // Ties the head to the part it opens through aria-controls.
    const id = uniqueId('qx-fb');
    this.head = makeElement('button', 'qx-folder-head', {
      type: 'button',
      'aria-controls': id,
      'data-tip': tooltip,
    });
    if (icon) this.head.append(makeElement('span', 'qx-folder-ico', { html: iconSvg(icon) }));
    this.head.append(this._title, makeElement('span', 'qx-folder-chev', { html: iconSvg('chevron-down') }));
    this.head.addEventListener('click', () => this.toggle());
    this.wrap = makeElement('div', 'qx-folder-wrap', { id }, this.body);
    const nested = parent instanceof Folder ? ' is-nested' : '';
    this.el = makeElement('section', `qx-folder${nested}`, {}, this.head, this.wrap);
    parent._append(this.el);
    // Comes last because setOpen needs el, head and wrap. Its refresh meets no children yet.
    this.setOpen(open);
  }

  setOpen(open: boolean): this {
    this.isOpen = open;
    this.el.classList.toggle('is-open', open);
    this.head.setAttribute('aria-expanded', String(open));
    // The content of a closed folder stays in the document, so inert must keep it out of the Tab
    // order.
    this.wrap.inert = !open;
    // Controls in a closed folder report that they are not shown, and a refresh that goes by this
    // passes them over. Opening therefore brings them up to date.
    if (open) this.refresh();
    return this;
  }

  open(): this {
    return this.setOpen(true);
  }

  close(): this {
    return this.setOpen(false);
  }

  toggle(): this {
    return this.setOpen(!this.isOpen);
  }

  setVisible(shown: boolean): this {
    this.el.hidden = !shown;
    return this;
  }

  setLabel(text: string): this {
    this.label = text;
    this._title.textContent = translate(text);
    return this;
  }

  _isShown(): boolean {
    // An open folder inside a closed one is not shown.
    return this.isOpen && !this.el.hidden && Boolean(this.parent?._isShown());
  }
}
