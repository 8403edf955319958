import { PerspectiveCamera, type Vector3 } from 'three';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { sharedUniforms } from '../gpu/frameBlock.ts';
import { standInGame } from '../testing/standInGame.ts';
import { testShell } from '../testing/testShell.ts';
import { findPart } from './elements.ts';
import { SettingsPanel } from './SettingsPanel.ts';
import type { UiShell } from './UiShell.ts';

let ui: UiShell;
let game: ReturnType<typeof standInGame>;
let panel: SettingsPanel;

beforeEach(() => {
  ui = testShell();
  game = standInGame();
  panel = new SettingsPanel(game, ui);
});

afterEach(() => ui.dispose());

/**
 * Looks through the controls of every tab for a label and takes the first match. It throws on an
 * unknown label, so a renamed control fails with its name.
 */
function control(label: string) {
  const found = [...ui.tabs.values()]
    .flatMap(tab => tab.controls())
    .find(candidate => candidate.label === label);
  if (!found) throw new Error(`no control ${label}`);
  return found;
}

test('choosing Calm calms wind, sea and foam', () => {
  findPart(control('Conditions').el, '.qx-chip').click();
  expect(game.fft.local).toMatchObject({ windSpeed: 3.5, fetch: 40 });
  expect(game.fft.foamBias.value).toBeCloseTo(0.497);
  expect(game.fft.foamDecay.value).toBeCloseTo(0.53);
  expect(game.shore.period.value).toBe(11);
  expect(sharedUniforms.windSpeed.value).toBe(3.5);
  expect(control('Wind speed').el.classList).toContain('is-modified');
});

test('wind and clarity reach every shader', () => {
  control('Wind direction').setValue(90);
  // An angle of 90° has to give the vector (0, 1). The distance is compared, as a cosine of 90° is
  // not exactly 0 in floating point.
  expect(sharedUniforms.windDir.value.distanceTo({ x: 0, y: 1 })).toBeCloseTo(0);
  control('Clarity').setValue(0.3);
  expect(sharedUniforms.waterAbsorption.value.x / 0.42).toBeCloseTo(1.933, 3);
  expect(sharedUniforms.waterScattering.value.x / 0.012).toBeCloseTo(11.11, 2);
});

test('time, exposure and anti-aliasing', () => {
  control('Advance time').setValue(true);
  expect(game.settings.timeSpeed).toBe(0.05);
  expect(control('Time speed').el.hidden).toBe(false);
  // Acts like a key that stops time: the setting changes behind the panel, which learns of it
  // through `followClock`.
  game.settings.timeSpeed = 0;
  panel.followClock();
  expect(control('Time speed').el.hidden).toBe(true);
  control('Exposure').setValue(1);
  // Twice the start value of 0.55: the control holds a step relative to it, not the exposure
  // itself.
  expect(game.settings.exposure).toBeCloseTo(1.1);
  control('Anti-aliasing').setValue(0);
  // Turning it off must leave the jitter phases at 4; only the choice of 8 below changes both.
  expect(game.post).toMatchObject({ aaMode: 'none', taau: { jitterPhaseOverride: 4 } });
  control('Anti-aliasing').setValue(8);
  expect(game.post).toMatchObject({ aaMode: 'taa', taau: { jitterPhaseOverride: 8 } });
});

test('the boat camera can be chosen after the player has switched it by key', () => {
  const { el } = control('Boat camera');
  // The control is not told of this change. The click then picks what it may still show as chosen,
  // and must write 'third' all the same.
  game.player.camMode = 'first';
  findPart(el, '.qx-seg-btn:last-child').click();
  expect(game.player.camMode).toBe('third');
});

test('what is not there has no controls', () => {
  // The shell from `beforeEach` goes first, and the new one takes its variable so that `afterEach`
  // disposes of it.
  ui.dispose();
  ui = testShell();
  const { settings, toggleFreeCam, setRenderScale } = game;
  const bare = { settings, toggleFreeCam, setRenderScale, camera: new PerspectiveCamera(), freeCam: false };
  // The update runs too, since it must cope without a player, a boat or post-processing.
  new SettingsPanel(bare, ui).update();
  expect([...ui.tabs.keys()]).toEqual(['sky', 'camera', 'performance']);
});

test('the HUD tells how the player fares', () => {
  const shown = (selector: string) => findPart(ui.root, selector).textContent;
  game.player.mode = 'swim';
  // Exactly on the limit: 0.3 of water above the camera is not more than 0.3, so this still counts
  // as swimming.
  game.camera.position.y = -0.3;
  panel.update();
  expect(shown('.qx-mode')).toBe('Swimming');
  expect(findPart(ui.root, '.qx-depth').classList).not.toContain('is-on');
  game.camera.position.y = -4.2;
  panel.update();
  expect([shown('.qx-mode'), shown('.qx-depth b')]).toEqual(['Diving', '4.2']);

  game.player.mode = 'boat';
  // 5 × 1.94384 is 9.72 knots, shown as 9.7, and a bow along +x is east, 090°.
  game.boatCtl.speed = 5;
  game.boatCtl.forward = (out: Vector3) => out.set(1, 0, 0);
  panel.update();
  expect([shown('.qx-speed'), shown('.qx-heading')]).toEqual(['9.7', '090°']);

  game.freeCam = true;
  panel.update();
  // The key cap F and the word Walk are read as one text. The player's mode is still 'boat', yet
  // the free camera goes first.
  expect([shown('.qx-mode'), shown('.qx-prompt')]).toEqual(['Free camera', 'FWalk']);
  expect(findPart(ui.root, '.qx-boat').classList).not.toContain('is-on');
});
