/*
 * Drives `Input` through synthetic DOM events and checks what a game loop would poll from it. A
 * test fires keyboard, mouse or pointer-lock events, reads the state, and calls `endFrame` where a
 * frame should pass. The order matters: `hit` and short clicks last until `endFrame`, while `down`
 * follows the events at once. Events go to the body, the canvas, the document or the window, since
 * `Input` listens in different places.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Input } from './Input.ts';

afterEach(() => {
  document.body.replaceChildren();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

function makeInput(): Input {
  const canvas = document.createElement('canvas');
  document.body.append(canvas);
  return new Input(canvas);
}

/**
 * Cancelable, or `defaultPrevented` would stay false; bubbling carries the event from its target
 * up to the window, where `Input` listens.
 */
function key(type: 'keydown' | 'keyup', code: string, target: EventTarget = document.body): KeyboardEvent {
  const event = new KeyboardEvent(type, { code, bubbles: true, cancelable: true });
  target.dispatchEvent(event);
  return event;
}

test('a held key hits once, however often the keyboard repeats it', () => {
  const input = makeInput();
  expect(key('keydown', 'Space').defaultPrevented).toBe(true);
  expect([input.hit('Space'), input.down('Space')]).toEqual([true, true]);
  input.endFrame();
  // No keyup came between, so the code is still in `keys` and does not enter `pressed` again.
  key('keydown', 'Space');
  expect([input.hit('Space'), input.down('Space')]).toEqual([false, true]);
  input.enabled = false;
  expect(input.down('Space')).toBe(false);
  input.enabled = true;
  key('keyup', 'Space');
  expect(input.down('Space')).toBe(false);
});

test('a click between two frames is seen by the next one, and one press is taken once', () => {
  const input = makeInput();
  input.dom.dispatchEvent(new MouseEvent('mousedown', { button: 0 }));
  dispatchEvent(new MouseEvent('mouseup', { button: 0 }));
  expect(input.mouseDown).toBe(true);
  // The button went up within the frame it went down in, so its release waits until here.
  input.endFrame();
  expect(input.mouseDown).toBe(false);
  input.dom.dispatchEvent(new MouseEvent('mousedown', { button: 0 }));
  input.endFrame();
  dispatchEvent(new MouseEvent('mouseup', { button: 0 }));
  expect(input.mouseDown).toBe(false);

  key('keydown', 'KeyE');
  expect([input.take('KeyE'), input.take('KeyE'), input.hit('KeyE')]).toEqual([true, false, false]);
});

test('losing the window drops held keys and buttons; typing in a field is not play', () => {
  const input = makeInput();
  key('keydown', 'KeyW');
  input.dom.dispatchEvent(new MouseEvent('mousedown', { button: 0 }));
  dispatchEvent(new Event('blur'));
  // Blur empties `keys` but leaves `pressed`, so a tap just before it still counts.
  expect([input.hit('KeyW'), input.down('KeyW')]).toEqual([true, false]);
  input.endFrame();
  expect(input.mouseDown).toBe(false);

  const field = document.createElement('input');
  document.body.append(field);
  key('keydown', 'KeyA', field);
  expect([input.hit('KeyA'), input.down('KeyA')]).toEqual([false, false]);
  field.type = 'color';
  key('keydown', 'KeyA', field);
  expect(input.down('KeyA')).toBe(true);
});

test('the pointer turns the view only while a button is held or the pointer is locked', () => {
  const input = makeInput();
  const move = () => dispatchEvent(new MouseEvent('mousemove', { movementX: 3, movementY: -2 }));
  move();
  expect(input.consumeLook()).toEqual({ x: 0, y: 0 });
  input.dom.dispatchEvent(new MouseEvent('mousedown', { button: 2 }));
  move();
  move();
  dispatchEvent(new MouseEvent('mouseup', { button: 2 }));
  move();
  // Two moves of (3, -2) add up; the third comes after the release and is dropped.
  expect(input.consumeLook()).toEqual({ x: 6, y: -4 });
  expect(input.consumeLook()).toEqual({ x: 0, y: 0 });
  // Only the sign of a step counts: 1 + 1 - 1 = 1.
  for (const deltaY of [120, 120, -3]) input.dom.dispatchEvent(new WheelEvent('wheel', { deltaY }));
  expect([input.consumeWheel(), input.consumeWheel()]).toEqual([1, 0]);
});

test('the click that takes the mouse back does nothing else', () => {
  const input = makeInput();
  const owner = vi.spyOn(document, 'pointerLockElement', 'get');
  const click = () => {
    input.dom.dispatchEvent(new MouseEvent('mousedown', { button: 0 }));
    dispatchEvent(new MouseEvent('mouseup', { button: 0 }));
    const seen = input.mouseDown;
    input.endFrame();
    return seen;
  };
  // With the lock gained, both clicks count; once it is lost, the first click is swallowed and
  // clears `_letGo`, so the second counts again.
  const clicks = [input.dom, null].map(element => {
    owner.mockReturnValue(element);
    document.dispatchEvent(new Event('pointerlockchange'));
    return [click(), click()];
  });
  expect(clicks).toEqual([
    [true, true],
    [false, true],
  ]);
});

test('the fifth lock error in a row is reported', () => {
  vi.useFakeTimers();
  const input = makeInput();
  const request = vi.spyOn(input.dom, 'requestPointerLock').mockImplementation(async () => {
    document.dispatchEvent(new Event('pointerlockerror'));
  });
  input.onLockFail = vi.fn();
  input.requestLock();
  // Tries fall at 0, 300, 600 and 900 ms; the fifth, at 1200, finds four retries spent and reports
  // instead of setting another timer.
  vi.advanceTimersByTime(1199);
  expect(request).toHaveBeenCalledTimes(4);
  expect(input.onLockFail).not.toHaveBeenCalled();
  vi.advanceTimersByTime(5000);
  expect(request).toHaveBeenCalledTimes(5);
  expect(input.onLockFail).toHaveBeenCalledTimes(1);
});
