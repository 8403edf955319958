/*
 * Holds the text of the guide's pages and turns a page into the HTML of its body. GameGuide writes
 * the eyebrow and title itself and puts the result of pageMarkup below them. The texts are
 * translated at each call, so a page follows the language in force when it is shown.
 */
import { keyCapText } from '../../ui/keyCapText.ts';
import { getLanguage, translate } from '../../ui/translation.ts';

/**
 * Each key gets a cap of its own. The action is inserted as HTML, which is why it may hold tags.
 */
type Row = readonly [keys: readonly string[], action: string];

/**
 * A page may leave out any of the optional parts, which then add nothing to the markup.
 */
interface GuidePage {
  eyebrow: string;
  title: string;
  paragraphs?: readonly string[];
  rows?: readonly Row[];
  /** Vendors to whom the page tells the way. */
  where?: readonly (readonly [id: 'joe' | 'marta', place: string])[];
  closing?: string;
}

/** In English, as the table of translations knows them. */
export const guidePages: readonly GuidePage[] = [
  {
    eyebrow: 'Welcome to Saltmere',
    title: 'Fish the island, sell your catch',
    paragraphs: [
      'Catch fish from the <b>beach</b>, the <b>pier</b> or your <b>boat</b>. Different fish bite in the shallows, around the pier, over the reef and out in deep water, and they change with the time of day.',
      'Sell your catch to <b>Joe</b> at the fish stand by the pier, then spend the money on upgrades from <b>Marta</b> at the chandlery by the boathouse: stronger line, a faster reel, a bigger hold, a fish finder and lights for fishing at night.',
    ],
  },
  {
    eyebrow: 'Fishing',
    title: 'Cast, strike, reel',
    rows: [
      [['R'], 'Take out the rod (by the water or on the boat)'],
      [['Hold', 'LMB'], 'Wind up, release to cast. Hold longer to cast farther'],
      [['LMB'], 'Strike when the bobber is <b>pulled under</b> (dips are only nibbles)'],
      [['Hold', 'LMB'], 'Reel in. <b>Let go when the tension turns red</b>, or the line snaps'],
      [['RMB'], 'Reel an empty line back in'],
      [['I'], 'Your cooler and fish log'],
    ],
  },
  {
    eyebrow: 'Getting around',
    title: 'Joe and Marta',
    rows: [
      [['W', 'A', 'S', 'D'], 'Move, mouse to look, <kbd>Shift</kbd> to run'],
      [['E'], 'Board the boat, take the helm, talk to Joe and Marta'],
      [['G'], 'On the boat: sleep until morning. Sleep and food give you new strength'],
      [['F1'], 'All controls, and this guide again'],
    ],
    where: [
      ['joe', '<b>Joe</b> · fish stand by the pier'],
      ['marta', '<b>Marta</b> · chandlery by the boathouse'],
    ],
    closing: 'Both are marked on the map in the lower right.',
  },
];

/** "Hold" is a fish hold elsewhere. */
const capText = (key: string) => (key === 'Hold' && getLanguage() === 'zh' ? '按住' : keyCapText(key));

/**
 * The order is fixed, whatever the order in the page object: paragraphs, rows, places, closing
 * line.
 */
export function pageMarkup({ paragraphs = [], rows = [], where = [], closing }: GuidePage): string {
  const texts = paragraphs.map(text => `<p>${translate(text)}</p>`);
  const controls = rows.map(([keys, action]) => {
    const caps = keys.map(key => `<kbd>${capText(key)}</kbd>`).join('');
    return `<div class="gm-guide-row"><span>${caps}</span><span>${translate(action)}</span></div>`;
  });
  // The second span stays empty here. GameGuide finds it by its data-where and writes distance and
  // direction into it, as in "42 m north", while the last page is open.
  const places = where.map(
    ([id, place]) =>
      `<div class="gm-where is-${id}"><span>${translate(place)}</span><span data-where="${id}"></span></div>`,
  );
  const end = closing ? `<small>${translate(closing)}</small>` : '';
  return [...texts, ...controls, ...places, end].join('');
}
