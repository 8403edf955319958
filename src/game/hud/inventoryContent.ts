/*
 * Builds the inventory panel as one HTML string: the fish on hand first, then sections for what
 * the player has caught, explored and earned. The function for each part takes the state, makes
 * its own rows and returns markup, which is joined without any separator. Nothing is kept between
 * calls, so the panel shows the state at the moment of the call. Buttons carry an action name, and
 * those of a fish its id as well; the actions themselves are not carried out here.
 */
import { translate, translateFormat } from '../../ui/translation.ts';
import { achievementTable } from '../achievements.ts';
import { fishEnergy, fishLengthCm } from '../fishMeasures.ts';
import type { GameState } from '../GameState.ts';
import { reputationTier, reputationTiers } from '../reputation.ts';
import type { LogEntry } from '../saveRecord.ts';
import { isSpecies, type SpeciesKey, speciesKeys, speciesTable } from '../species.ts';
import { friendHearts, friendPoints, type VendorId, vendorNames } from '../vendorTalk.ts';
import { zoneIds, zoneTable } from '../zones.ts';
import { emptyRow, fishRow } from './fishRow.ts';
import { type PanelContent, panelButton } from './GamePanel.ts';

/**
 * Full and hollow hearts together come to this number in each villager's row.
 */
const MOST_HEARTS = 5;

/** The cooler, and everything that the player has done so far. */
export function inventoryContent(state: GameState): PanelContent {
  // `holdKg` is the weight on board now, while `stats.holdKg` is the limit it is shown against.
  const { inventory, holdKg, holdValue, stats, upgrades } = state;
  const sub = '{0} fish · {1} of {2} kg · worth ${3}';
  return {
    heading: translate(upgrades.hold > 0 ? 'Fish hold' : 'Cooler'),
    sub: translateFormat(sub, inventory.length, holdKg.toFixed(1), stats.holdKg, holdValue),
    list: [
      heldFish(state),
      fishLog(state),
      legendaries(state),
      exploration(state),
      reputation(state),
      villagers(state),
      achievements(state),
    ].join(''),
    foot: `<span>${translate('Sell at the fish stand by the pier')}</span>${panelButton('close', translate('Close (I)'))}`,
  };
}

function heldFish(state: GameState): string {
  // This part has no heading of its own, so without this row an empty cooler would leave the top
  // of the list blank.
  if (!state.inventory.length) return emptyRow('Nothing yet. Cast from the pier, the beach or the boat.');
  return state.inventory
    .map(fish => {
      const energy = fishEnergy(fish.species, fish.kg, fish.cooked);
      const eat = translateFormat('Eat +{0}', energy);
      const buttons =
        panelButton('eat', eat, { id: fish.id, look: 'small', title: 'Eat it cooked' }) +
        panelButton('release', translate('Release'), { id: fish.id, look: 'ghost small' });
      return fishRow(state, fish, buttons, true);
    })
    .join('');
}

/**
 * The title is translated here, but `more` goes in as it is, so callers translate and format that
 * part themselves.
 */
const section = (title: string, more: string, rows: string) =>
  `<h3>${translate(title)}<small>${more}</small></h3>${rows}`;

/**
 * Both texts go in as markup, which is what lets the villagers' rows pass their hearts as an
 * element.
 */
const logRow = (name: string, text: string, className = '') =>
  `<div class="gm-row gm-log ${className}"><span>${name}</span><span class="gm-num">${text}</span></div>`;

/**
 * Inside the function `bestCm` means the entry's own field. An entry without a length gets one
 * worked out from its best weight and rounded to whole centimetres.
 */
const bestCm = (species: SpeciesKey, { bestKg, bestCm }: LogEntry) =>
  bestCm ?? Math.round(fishLengthCm(species, bestKg));

function fishLog({ log }: GameState): string {
  // The log's keys arrive as plain strings: `isSpecies` narrows them and drops unknown ones.
  // Entries with a count of 0 go too, so the number in the heading and the rows below it agree.
  const entries = Object.entries(log).flatMap(([key, entry]) =>
    isSpecies(key) && entry.count > 0 ? [{ key, entry }] : [],
  );
  const count = translateFormat('{0} / {1} species', entries.length, speciesKeys.length);
  const nothing = entries.length ? '' : ` · ${translate('nothing logged yet')}`;
  const rows = entries.map(({ key, entry }) => {
    const name = translate(speciesTable[key].name);
    const text = translateFormat(
      '{0}: {1} caught, best {2} kg · {3} cm',
      name,
      entry.count,
      entry.bestKg.toFixed(2),
      bestCm(key, entry),
    );
    return `<div class="gm-row gm-log"><span>${text}</span></div>`;
  });
  return section('Fish log', ` — ${count}${nothing}`, rows.join(''));
}

function legendaries({ log }: GameState): string {
  // Goes through the species table and not the log, so that a legendary fish gets a row before it
  // is ever caught.
  const rows = speciesKeys
    .filter(key => speciesTable[key].legendary)
    .map(key => {
      const name = translate(speciesTable[key].name);
      const entry = log[key];
      // Covers a missing entry as well as one whose count is 0.
      if (!entry?.count) return logRow(`★ ${name}`, translate('never seen — wait for the morning report'));
      return logRow(`✓ ${name}`, `${entry.bestKg.toFixed(1)} kg · ${bestCm(key, entry)} cm`, 'is-done');
    });
  return section('Legendaries', '', rows.join(''));
}

function exploration({ explore: { unlocked, visited } }: GameState): string {
  const rows = zoneIds.map(id => {
    const name = translate(zoneTable[id].label);
    // Unlocking outranks visiting: a zone with both days shows only the day it was unlocked.
    if (unlocked[id]) return logRow(name, translateFormat('unlocked day {0}', unlocked[id]), 'is-open');
    return logRow(
      name,
      visited[id] ? translateFormat('visited day {0}', visited[id]) : translate('not visited'),
    );
  });
  return section('Exploration', '', rows.join(''));
}

function reputation({ reputation: points }: GameState): string {
  const { label, index } = reputationTier(points);
  // Past the highest tier this is undefined, which selects the "maxed" text.
  const next = reputationTiers[index + 1];
  const outlook = next ? translateFormat(' · next tier at {0}', next.points) : translate(' · maxed');
  const text = `${translate(label)} · ${translateFormat('{0} points', points)}${outlook}`;
  return section('Reputation', ` — ${text}`, '');
}

function villagers(state: GameState): string {
  const rows = (Object.keys(vendorNames) as VendorId[]).map(id => {
    const points = friendPoints(state, id);
    // The cap also keeps the count of hollow hearts from going below zero, where `repeat` would
    // throw. Three hearts give three full and two hollow ones.
    const hearts = Math.min(MOST_HEARTS, friendHearts(points));
    const row = `<i class="gm-hearts">${'♥'.repeat(hearts)}${'♡'.repeat(MOST_HEARTS - hearts)}</i> ${points}`;
    return logRow(translate(vendorNames[id]), row);
  });
  return section('Villagers', '', rows.join(''));
}

function achievements({ achievements: earned }: GameState): string {
  // What counts is that the id is present, whatever value is stored under it.
  const rows = achievementTable.map(({ id, name, hint }) =>
    Object.hasOwn(earned, id)
      ? logRow(`✓ ${translate(name)}`, translate('unlocked'), 'is-done')
      : logRow(translate(name), translate(hint)),
  );
  // Counted over the table, so an earned id that the table lacks can't push the count past the
  // total.
  const count = achievementTable.filter(({ id }) => Object.hasOwn(earned, id)).length;
  return section('Achievements', ` — ${count} / ${achievementTable.length}`, rows.join(''));
}
