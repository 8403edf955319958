import type { InteractionPrompt } from '../../src/player/PlayerController.ts';
import { standInGame } from '../../src/testing/standInGame.ts';
import { SettingsPanel } from '../../src/ui/SettingsPanel.ts';
import { UiShell } from '../../src/ui/UiShell.ts';
import { startGame } from './gameScenes.ts';

// The whole interface on a page of its own, without GPU or game. `__scene` shows one of its states.

const ui = new UiShell();
const game = standInGame();
const panel = new SettingsPanel(game, ui);
const fishing = startGame(ui);

let frame = 0;
/** Of a player whom the scene has put somewhere else. */
let prompt: InteractionPrompt | null = null;
setInterval(() => {
  frame++;
  game.fps = 58 + 3 * Math.sin(frame / 30);
  fishing.update(1 / 60);
  Object.assign(game.player, { mode: fishing.player.mode, prompt: fishing.player.prompt ?? prompt });
  game.frameMs = ((frame % 47 === 0 ? 1.7 : 1) * 1000) / game.fps;
  panel.update();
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
  ...fishing.scenes,
  play: () => {
    ui.toast('Time running', 60_000);
    ui.toast('Mouse lock failed — click the view to look around', 60_000);
  },
  boat: () => {
    fishing.player.mode = 'boat';
    prompt = { key: 'E', text: 'Leave helm   ·   V  camera' };
  },
  diving: () => {
    fishing.player.mode = 'swim';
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

/** Fails for a state that nobody has set up: its picture would show another. */
function showScene(name: string) {
  if (!Object.hasOwn(scenes, name)) throw new Error(`The interface has no state ${name}.`);
  scenes[name]();
}

Object.assign(window, { __ui: ui, __panel: panel, __scene: showScene });
