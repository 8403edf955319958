import type { CoachTip } from './coachTips.ts';

export const GUIDE_KEY = 'saltmere.guide';

type Flag = CoachTip | 'intro';

/** What the guide has shown already, which outlives the run where the browser allows it. */
export class SeenFlags {
  private _flags = readFlags();

  has(flag: Flag): boolean {
    return !!this._flags[flag];
  }

  add(flag: Flag): void {
    this._flags[flag] = true;
    this._save();
  }

  clear(): void {
    this._flags = {};
    this._save();
  }

  private _save(): void {
    try {
      localStorage.setItem(GUIDE_KEY, JSON.stringify(this._flags));
    } catch {
      // Without storage the guide begins anew with every run.
    }
  }
}

function readFlags(): Partial<Record<Flag, boolean>> {
  try {
    const flags: unknown = JSON.parse(localStorage.getItem(GUIDE_KEY) ?? '{}');
    return typeof flags === 'object' && flags && !Array.isArray(flags) ? { ...flags } : {};
  } catch {
    return {};
  }
}
