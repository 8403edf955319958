const LOCK_RETRIES = 4;
const LOCK_RETRY_DELAY = 300;

/** Keys whose default would scroll the page or move the focus out of the game. */
const KEPT_KEYS = new Set(['Space', 'ArrowUp', 'ArrowDown', 'Tab']);

/** What takes letters for itself; a colour field keeps the focus after a choice, and the player walks on. */
const TYPING = 'input:not([type=color]), select, textarea';

/** Turns keyboard, mouse, wheel and pointer-lock events into state that the game polls once a frame. */
export class Input {
  readonly dom: HTMLElement;
  /** Physical key codes held now, and those that went down since the last `endFrame`. */
  readonly keys = new Set<string>();
  readonly pressed = new Set<string>();
  readonly look = { x: 0, y: 0 };
  wheel = 0;
  mouseDown = false;
  rightDown = false;
  locked = false;
  enabled = true;
  private readonly _held = new Set<number>();
  /** Buttons that went down since the last `endFrame`, and those of them that are up again. */
  private readonly _clicked = new Set<number>();
  private readonly _lifted = new Set<number>();
  onLockFail: (() => void) | undefined;
  private _lockPending = false;
  private _lockRetries = 0;
  /** The player has had the mouse and let it go: the next click only takes it back. */
  private _letGo = false;

  constructor(dom: HTMLElement) {
    this.dom = dom;
    addEventListener('keydown', event => this._keyDown(event));
    addEventListener('keyup', event => this.keys.delete(event.code));
    addEventListener('blur', () => this._release());
    dom.addEventListener('mousedown', event => this._mouseButton(event, true));
    addEventListener('mouseup', event => this._mouseButton(event, false));
    dom.addEventListener('contextmenu', event => event.preventDefault());
    addEventListener('mousemove', event => {
      if (!this.locked && !this._held.size) return;
      this.look.x += event.movementX;
      this.look.y += event.movementY;
    });
    dom.addEventListener(
      'wheel',
      event => {
        this.wheel += Math.sign(event.deltaY);
        event.preventDefault();
      },
      { passive: false },
    );
    document.addEventListener('pointerlockchange', () => {
      const locked = document.pointerLockElement === dom;
      this._letGo = this.locked && !locked;
      this.locked = locked;
      if (locked) this._lockRetries = 0;
      this._lockPending = false;
    });
    document.addEventListener('pointerlockerror', () => this._lockError());
  }

  /** Whether a key is held. */
  down(code: string): boolean {
    return this.enabled && this.keys.has(code);
  }

  /** Whether a key went down since the last frame. */
  hit(code: string): boolean {
    return this.enabled && this.pressed.has(code);
  }

  /** As `hit`, and nobody else hears of the key in this frame: one press does one thing. */
  take(code: string): boolean {
    const wasHit = this.hit(code);
    this.pressed.delete(code);
    return wasHit;
  }

  /** Pointer movement in pixels since the last call. */
  consumeLook(): { x: number; y: number } {
    const { x, y } = this.look;
    this.look.x = 0;
    this.look.y = 0;
    return { x, y };
  }

  /** Wheel steps since the last call. */
  consumeWheel(): number {
    const steps = this.wheel;
    this.wheel = 0;
    return steps;
  }

  requestLock() {
    if (this.locked || this._lockPending) return;
    this._lockPending = true;
    // Older browsers return nothing; then only the document's events tell the outcome.
    const request: Promise<void> | undefined = this.dom.requestPointerLock();
    if (request) {
      request.catch(() => {
        this._lockPending = false;
      });
    } else this._lockPending = false;
  }

  endFrame() {
    this.pressed.clear();
    for (const button of this._lifted) this._setButton(button, false);
    this._clicked.clear();
    this._lifted.clear();
  }

  private _keyDown(event: KeyboardEvent) {
    if (event.target instanceof Element && event.target.matches(TYPING)) return;
    if (!this.keys.has(event.code)) this.pressed.add(event.code);
    this.keys.add(event.code);
    if (KEPT_KEYS.has(event.code)) event.preventDefault();
  }

  /** Whatever is let go over another window is not heard of here. */
  private _release() {
    this.keys.clear();
    for (const button of this._held) this._mouseButton({ button }, false);
  }

  /** A click that is shorter than a frame is held until the frame has seen it. */
  private _mouseButton({ button }: Pick<MouseEvent, 'button'>, held: boolean) {
    if (held) {
      this._held.add(button);
      if (this._letGo && button === 0) {
        this._letGo = false;
        return;
      }
      this._clicked.add(button);
      this._lifted.delete(button);
      this._setButton(button, true);
      return;
    }
    this._held.delete(button);
    if (this._clicked.has(button)) this._lifted.add(button);
    else this._setButton(button, false);
  }

  private _setButton(button: number, held: boolean) {
    if (button === 0) this.mouseDown = held;
    if (button === 2) this.rightDown = held;
  }

  private _lockError() {
    this._lockPending = false;
    this.locked = false;
    if (this._lockRetries < LOCK_RETRIES) {
      this._lockRetries++;
      setTimeout(() => this.requestLock(), LOCK_RETRY_DELAY);
    } else if (this.onLockFail) {
      this._lockRetries = 0;
      this.onLockFail();
    }
  }
}
