/*
 * Sets up a test game behind the real interface and offers named scenes that bring it into one
 * state each. All scenes change the same game, player and fight, and none undoes what another did,
 * so each expects a freshly loaded page. The caller runs a scene once and then calls `update` for
 * every frame. The fight scenes stop the clock there, while the others let the game run on.
 */
import { FishFight } from '../../src/game/FishFight.ts';
import type { CatchRecord } from '../../src/game/GameState.ts';
import { openGameInterface } from '../../src/game/openGameInterface.ts';
import type { SpeciesKey } from '../../src/game/species.ts';
import { createTestGame } from '../../src/game/testGame.ts';
import { TerrainData } from '../../src/terrain/TerrainData.ts';
import type { UiShell } from '../../src/ui/UiShell.ts';

/** The coast alone tells enough of the island for a small map. */
function plainIsland(): TerrainData {
  const island = new TerrainData(7, { grow: false });
  // 256 samples, 8 apart, span 2048 each way.
  const [res, texel] = [256, 8];
  const heights = new Float32Array(res ** 2);
  for (let i = 0; i < heights.length; i++) {
    // Samples sit in the middle of their cells: the first lies 4 from the origin, the next 12.
    const x = island.origin + ((i % res) + 0.5) * texel;
    const z = island.origin + (Math.floor(i / res) + 0.5) * texel;
    const { d } = island.coastDistance(x, z);
    // `d` is negative on land: -50 gives a height of 6, while 50 gives -4.5, below the water.
    heights[i] = (d < 0 ? -0.12 : -0.09) * d;
  }
  // The grid replaces the island's own fields, while its methods stay and work on the new ones.
  return Object.assign(island, { res, texel, heights, rock: new Float32Array(res ** 2) });
}

/**
 * The order matters, since `earn` cooks the fish at index 3, the red snapper. The grunt comes
 * twice, with different weights.
 */
const HOLD: readonly (readonly [SpeciesKey, number])[] = [
  ['grunt', 0.95],
  ['sergeant', 0.31],
  ['jack', 6.4],
  ['redSnapper', 4.18],
  ['parrot', 2.05],
  ['yellowtail', 1.2],
  ['grunt', 1.12],
];

/** A game under way behind the interface, and the states in which a picture may show it. */
export function startGame(ui: UiShell) {
  // Stored before the game is made, so that whatever reads it at the start finds the intro marked
  // as done.
  localStorage.setItem('saltmere.guide', '{"intro":true}');
  const test = createTestGame();
  const { game, state, player, joe, marta } = test;
  const fight = new FishFight({ species: 'jack', kg: 6, distance: 23.4 });
  openGameInterface(game, ui, plainIsland());
  player.position.set(55, 2, -52);
  game.world.camera.position.copy(player.position);
  game.world.camera.rotation.y = Math.PI;
  let isHeld = false;

  // Adds the whole hold again at each call, so a scene calls it just once. Achievements are
  // checked after the new values are in, and listeners hear of it all last.
  const earn = () => {
    for (const [species, kg] of HOLD) state.addFish(species, kg);
    state.inventory[3].cooked = true;
    Object.assign(state, {
      money: 1250,
      day: 4,
      reputation: 640,
      fishRun: { species: 'mahi', mult: 2.7 },
      legendary: { species: 'sailfish', duration: 900 },
      dailyQuest: { species: 'redSnapper', minKg: 3.75, mult: 1.5, premium: true, done: false },
      friends: { joe: { points: 7 }, marta: { points: 5 } },
    });
    state.checkAchievements();
    state.visit(64, 30);
    state.emit();
  };
  // A scene names only the fields in which its catch differs from this one.
  const card = (change: Partial<CatchRecord> = {}) => {
    earn();
    const fish: CatchRecord = {
      species: 'redSnapper',
      kg: 4.18,
      cm: 63,
      value: 75,
      newSpecies: true,
      record: false,
      prevBestKg: 0,
      prevBestCm: 0,
      kept: true,
    };
    game.hud?.showCatch({ ...fish, ...change }, 9000);
  };
  // From here on `update` holds the fight, so that tension and surge stay as given until the
  // picture is taken.
  const fightAt = (tension: number, surge = 0) => {
    Object.assign(fight, { tension, surge, stamina: 0.62 });
    game.angling.fight = fight;
    test.rod.setState('fighting');
    isHeld = true;
  };

  const scenes: Readonly<Record<string, () => void>> = {
    purse: earn,
    aboard: () => {
      earn();
      Object.assign(state.upgrades, { fishFinder: 1, plotter: 1 });
      state.explore.unlocked.reef = 3;
      state.fuel = 5;
      player.mode = 'deck';
      // `earn` has already told the listeners, but the upgrades, the fuel and the mode changed
      // after that.
      state.emit();
    },
    cast: () => {
      test.rod.setState('windup');
      test.rod.power = 0.7;
    },
    bite: () => {
      test.rod.setState('floating');
      game.angling.bite = { phase: 'take', t: 60, species: 'jack', kg: 6 };
    },
    fight: () => fightAt(0.62),
    strain: () => fightAt(0.95, 0.8),
    cooler: () => {
      earn();
      game.hud?.toggleInventory(true);
    },
    coolerEnd: () => {
      // The list has to be open before it can scroll. 1e4 is merely further than its end, where
      // the browser stops.
      scenes.cooler();
      document.querySelector('.gm-inventory .gm-list')?.scrollTo(0, 1e4);
    },
    sale: () => {
      earn();
      player.position.copy(joe.position);
      game.hud?.openStand(joe);
    },
    shop: () => {
      earn();
      player.position.copy(marta.position);
      game.hud?.openStand(marta);
    },
    catch: () => card(),
    // Consistent with the card's own fish: 4.18 kg beats 3.42, and 63 cm beats 59.
    record: () => card({ record: true, newSpecies: false, prevBestKg: 3.42, prevBestCm: 59 }),
    noRoom: () => card({ kept: false }),
    guide: () => game.guide?.show(0),
    guideKeys: () => game.guide?.show(1),
    guidePlaces: () => game.guide?.show(2),
    tip: () => game.guide?.tip('boat'),
  };

  return {
    scenes,
    player,
    update(dt: number) {
      // Cleared before each step, so that a prompt lasts only while the game sets it anew.
      player.prompt = null;
      // Set again each frame, so that the fight can neither end nor age; a step of 0 still lets
      // the game update its display.
      if (isHeld) Object.assign(fight, { state: 'fighting', time: 0 });
      game.update(isHeld ? 0 : dt);
    },
  };
}
