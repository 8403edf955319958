// The game's own styles build on the shell's, and come after them.
import '../ui/styles/shell.css';
import type { UiShell } from '../ui/UiShell.ts';
import type { Game } from './Game.ts';
import { GameGuide } from './guide/GameGuide.ts';
import { type CatchPortrait, GameHud } from './hud/GameHud.ts';
import type { MapTerrain } from './minimap/MapPainter.ts';
import { Minimap } from './minimap/Minimap.ts';

/** Gives the game its HUD, its map and its guide. Until then it runs without. */
export function openGameInterface(game: Game, ui: UiShell, terrain: MapTerrain, portrait?: CatchPortrait) {
  const hud = new GameHud(ui, game);
  hud.portrait = portrait;
  game.hud = hud;
  game.minimap = new Minimap(ui.hud, game, terrain);
  game.guide = new GameGuide(ui, game, game.minimap);
  ui.onReplayGuide = () => game.guide?.replay();
}
