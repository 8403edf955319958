/*
 * Drives the controls through a real shell in the DOM: clicks, keys and pointer events go in, and
 * bound objects, displayed text and classes are checked. Each test gets a fresh shell with one
 * open folder, torn down afterwards. The helpers `type` and `drag` hold the event sequences the
 * controls expect, and several tests build on the state left by their own earlier steps.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { press, testShell } from '../../testing/testShell.ts';
import { findPart } from '../elements.ts';
import type { UiShell } from '../UiShell.ts';
import type { Folder } from './ControlContainer.ts';

let ui: UiShell;
let folder: Folder;

beforeEach(() => {
  ui = testShell();
  folder = ui.addTab('test').addFolder('Test');
  ui.togglePanel(true);
});

afterEach(() => {
  ui.dispose();
  vi.restoreAllMocks();
});

/**
 * The click swaps the value button for a text field, so the field can be looked up only
 * afterwards. Any other key than Enter, such as Escape, can be passed to end the entry.
 */
function type(control: { el: HTMLElement }, text: string, key = 'Enter') {
  findPart(control.el, '.qx-value').click();
  const field = findPart<HTMLInputElement>(control.el, 'input');
  field.value = text;
  press(key, field);
}

/**
 * The first step presses and the later ones move. All events share one pointer id, because a drag
 * ignores other pointers. They are sent to the handle itself, so the drag works without pointer
 * capture. The release carries no position and moves nothing.
 */
function drag(el: Element, steps: readonly (readonly [x: number, shift: boolean])[]) {
  steps.forEach(([clientX, shiftKey], i) => {
    const init = { clientX, shiftKey, pointerId: 7, button: 0, bubbles: true, cancelable: true };
    el.dispatchEvent(new PointerEvent(i ? 'pointermove' : 'pointerdown', init));
  });
  el.dispatchEvent(new PointerEvent('pointerup', { pointerId: 7, bubbles: true }));
}

test('a logarithmic slider moves evenly in ratios', () => {
  const state = { fetch: 120 };
  const slider = folder.addSlider({ object: state, key: 'fetch', min: 5, max: 2000, log: true, unit: 'km' });
  // ln(120 / 5) / ln(2000 / 5) = 3.178 / 5.991, or 53.043% of the track.
  expect(Number.parseFloat(findPart(slider.el, '.qx-slider-thumb').style.left)).toBeCloseTo(53.043, 2);
  expect(findPart(slider.el, '.qx-value').textContent).toBe('120km');
  press('ArrowRight', slider.track);
  // One key press covers a hundredth of the track, a factor of 400 ** 0.01 = 1.0617.
  expect(state.fetch).toBeCloseTo(127.41, 2);
  state.fetch = 120;
  press('ArrowRight', slider.track, { shiftKey: true });
  // With Shift it is a tenth of the track: 120 * 400 ** 0.1 = 218.468.
  expect(state.fetch).toBeCloseTo(218.468, 2);
  press('Home', slider.track);
  expect(state.fetch).toBe(5);
});

test('a stepped slider keeps to its steps, however the value comes', () => {
  const slider = folder.addSlider({ value: 7, min: 0.5, max: 30, step: 0.1 });
  press('ArrowRight', slider.track);
  expect(slider.value).toBe(7.1);
  // The cases run on one slider in order: "99" is held to the maximum of 30, and "fast" is no
  // number, so that 30 remains.
  for (const [typed, value] of [
    ['1,5', 1.5],
    ['2.04 m', 2],
    ['99', 30],
    ['fast', 30],
  ] as const) {
    type(slider, typed);
    expect(slider.value).toBe(value);
  }
  type(slider, '12', 'Escape');
  expect(slider.value).toBe(30);
  const twoSided = folder.addSlider({ value: 0, min: -3, max: 3, step: 0.1 });
  // Typed with the typographic minus sign, which is also the one displayed.
  type(twoSided, '−1.5');
  expect(twoSided.value).toBe(-1.5);
  expect(findPart(twoSided.el, '.qx-value').textContent).toBe('−1.5');
  // The fill spans from the value to zero: -1.5 lies at 1.5 / 6 of the range and zero at 3 / 6, so
  // both figures are 25%.
  expect(findPart(twoSided.el, '.qx-slider-fill').style).toMatchObject({ left: '25%', width: '25%' });
});

test('Shift slows a drag from where it is', () => {
  const slider = folder.addSlider({ value: 0, max: 100 });
  const { left, width } = findPart(slider.el, '.qx-slider-rail').getBoundingClientRect();
  const finished = vi.spyOn(ui, '_dragEnd');
  // The third step repeats the position with Shift down, so the slow part starts at 40. The last
  // half of the width then counts a tenth, adding 5 instead of 50.
  drag(slider.track, [
    [left + 0.2 * width, false],
    [left + 0.4 * width, false],
    [left + 0.4 * width, true],
    [left + 0.9 * width, true],
  ]);
  expect(slider.value).toBeCloseTo(45, 1);
  expect(finished).toHaveBeenCalledOnce();
});

test('a reset goes back to the start once, and tells the game', () => {
  const onChange = vi.fn();
  const slider = folder.addSlider({ value: 0.5, onChange });
  slider.reset();
  // The value is still the initial one, so this reset has nothing to report.
  expect(onChange).not.toHaveBeenCalled();
  slider.value = 0.8;
  expect(slider.el.classList).toContain('is-modified');
  findPart(slider.el, '.qx-reset').click();
  expect(onChange.mock.calls.map(([value]) => value)).toEqual([0.8, 0.5]);
  expect(slider.el.classList).not.toContain('is-modified');
});

test('a failing handler is reported, and the value stays', () => {
  // The mock also keeps the expected error out of the test output.
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  const toggle = folder.addToggle({
    label: 'Shadows',
    value: false,
    onChange: () => {
      throw new Error('no');
    },
  });
  toggle.el.click();
  expect(toggle.value).toBe(true);
  expect(report).toHaveBeenCalledWith('[UI] onChange failed for "Shadows"', expect.any(Error));
});

test('up to four options stand side by side, more open a menu', () => {
  // The bound string "4" still selects the numeric option 4. The arrow key then goes from the last
  // option round to the first and writes the number 1.
  const state = { size: '4' as string | number };
  const four = folder.addSelect({ object: state, key: 'size', options: [1, 2, 3, 4] });
  expect(findPart(four.el, '.qx-seg-btn.is-active').textContent).toBe('4');
  press('ArrowRight', findPart(four.el, '.qx-seg'));
  expect(state.size).toBe(1);

  // 9 is not among the options, yet the button shows it until one is picked.
  const five = folder.addSelect({ value: 9, options: [1, 2, 3, 4, 5] });
  const button = findPart(five.el, '.qx-dd');
  expect(button.textContent).toBe('9');
  button.click();
  ui._menu?.querySelectorAll('button')[2]?.click();
  expect(five.value).toBe(3);
  expect(ui._menu).toBeUndefined();
  // The first click opens the menu again and the second closes it.
  button.click();
  button.click();
  expect(ui._menu).toBeUndefined();
});

test('a colour keeps the form it is bound in', () => {
  const state = { bits: 0x102030, text: '#abc', parts: { r: 1, g: 0, b: 0 } };
  const bits = folder.addColor({ object: state, key: 'bits' });
  const text = folder.addColor({ object: state, key: 'text' });
  const parts = folder.addColor({ object: state, key: 'parts' });
  expect([bits.hex, text.hex, parts.hex]).toEqual(['#102030', '#aabbcc', '#ff0000']);
  // Assigning a hex string writes back a number to `bits` and an object with channels from 0 to 1
  // to `parts`.
  bits.value = '#ffffff';
  parts.value = '#0000ff';
  expect(state).toMatchObject({ bits: 0xffffff, parts: { r: 0, g: 0, b: 1 } });
});

test.each([
  [1234567, '1,234,567'],
  [Math.PI, '3.14'],
  ['', '—'],
])('an info row writes %j as %s', (value, text) => {
  expect(findPart(folder.addInfo({ get: () => value }).el, '.qx-info-value').textContent).toBe(text);
});

test('the hour can be typed, stepped and dragged', () => {
  const state = { hour: 16.2 };
  const time = folder.addTimeOfDay({ object: state, key: 'hour' });
  // Each case starts from the hour left by the one before, so "noon", which is refused, keeps the
  // 21 that -3 wrapped to.
  for (const [typed, hour] of [
    ['6h30', 6.5],
    ['7:75', 8.25],
    ['25', 1],
    ['-3', 21],
    ['noon', 21],
  ] as const) {
    type(time, typed);
    expect(state.hour).toBe(hour);
  }
  state.hour = 1;
  press('PageDown', findPart<SVGElement>(time.el, '.qx-tod-svg'));
  expect(state.hour).toBe(22);
  const track = findPart(time.el, '.qx-tod-track');
  // A press and release suffices, as the press already sets the hour. The point 50 pixels past the
  // end is held to the bar and gives 23:59, not 00:00.
  drag(track, [[track.getBoundingClientRect().right + 50, false]]);
  expect(findPart(time.el, '.qx-clock').textContent).toBe('23:59');
});

test('only controls that can be seen are polled', () => {
  const state = { value: 0.2 };
  const slider = folder.addSlider({ object: state, key: 'value' });
  expect(slider._isShown()).toBe(true);
  folder.close();
  expect(slider._isShown()).toBe(false);
  // Changed while the folder is closed, so the text checked below shows that opening it catches
  // up.
  state.value = 0.7;
  folder.open();
  expect(findPart(slider.el, '.qx-value').textContent).toBe('0.700');
  ui.setPhotoMode(true);
  expect(slider._isShown()).toBe(false);
});
