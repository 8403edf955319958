import { standInGame } from '../../src/testing/standInGame.ts';
import { SettingsPanel } from '../../src/ui/SettingsPanel.ts';
import { UiShell } from '../../src/ui/UiShell.ts';

// The whole interface on a page of its own, without GPU or game. `__scene` shows one of its states.

const ui = new UiShell();
const game = standInGame();
const panel = new SettingsPanel(game, ui);

let frame = 0;
setInterval(() => {
  frame++;
  game.fps = 58 + 3 * Math.sin(frame / 30);
  panel.update((frame % 47 === 0 ? 1.7 : 1) / game.fps);
}, 16);

const tabScenes = Object.fromEntries(
  [...ui.tabs.keys()].map(id => [
    id,
    () => {
      ui.selectTab(id, false);
      ui.togglePanel(true);
    },
  ]),
);

const scenes: Readonly<Record<string, () => void>> = {
  ...tabScenes,
  play: () => {
    ui.toast('Time running', 60_000);
    ui.toast('Mouse lock failed — click the view to look around', 60_000);
  },
  boat: () => {
    game.player.mode = 'boat';
    game.player.prompt = { key: 'E', text: 'Leave helm   ·   V  camera' };
  },
  diving: () => {
    game.player.mode = 'swim';
    game.player.prompt = null;
    game.camera.position.y = -4.2;
  },
  start: () => void ui.showStartOverlay(),
  help: () => void ui.toggleHelp(true),
  photo: () => ui.setPhotoMode(true),
  menu: () => {
    tabScenes.performance?.();
    setTimeout(() => document.querySelector<HTMLElement>('.qx-dd')?.click(), 500);
  },
};

Object.assign(window, { __ui: ui, __panel: panel, __scene: (name: string) => scenes[name]?.() });
