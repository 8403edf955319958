/** The mouse, for something that lies over the view: taken from the element that has locked it, if any has. */
export class BorrowedMouse {
  private _owner: Element | null = null;

  take(): void {
    if (!document.pointerLockElement) return;
    this._owner = document.pointerLockElement;
    document.exitPointerLock();
  }

  /** Who had it gets it back at once: a click to take it would cast. */
  giveBack(): void {
    const owner = this._owner;
    this._owner = null;
    // The browser may refuse; a click on the view then takes the mouse, as always.
    if (owner) Promise.resolve(owner.requestPointerLock()).catch(() => {});
  }
}
