/*
 * Holds four named seas that the ocean tab copies into the panel state in one step.
 */
import type { PanelState } from './PanelState.ts';

/**
 * Picking from PanelState ties the keys to fields the panel has, and every preset must give all
 * seven.
 */
type SeaState = Pick<PanelState, 'wind' | 'fetch' | 'chop' | 'swell' | 'surf' | 'period' | 'whitecaps'>;

/** Breezy is the sea that the game starts with. */
export const seaStatePresets: Readonly<Record<'Calm' | 'Breezy' | 'Choppy' | 'Storm', SeaState>> = {
  Calm: { wind: 3.5, fetch: 40, chop: 0.75, swell: 0.28, surf: 0.18, period: 11, whitecaps: 0.2 },
  Breezy: { wind: 7, fetch: 120, chop: 0.9, swell: 0.48, surf: 0.34, period: 9, whitecaps: 0.5 },
  Choppy: { wind: 12, fetch: 300, chop: 1.05, swell: 0.68, surf: 0.56, period: 8.5, whitecaps: 0.75 },
  Storm: { wind: 20, fetch: 900, chop: 1.2, swell: 1, surf: 0.9, period: 12, whitecaps: 1 },
};
