/*
 * Chalks up the price board as SVG markup: a heading, one row for each entry of FISH and a footer.
 * Names come from the list here, but prices are read from the game's species table, so the board
 * follows the game.
 */
import { type SpeciesKey, speciesTable } from '../../src/game/species.ts';
import { letter } from './lettering.ts';

const CHALK = '#f4f2ea';

/** What the board has room for: the fish most often caught, dearest first. */
const FISH: Partial<Record<SpeciesKey, readonly [english: string, chinese: string]>> = {
  redSnapper: ['Red snapper', '红鲷鱼'],
  tuna: ['Tuna', '金枪鱼'],
  grouper: ['Grouper', '石斑鱼'],
  mahi: ['Mahi-mahi', '鲯鳅'],
  yellowtail: ['Yellowtail', '黄尾笛鲷'],
  grunt: ['Grunt', '石鲈'],
  jack: ['Jack', '马鲹'],
  mullet: ['Mullet', '鲻鱼'],
};

/** What Joe pays, in chalk; 550 × 780. */
export function priceList(): string {
  // Rows keep the order in which FISH is written. Nothing sorts them, so a changed price may call
  // for moving an entry by hand.
  const rows = Object.entries(FISH).map(([key, [english, chinese]], i) => {
    // The eighth row lies at 262 + 57 * 7 = 661; a ninth, at 718, would run into the footer at
    // 728.
    const y = 262 + 57 * i;
    const { price } = speciesTable[key as SpeciesKey];
    return `
${letter({ x: 40, y, size: 43, text: english, colour: CHALK, anchor: 'start', weight: 700 })}
<g class="chalk">${letter({ x: 414, y: y - 2, size: 32, text: chinese, colour: CHALK, anchor: 'end', weight: 700 })}</g>
${letter({ x: 512, y, size: 52, text: `$${price}`, colour: CHALK, anchor: 'end', weight: 700 })}`;
  });
  return `
<g class="brush">${letter({ x: 275, y: 96, size: 96, text: 'JOE PAYS', colour: CHALK, width: 400 })}</g>
<g class="chalk">${letter({ x: 275, y: 158, size: 46, text: '今日收鱼价', colour: CHALK, weight: 700 })}</g>
<path d="M44 186C150 178 260 192 350 184S470 182 508 188" fill="none" stroke="${CHALK}" stroke-width="6" stroke-linecap="round"/>
${rows.join('')}
${letter({ x: 275, y: 728, size: 44, text: 'per kilo, in cash', colour: CHALK, weight: 400 })}
<path d="M42 722c14-18 34-18 48 0l14-12v24l-14-12c-14 18-34 18-48 0z" fill="none" stroke="${CHALK}" stroke-width="4"/>
<path d="M508 722c-14-18-34-18-48 0l-14-12v24l14-12c14 18 34 18 48 0z" fill="none" stroke="${CHALK}" stroke-width="4"/>`;
}
