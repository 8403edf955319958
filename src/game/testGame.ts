/*
 * Builds a `Game` with its real rules around plain objects for the world, the player, the boat and
 * the places, so that tests can play it without rendering. A test sets the returned objects
 * directly, for instance the player's position, then calls `run` to step the game at 60 frames a
 * second. The game holds the same objects, so changes pass both ways. Keys travel through one
 * shared set, which `run` fills and empties.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import type { PlayerController } from '../player/PlayerController.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import { Game } from './Game.ts';
import { GameState } from './GameState.ts';
import type { ForageItem, GameVendor, GameWorld, Rod, RodState } from './GameWorld.ts';
import type { RandomSource } from './random.ts';

/** A rod that casts in an instant, far off the pier. */
export class PlainRod implements Rod {
  state: RodState = 'stowed';
  t = 0;
  power = 1;
  dip = 0;
  depth = 6;
  lineOut = 15;
  readonly bobber = new Vector3(WorldLayout.pier.x, 0, 60);
  onLand: Rod['onLand'] = null;

  get equipped() {
    return this.state !== 'stowed';
  }
  get lineInWater() {
    return ['flying', 'floating', 'retrieving', 'fighting', 'landing'].includes(this.state);
  }
  equip(on: boolean) {
    this.setState(on ? 'idle' : 'stowed');
  }
  setState(state: RodState) {
    // Each state starts its own clock, so `t` is the time since the last change, even when the
    // same state is set again.
    this.state = state;
    this.t = 0;
  }
  startWindup() {
    this.setState('windup');
    return true;
  }
  release() {
    // The state has to change before the callback: a handler that sets another state would
    // otherwise be overruled by `floating`.
    this.setState('floating');
    this.onLand?.('water');
    return true;
  }
  retrieve() {
    this.setState('idle');
  }
  hook() {
    this.setState('fighting');
    return true;
  }
  land() {
    this.setState('landing');
  }
  endFight() {
    this.setState('idle');
  }
  setGear() {}
  update(dt: number) {
    this.t += dt;
  }
}

const shore = (x: number) => ({
  position: new Vector3(x, 2, 0),
  // Only x counts, and the limit itself is outside: a spot at 90 holds from just above 87 to just
  // below 93. The places below are spaced so that no two ranges overlap, and the player starts at
  // 0, in reach of none.
  inRange: ({ x: at }: Vector3) => Math.abs(at - x) < 3,
});

const sounds = { fishSplash() {}, fishFlop() {}, lineSnap() {}, coin() {}, engineStop() {} };

/** A whole game on an even sea floor, without GPU and page: the rules, and nothing that one sees. */
export function createTestGame({ depth = 12, hour = 10, random = Math.random as RandomSource } = {}) {
  const hits = new Set<string>();
  const input = {
    hit: (code: string) => hits.has(code),
    // Unlike `hit`, this uses the key up: a second `take` in the same frame gets false.
    take: (code: string) => hits.delete(code),
    down: () => false,
    mouseDown: false,
    rightDown: false,
    enabled: true,
  };
  const player = {
    mode: 'walk',
    surface: 'wood',
    position: new Vector3(0, 2, 0),
    velocity: new Vector3(),
    yaw: 0,
    prompt: null,
    sprinting: false,
    canSprint: true,
    busy: false,
    groundAt: () => 2,
  } as unknown as PlayerController;
  const boat = {
    driven: false,
    hasFuel: true,
    speed: 0,
    rpm: 1,
    throttle: 1,
    maxThrust: 26_000,
    pitchSpeed: 16,
    position: new Vector3(0, 0, 90),
    reset() {},
  };
  const settings = { timeOfDay: hour, timeSpeed: 0 };
  // An object rather than a plain boolean, so that a test can switch it after the game is built.
  const watching = { now: false };
  const world: GameWorld = {
    settings,
    camera: new PerspectiveCamera(),
    input,
    terrain: { heightAt: () => -depth },
    player,
    boat,
    sounds,
    isWatching: () => watching.now,
  };
  const joe: GameVendor = {
    ...shore(90),
    id: 'joe',
    name: 'Joe · Fish buyer',
    kind: 'buyer',
    greeting: "Let's see what you caught. Fair prices, cash.",
    idle: 'Nothing to sell? The grunts are biting off the pier.',
    yaw: 0,
    talking: false,
    update() {},
  };
  const marta: GameVendor = {
    ...shore(50),
    id: 'marta',
    name: 'Marta · Chandlery',
    kind: 'shop',
    greeting: 'Line, reels, a bigger hold, diesel. What do you need?',
    idle: '',
    yaw: 0,
    talking: false,
    update() {},
  };
  const log: ForageItem = { kind: 'driftwood', position: new Vector3(70, 1, 0), energy: 0, value: 12 };
  const forage = {
    items: [log],
    inRange: ({ x }: Vector3) => (Math.abs(x - 70) < 2 ? log : null),
    take: () => true,
    respawn() {},
  };
  const state = new GameState(undefined);
  // Every test game starts without these two, whatever the new state holds; a test that needs one
  // sets it itself.
  state.legendary = null;
  state.fishRun = null;
  const rod = new PlainRod();
  const places = {
    vendors: [joe, marta],
    campfire: { ...shore(-50), update() {} },
    questBoard: shore(-70),
    forage,
  };
  const game = new Game({ world, state, rod, places, random });
  return {
    game,
    state,
    rod,
    input,
    player,
    boat,
    sounds,
    settings,
    watching,
    joe,
    marta,
    forage,
    /** Lets frames pass; a key counts in the first of them. */
    run(seconds: number, key?: string, each?: () => boolean) {
      if (key) hits.add(key);
      // Rounded to whole frames: 0.5 seconds gives 30. Below half a frame none runs, and the key
      // then waits for the next call.
      for (let frame = Math.round(seconds * 60); frame > 0; frame--) {
        // Cleared before each update, so a prompt seen after `run` comes from the last frame.
        player.prompt = null;
        game.update(1 / 60);
        hits.clear();
        // Checked after the update. The first true ends the run early, and the result tells
        // whether that happened.
        if (each?.()) return true;
      }
      return false;
    },
  };
}
