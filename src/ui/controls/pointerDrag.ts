import type { ControlHost } from './ControlHost.ts';

export interface PointerDrag {
  /** where the drag may begin */
  readonly handle: HTMLElement | SVGElement;
  /** the element that shows `is-dragging` */
  readonly shown: HTMLElement;
  readonly ui: ControlHost;
  enabled(): boolean;
  start(event: PointerEvent): void;
  move(event: PointerEvent): void;
  /** may fail without harm */
  end(): void;
}

/** Follows one primary-button drag at a time, also outside the handle. */
export function pointerDrag(drag: PointerDrag): void {
  const handle: HTMLElement | SVGElement = drag.handle;
  let pointer: number | undefined;

  const move = (event: Event) => {
    if (event instanceof PointerEvent && event.pointerId === pointer) drag.move(event);
  };
  const end = (event: Event) => {
    if (!(event instanceof PointerEvent) || event.pointerId !== pointer) return;
    pointer = undefined;
    handle.removeEventListener('pointermove', move);
    handle.removeEventListener('pointerup', end);
    handle.removeEventListener('pointercancel', end);
    drag.shown.classList.remove('is-dragging');
    drag.ui._dragEnd();
    try {
      drag.end();
    } catch (error) {
      console.error(error);
    }
  };
  handle.addEventListener('pointerdown', event => {
    if (!(event instanceof PointerEvent) || event.button !== 0) return;
    if (pointer !== undefined || !drag.enabled()) return;
    event.preventDefault();
    pointer = event.pointerId;
    try {
      handle.setPointerCapture(pointer);
    } catch {
      // the drag then ends at the handle's edge
    }
    drag.shown.classList.add('is-dragging');
    drag.ui._dragStart();
    handle.addEventListener('pointermove', move);
    handle.addEventListener('pointerup', end);
    handle.addEventListener('pointercancel', end);
    drag.start(event);
  });
}
