/*
 * Plays the game without a screen: a test sets keys, mouse and positions, lets simulated time pass
 * with `run`, and reads the outcome from rod, state, toasts and a stubbed interface. `run` takes
 * seconds, a key to press and a condition that ends it early, and tells whether that condition was
 * met. A fresh game with the same random seed is made for each case, so no state leaks from one to
 * the next.
 */
import { expect, test, vi } from 'vitest';
import { seededRandom } from '../math/numbers.ts';
import { WorldLayout } from '../terrain/WorldLayout.ts';
import type { Game } from './Game.ts';
import type { GameDisplay } from './GameWorld.ts';
import { createTestGame } from './testGame.ts';

// The player reads English.
vi.stubGlobal('localStorage', { getItem: () => 'en', setItem: vi.fn() });

function createGame(options: { depth?: number; hour?: number } = {}) {
  const test = createTestGame({ ...options, random: seededRandom(5) });
  const toasts: string[] = [];
  // The panel flags are plain fields that the spies don't change: a test that needs an open panel
  // sets its flag by hand.
  const hud = {
    invOpen: false as boolean,
    standOpen: false as boolean,
    catchOpen: false,
    toast: (text: string) => void toasts.push(text),
    update: vi.fn(),
    showCatch: vi.fn(),
    hideCatch: vi.fn(),
    openStand: vi.fn(),
    closeStand: vi.fn(),
    toggleInventory: vi.fn(),
  } satisfies GameDisplay;
  test.game.hud = hud;
  return { ...test, toasts, hud };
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
  expect([player.busy, player.holdsRod]).toEqual([true, true]);

  expect(run(120, undefined, () => game.angling.bite?.phase === 'nibble')).toBe(true);
  input.mouseDown = true;
  run(0.05);
  // A strike needs a new press, so the button must be seen up for a while before the next click
  // can count.
  input.mouseDown = false;
  run(0.05);
  expect(toasts.at(-1)).toBe('Not yet · wait for it to pull under');
  expect(run(6, undefined, () => game.angling.bite?.phase === 'take')).toBe(true);
  input.mouseDown = true;
  run(0.05);
  expect(toasts.at(-1)).toBe('Fish on!');

  const landed = run(300, undefined, () => {
    const { fight } = game.angling;
    // Reeling raises the tension and letting go lowers it. Changing over at 0.7 leaves room below
    // 0.85, where the good band ends, and 1, above which the line snaps after 0.45 s.
    input.mouseDown = !!fight && fight.tension < 0.7;
    return !!game.angling.landing;
  });
  expect(landed).toBe(true);
  expect(state.inventory).toHaveLength(1);
  run(1);
  expect(hud.showCatch).toHaveBeenCalledOnce();
  // The E that puts the card away must not open the stand as well.
  run(0.1, 'KeyE');
  expect(rod.state).toBe('idle');
  expect(hud.openStand).not.toHaveBeenCalled();
});

test.each([
  { what: 'off the pier', at: [57, 52], depth: 5, legend: false },
  { what: 'in the deep out at sea', at: [0, 660], depth: 24, legend: true },
  { what: 'beyond the last fishing ground', at: [0, 900], depth: 24, legend: true },
])('$what a legend is on the line: $legend', ({ at: [x, z], depth, legend }) => {
  const { game, state, rod, run } = createGame();
  state.explore.unlocked = { home: 1, reef: 1, bay: 1, open: 1 };
  state.legendary = { species: 'sailfish', duration: 1200 };
  // The bobber is laid out by hand in place of a cast, so that place and depth are exactly those
  // of the case.
  rod.bobber.set(x, 0, z);
  rod.depth = depth;
  rod.equip(true);
  rod.release();
  let species: string | undefined;
  run(60, undefined, () => {
    const { bite } = game.angling;
    species = bite?.phase === 'nibble' ? bite.species : undefined;
    return !!species;
  });
  // Without this a run with no bite at all would pass where no legend is expected, as undefined
  // isn't a sailfish either.
  expect(species).toBeDefined();
  expect(species === 'sailfish').toBe(legend);
});

test('a big fish tires the arms more than a small one', () => {
  const [small, big] = (
    [
      ['mullet', 0.6],
      ['tarpon', 40],
    ] as const
  ).map(([species, kg]) => {
    const { game, state, rod, input, run } = createGame();
    run(0.1, 'KeyR');
    // Casting and waiting are skipped: a strike on a bite in its take phase starts the fight at
    // once.
    rod.setState('floating');
    game.angling.bite = { phase: 'take', t: 1, species, kg };
    game.angling.strike();
    input.mouseDown = true;
    run(0.5);
    return 100 - state.energy;
  });
  expect(small).toBeGreaterThan(0);
  // Half a point in half a second is one point of energy per second; the small fish must stay
  // below about 0.17.
  expect(big).toBeCloseTo(0.5);
  expect(small).toBeLessThan(big / 3);
});

test('an empty tank stops boat and engine, and says so once; diesel starts it again', () => {
  const { game, state, boat, sounds, toasts, player, run } = createGame();
  const stop = vi.spyOn(sounds, 'engineStop');
  boat.driven = true;
  player.mode = 'boat';
  state.fuel = 0.01;
  // The throttle is pushed up again and again, and the condition never holds, so the run lasts its
  // full 20 s and a repeated message would be counted.
  run(20, undefined, () => {
    boat.throttle = Math.min(1, boat.throttle + 0.1);
    return false;
  });
  expect(toasts.filter(text => text.startsWith('Out of fuel'))).toHaveLength(1);
  // One more frame, with nobody pushing the throttle, shows it at rest.
  run(1 / 60);
  expect([boat.throttle, boat.hasFuel]).toEqual([0, false]);
  expect(stop).toHaveBeenCalledOnce();

  // The key is turned once more, in vain.
  boat.driven = false;
  run(0.1);
  boat.driven = true;
  run(0.1);
  expect(stop).toHaveBeenCalledTimes(2);

  boat.driven = false;
  run(0.1);
  state.money = 1000;
  game.trading.refuel();
  boat.driven = true;
  run(0.1);
  expect(boat.hasFuel).toBe(true);
  expect(stop).toHaveBeenCalledTimes(2);
});

test.each([
  ['diesel', (game: Game) => game.trading.refuel()],
  ['a bigger tank', (game: Game) => game.trading.buy('fuel')],
])('%s brings home the boat that ran dry out at sea, once', (_, buy) => {
  const { game, state, boat, run } = createGame();
  const bringHome = vi.spyOn(boat, 'reset');
  state.fuel = 0;
  state.money = 1000;
  boat.driven = true;
  // The boat has to be driven with an empty tank for a moment, so that the game notices she has
  // run dry.
  run(0.1);
  boat.driven = false;
  boat.position.z = 600;
  buy(game);
  expect(bringHome).toHaveBeenCalledOnce();
  // With a litre left she isn't dry, and filling up must not move her again.
  state.fuel = 1;
  game.trading.refuel();
  expect(bringHome).toHaveBeenCalledOnce();
});

test('a new engine drives the boat at once', () => {
  const { state, boat } = createGame();
  state.money = 1e6;
  state.reputation = 1e6;
  // Buys until the purchase is refused. No frame is run afterwards: the state's change listener
  // refits the engine by itself.
  while (state.buy('engine'));
  // Thrust grows with the square of the pitch speed: a quarter more speed, 20 instead of 16, takes
  // 26,000 * 1.5625 = 40,625.
  expect(boat.maxThrust / 26_000).toBeCloseTo((boat.pitchSpeed / 16) ** 2);
  // An engine that was never refitted would satisfy the line above with 1 = 1, so the gain is
  // checked too.
  expect(boat.pitchSpeed).toBeGreaterThan(16);
});

// 7.17 is ten past seven, twenty minutes before opening: E then gets a toast. At six there is just
// the prompt.
test.each([
  { hour: 7.17, line: true },
  { hour: 6, line: false },
])('at $hour h Marta keeps her stand closed', ({ hour, line }) => {
  const { player, toasts, hud, run } = createGame({ hour });
  player.position.x = 50;
  run(1 / 60, 'KeyE');
  expect(player.prompt).toEqual({ key: 'T', text: 'Marta opens at 07:30 · let time run' });
  expect(toasts.length).toBe(line ? 1 : 0);
  expect(hud.openStand).not.toHaveBeenCalled();
  run(1 / 60);
});

test('one who is still in the shop when it closes leaves it with E', () => {
  const { player, toasts, hud, run } = createGame({ hour: 17.6 });
  // At 17.6, or 17:36, the stand is closed, but its panel is still open; E has to close that and
  // not announce the opening hours.
  hud.standOpen = true;
  player.position.x = 50;
  run(1 / 60, 'KeyE');
  expect(hud.closeStand).toHaveBeenCalledOnce();
  expect(toasts).toEqual([]);
});

test('a fight waits for the photographer, and goes on', () => {
  const { game, rod, watching, input, run } = createGame();
  run(0.1, 'KeyR');
  rod.setState('floating');
  game.angling.bite = { phase: 'take', t: 1, species: 'jack', kg: 5 };
  game.angling.strike();
  const { fight } = game.angling;
  const before = fight?.distance;
  watching.now = true;
  run(5);
  // While the player is watching, the rod is updated with a time step of 0 and the fight not at
  // all, so the same fight stands at the same distance.
  expect([game.angling.fight, fight?.distance]).toEqual([fight, before]);
  watching.now = false;
  input.mouseDown = true;
  run(0.5);
  expect(game.angling.fight).toBe(fight);
  expect(fight?.distance).not.toBe(before);
});

test('nobody goes to bed under way, nor winds up with a hand in the cooler', () => {
  const { state, player, boat, rod, hud, input, run } = createGame();
  player.mode = 'boat';
  // Six is above the 3 m/s at which going to bed is refused; 2.3 is below it.
  boat.speed = 6;
  run(1 / 60, 'KeyG');
  expect(state.day).toBe(1);
  // Out of fuel she can't be stopped: the waves move her on.
  boat.speed = 2.3;
  run(1 / 60, 'KeyG');
  expect(state.day).toBe(2);

  player.mode = 'walk';
  run(1 / 60, 'KeyR');
  input.mouseDown = true;
  run(1 / 60);
  expect(rod.state).toBe('windup');
  hud.invOpen = true;
  run(1 / 60);
  // The button is still down, but without a new press no second windup begins.
  expect(rod.state).toBe('idle');
});

test('one who has no strength left wakes on the boardwalk, without a line in the water', () => {
  const { state, player, boat, rod, settings, forage, run } = createGame();
  const respawn = vi.spyOn(forage, 'respawn');
  const bringHome = vi.spyOn(boat, 'reset');
  run(0.1, 'KeyR');
  state.energy = 0.001;
  player.sprinting = true;
  // Sprinting is set but the velocity is zero, and standing still must not use up the last
  // strength.
  run(0.1);
  expect(state.day).toBe(1);
  player.velocity.set(6, 0, 0);
  run(0.1);
  // The rod was out before the collapse, so 'stowed' shows that waking put it away; 6.5 is half
  // past six.
  expect([state.day, state.energy > 39, settings.timeOfDay, rod.state]).toEqual([2, true, 6.5, 'stowed']);
  expect(player.position.x).toBe(WorldLayout.start.position.x);
  expect(respawn).toHaveBeenCalledOnce();
  expect(bringHome).toHaveBeenCalledOnce();
});

test('who flies about with the camera neither tires, nor meets a shark or a trader', () => {
  const { player, state, hud, watching, run } = createGame();
  watching.now = true;
  player.sprinting = true;
  // The same sprint costs strength in the test before; with the camera flying it must cost
  // nothing.
  player.velocity.set(6, 0, 0);
  player.position.x = 90;
  run(5, 'KeyE');
  player.mode = 'swim';
  run(30);
  expect(state.energy).toBe(100);
  expect(hud.openStand).not.toHaveBeenCalled();
});

test('sharks are met in deep water alone', () => {
  for (const [depth, met] of [
    [7.9, false],
    [9, true],
  ] as const) {
    const { player, state, run } = createGame({ depth });
    player.mode = 'swim';
    run(30);
    // Lost energy is the trace of a shark. Full energy at 7.9 m also shows that swimming itself is
    // free.
    expect(state.energy < 100).toBe(met);
  }
});

test('E means what one looks at, and the nearest of that', () => {
  const { game, player, joe, run } = createGame();
  const { campfire, questBoard } = game.places;
  player.position.set(0, 2, 0);
  joe.position.set(0, 2, -2);
  campfire.position.set(0, 2, 1);
  questBoard.position.set(1, 2, -2);
  // With everything in range, direction and distance alone decide.
  for (const place of [joe, campfire, questBoard]) place.inRange = () => true;
  const textAt = (yaw: number) => {
    player.yaw = yaw;
    run(1 / 60);
    return player.prompt?.text;
  };
  // Joe, 2 m ahead, wins over the fire 1 m behind. Turned about, the fire is ahead. At a quarter
  // turn both lie square to the view, and the nearer fire wins.
  expect([0, Math.PI, Math.PI / 2].map(textAt)).toEqual([
    'Pleased to meet you. Got something to sell?',
    'The fire crackles',
    'The fire crackles',
  ]);
});

test('driftwood is worth money', () => {
  const { player, state, run } = createGame();
  player.position.x = 70;
  // The first frame merely offers the driftwood; the money comes with the E after it.
  run(1 / 60);
  expect(player.prompt?.text).toBe('Pick up Driftwood (+$12)');
  run(1 / 60, 'KeyE');
  expect(state.money).toBe(12);
});
