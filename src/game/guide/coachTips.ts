/** Each is shown once, when its subject first comes up. In English, as the table of translations knows them. */
export const coachTips = {
  rodOut:
    'Hold the <b>left mouse button</b> to wind up and release to cast. Try deeper water, around the pier or over the reef.',
  nibble:
    'The bobber is dipping: something is <b>nibbling</b>. Wait until it is <b>pulled under</b>, then click to strike.',
  fishOn:
    '<b>Hold the left mouse button</b> to reel. When the tension needle nears the <b>red</b>, let go until it settles, then reel again.',
  caught:
    'Into the cooler (<kbd>I</kbd>). Sell your catch to <b>Joe</b> at the fish stand by the pier: he is on the map.',
  full: 'Your cooler is <b>full</b>. Sell to Joe, or buy a bigger hold from Marta at the chandlery.',
  boat: 'Your boat. <kbd>E</kbd> to board, <kbd>E</kbd> again at the wheel to drive (<kbd>W</kbd><kbd>S</kbd> throttle, <kbd>A</kbd><kbd>D</kbd> steer). Diesel is sold by Marta.',
  tired:
    'Running, swimming and fighting fish take <b>energy</b>. Eat from your cooler (<kbd>I</kbd>), best cooked at the campfire, or sleep on the boat (<kbd>G</kbd>).',
  joe: '<b>Joe</b> buys your fish. <kbd>E</kbd> to see what he will pay.',
  marta: '<b>Marta</b> sells upgrades and diesel. <kbd>E</kbd> to see her stock.',
  cooked:
    'The campfire cooked your catch: cooked fish <b>restore more</b> energy and <b>sell for more</b> at the stand.',
} as const;

/**
 * The names of the tips, taken from the table so that a new entry is at once a valid id. They are
 * also the keys under which SeenFlags stores what was shown: after a renaming, the old flag no
 * longer matches and the tip appears once more. The coach passes a vendor's id straight on as a
 * tip, so the vendors need entries of the same name. SeenFlags adds 'intro', which no tip should
 * use.
 */
export type CoachTip = keyof typeof coachTips;
