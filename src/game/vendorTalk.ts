export type VendorId = 'joe' | 'marta';

export type Friends = Record<VendorId, { points: number }>;

export const vendorNames: Record<VendorId, string> = { joe: 'Joe', marta: 'Marta' };

/** Open from the first hour, closed from the second. */
export const vendorHours: Record<VendorId, { open: number; close: number }> = {
  joe: { open: 5.5, close: 18.5 },
  marta: { open: 7.5, close: 17.5 },
};

const lines = {
  joe: {
    new: 'Pleased to meet you. Got something to sell?',
    acquaintance: "Back again, good. The cooler's out front — show me what you got.",
    friend: "You're a regular now. I'll keep an eye out for good fish for you.",
    legend:
      "You've done all I ever did and then some. Sailfish run past the drop-off when the wind's right. You've earned that.",
  },
  marta: {
    new: 'New face. Got the cash for it?',
    acquaintance: "Word of advice: the bigger reels are worth the spend. I keep 'em in the back.",
    friend: "For you I'll knock a little off the price. Just don't tell the rest.",
    legend:
      "I've been running this chandlery since before you were born. If you ever land a marlin — and I think you might — bring me a scale. I have an old scale for sale. Heavy tackle only.",
  },
} as const;

const closedLines = {
  joe: {
    eve: 'Joe has packed up for the day. Back at dawn.',
    night: 'The fish stand is shuttered for the night.',
  },
  marta: {
    eve: 'Marta has flipped the sign to closed. Open again at first light.',
    night: 'The chandlery is locked up tight.',
  },
} as const;

function isVendor(id: string): id is VendorId {
  return Object.hasOwn(vendorNames, id);
}

/** Who keeps no hours is always open. */
export function vendorOpen(id: string, hour: number): boolean {
  if (!isVendor(id)) return true;
  return hour >= vendorHours[id].open && hour < vendorHours[id].close;
}

/** What a vendor says, or null for silence: nobody is up at dawn to say that the shop is closed. */
export function vendorLine(id: string, hearts: number, hour?: number, reputation = 0): string | null {
  if (!isVendor(id)) return null;
  if (hour !== undefined && !vendorOpen(id, hour)) {
    if (hour >= 22 || hour < 5) return closedLines[id].night;
    return hour < 7 ? null : closedLines[id].eve;
  }
  if (reputation >= 5000) return lines[id].legend;
  if (hearts >= 6) return lines[id].friend;
  return hearts >= 2 ? lines[id].acquaintance : lines[id].new;
}

export function friendPoints(state: { friends?: Partial<Friends> }, id: string): number {
  const points = isVendor(id) ? state.friends?.[id]?.points : 0;
  return Math.trunc(points ?? 0) || 0;
}

/** Two points make a heart. */
export function friendHearts(points: number): number {
  return Math.floor(points / 2);
}

/** The fraction that Marta takes off for her friends; prices have their own floor. */
export function martaDiscount(state: { friends?: Partial<Friends> }, id: string): number {
  const points = friendPoints(state, id);
  return id === 'marta' && points >= 4 ? 0.05 * (points - 3) : 0;
}
