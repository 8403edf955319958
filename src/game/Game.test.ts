import { PerspectiveCamera, Vector3 } from 'three';
import { expect, test, vi } from 'vitest';
import { seededRandom } from '../math/numbers.ts';
import { WorldLayout } from '../world/terrain/WorldLayout.ts';
import { Game } from './Game.ts';
import { GameState } from './GameState.ts';
import type {
  ForageItem,
  GameDisplay,
  GameVendor,
  GameWorld,
  LandedFish,
  Rod,
  RodState,
} from './GameWorld.ts';
import type { PlayerController } from './PlayerController.ts';

// The player reads English.
vi.stubGlobal('localStorage', { getItem: () => 'en', setItem: vi.fn() });

/** A rod that casts in an instant, far off the pier. */
class PlainRod implements Rod {
  state: RodState = 'stowed';
  t = 0;
  power = 1;
  dip = 0;
  depth = 6;
  lineOut = 15;
  readonly bobber = new Vector3(WorldLayout.pier.x, 0, 60);
  onLand: Rod['onLand'] = null;
  readonly setGear = vi.fn();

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
    this.state = state;
    this.t = 0;
  }
  startWindup() {
    this.setState('windup');
    return true;
  }
  release() {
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
  update(dt: number) {
    this.t += dt;
  }
}

function createGame({ depth = 12, hour = 10 } = {}) {
  const hits = new Set<string>();
  const input = {
    hit: (code: string) => hits.has(code),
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
    prompt: null,
    sprinting: false,
    canSprint: true,
    busy: false,
    groundAt: () => 2,
  } as unknown as PlayerController;
  const boat = {
    driven: false,
    rpm: 1,
    throttle: 1,
    maxThrust: 26_000,
    pitchSpeed: 16,
    position: new Vector3(0, 0, 90),
  };
  const settings = { timeOfDay: hour };
  const world: GameWorld = {
    settings,
    camera: new PerspectiveCamera(),
    input,
    terrain: { heightAt: () => -depth },
    player,
    boat,
    sounds: { fishSplash: vi.fn(), fishFlop: vi.fn(), lineSnap: vi.fn(), coins: vi.fn() },
    isWatching: () => false,
  };
  const shore = (x: number) => ({
    position: new Vector3(x, 2, 0),
    inRange: ({ x: at }: Vector3) => Math.abs(at - x) < 3,
  });
  const marta: GameVendor = { ...shore(50), id: 'marta', greeting: 'Hello', talking: false, update: vi.fn() };
  const log: ForageItem = { kind: 'driftwood', position: new Vector3(70, 1, 0), energy: 0, value: 12 };
  const forage = {
    items: [log],
    inRange: ({ x }: Vector3) => (Math.abs(x - 70) < 2 ? log : null),
    take: vi.fn(() => true),
    respawn: vi.fn(),
  };
  const toasts: string[] = [];
  const hud = {
    invOpen: false,
    standOpen: false,
    catchOpen: false,
    toast: (text: string) => void toasts.push(text),
    update: vi.fn(),
    showCatch: vi.fn(),
    hideCatch: vi.fn(),
    openStand: vi.fn(),
    closeStand: vi.fn(),
    toggleInventory: vi.fn(),
  } satisfies GameDisplay;
  const display = { shown: null, show: vi.fn(), hide: vi.fn() } satisfies LandedFish;
  const state = new GameState(undefined);
  state.legendary = null;
  state.fishRun = null;
  const rod = new PlainRod();
  const game = new Game({
    world,
    state,
    rod,
    display,
    places: {
      vendors: [marta],
      campfire: { ...shore(-50), update: vi.fn() },
      questBoard: shore(-70),
      forage,
    },
    random: seededRandom(5),
  });
  game.hud = hud;
  return {
    game,
    state,
    rod,
    input,
    player,
    boat,
    settings,
    toasts,
    hud,
    forage,
    /** Lets frames pass; a key counts in the first of them. */
    run(seconds: number, key?: string, each?: () => boolean) {
      if (key) hits.add(key);
      for (let frame = Math.round(seconds * 60); frame > 0; frame--) {
        player.prompt = null;
        game.update(1 / 60);
        hits.clear();
        if (each?.()) return true;
      }
      return false;
    },
  };
}

test('from the rod in the bag to the fish in the hold', () => {
  const { game, state, rod, input, player, toasts, hud, run } = createGame();
  run(0.1);
  expect(player.prompt).toEqual({ key: 'R', text: 'Take out the rod' });
  run(0.1, 'KeyR');
  input.mouseDown = true;
  run(1);
  expect(rod.state).toBe('windup');
  input.mouseDown = false;
  run(0.1);
  expect(player.busy).toBe(true);

  expect(run(120, undefined, () => game.angling.bite?.phase === 'nibble')).toBe(true);
  input.mouseDown = true;
  run(0.05);
  input.mouseDown = false;
  run(0.05);
  expect(toasts.at(-1)).toBe('Not yet · wait for it to pull under');
  expect(run(6, undefined, () => game.angling.bite?.phase === 'take')).toBe(true);
  input.mouseDown = true;
  run(0.05);
  expect(toasts.at(-1)).toBe('Fish on!');

  const landed = run(300, undefined, () => {
    const { fight } = game.angling;
    input.mouseDown = !!fight && fight.tension < 0.7;
    return !!game.angling.landing;
  });
  expect(landed).toBe(true);
  expect(state.inventory).toHaveLength(1);
  run(1);
  expect(hud.showCatch).toHaveBeenCalledOnce();
  run(0.1, 'KeyE');
  expect(rod.state).toBe('idle');
  expect(hud.openStand).not.toHaveBeenCalled();
});

test('an empty tank stops the boat, and says so once', () => {
  const { state, boat, toasts, player, run } = createGame();
  boat.driven = true;
  player.mode = 'boat';
  state.fuel = 0.01;
  run(20, undefined, () => {
    boat.throttle = Math.min(1, boat.throttle + 0.1);
    return false;
  });
  expect(toasts.filter(text => text.startsWith('Out of fuel'))).toHaveLength(1);
  run(1 / 60);
  expect(boat.throttle).toBe(0);
});

test('a new engine drives the boat at once', () => {
  const { state, boat } = createGame();
  state.money = 1e6;
  state.reputation = 1e6;
  while (state.buy('engine'));
  expect(boat.maxThrust / 26_000).toBeCloseTo((boat.pitchSpeed / 16) ** 2);
  expect(boat.pitchSpeed).toBeGreaterThan(16);
});

test.each([
  { hour: 7.17, line: true },
  { hour: 6, line: false },
])('at $hour h Marta keeps her stand closed', ({ hour, line }) => {
  const { player, toasts, hud, run } = createGame({ hour });
  player.position.x = 50;
  run(1 / 60, 'KeyE');
  expect(player.prompt?.key).toBe('');
  expect(toasts.length).toBe(line ? 1 : 0);
  expect(hud.openStand).not.toHaveBeenCalled();
  run(1 / 60);
});

test('one who has no strength left wakes on the boardwalk, without a line in the water', () => {
  const { state, player, rod, settings, forage, run } = createGame();
  run(0.1, 'KeyR');
  state.energy = 0.001;
  player.sprinting = true;
  run(0.1);
  expect([state.day, state.energy > 39, settings.timeOfDay, rod.state]).toEqual([2, true, 6.5, 'stowed']);
  expect(player.position.x).toBe(WorldLayout.start.position.x);
  expect(forage.respawn).toHaveBeenCalledOnce();
});

test('sharks are met in deep water alone', () => {
  for (const [depth, met] of [
    [7.9, false],
    [9, true],
  ] as const) {
    const { player, state, run } = createGame({ depth });
    player.mode = 'swim';
    run(30);
    expect(state.energy < 100).toBe(met);
  }
});

test('driftwood is worth money', () => {
  const { player, state, run } = createGame();
  player.position.x = 70;
  run(1 / 60);
  expect(player.prompt?.text).toBe('Pick up Driftwood (+$12)');
  run(1 / 60, 'KeyE');
  expect(state.money).toBe(12);
});
