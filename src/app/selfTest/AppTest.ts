import type { Game } from '../../game/Game.ts';
import type { GameVendor } from '../../game/GameWorld.ts';
import { richSave } from './richSave.ts';

/** From a trader to who stands before the counter. */
const CUSTOMER_DISTANCE = 2;

/** Puts the game into a rich state and opens its panels, so that a developer sees every screen at once. */
export class AppTest {
  constructor(
    private readonly _app: { readonly game?: Game },
    /** "all", "state", "shop" or "inv". */
    readonly which: string,
  ) {}

  /** Replaces the player's stored game. */
  run() {
    const { game } = this._app;
    if (!game) {
      console.error('[AppTest] no game');
      return;
    }
    console.info(`[AppTest] run: ${this.which}`);
    const { state, hud, places } = game;
    const selects = (part: string) => this.which === 'all' || this.which === part;
    if (selects('state')) state.fromJSON(richSave(state.toJSON()));
    // One panel at a time: the shop closes the bag.
    const openBag = !hud?.invOpen;
    const shop = places.vendors.find(({ kind }) => kind === 'shop');
    if (selects('shop') && shop) {
      callOn(game, shop);
      hud?.openStand(shop);
    }
    if (selects('inv')) hud?.toggleInventory(openBag);
    state.save();
    state.emit();
  }
}

/** Puts the player before the counter: the stand closes on who is not there. */
function callOn({ world: { player, terrain } }: Game, { position, yaw }: GameVendor) {
  const x = position.x + CUSTOMER_DISTANCE * Math.sin(yaw);
  const z = position.z + CUSTOMER_DISTANCE * Math.cos(yaw);
  player.mode = 'walk';
  player.position.set(x, player.groundAt(x, z, terrain.heightAt(x, z) + 2), z);
  player.velocity.set(0, 0, 0);
  player.yaw = yaw;
}
