/** An element that is set every frame. What has not changed is not written, or the browser would lay out anew. */
export class LiveElement<E extends HTMLElement = HTMLElement> {
  private readonly _written = new Map<string, string | number | boolean>();

  constructor(readonly el: E) {}

  text(text: string): void {
    if (this._changes('text', text)) this.el.textContent = text;
  }

  /** Writes a number with so many decimals, and its unit. */
  number(value: number, decimals = 0, unit = ''): void {
    const scale = 10 ** decimals;
    if (this._changes('text', Math.round(value * scale) / scale)) {
      this.el.textContent = `${value.toFixed(decimals)}${unit}`;
    }
  }

  style(property: 'left' | 'width' | 'height' | 'rotate' | 'scale', value: number, unit = ''): void {
    const rounded = Math.round(value * 1e4) / 1e4;
    if (this._changes(property, rounded)) this.el.style.setProperty(property, `${rounded}${unit}`);
  }

  /** Pixels from where the layout puts it. */
  move(x: number, y: number): void {
    const left = Math.round(x * 10) / 10;
    const top = Math.round(y * 10) / 10;
    const movesAside = this._changes('x', left);
    if (this._changes('y', top) || movesAside) this.el.style.translate = `${left}px ${top}px`;
  }

  toggle(className: string, on: boolean): void {
    if (this._changes(className, on)) this.el.classList.toggle(className, on);
  }

  private _changes(name: string, value: string | number | boolean): boolean {
    if (this._written.get(name) === value) return false;
    this._written.set(name, value);
    return true;
  }
}
