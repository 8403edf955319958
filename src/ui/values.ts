/** How the controls compare, write and list the values they show. */

/** Whether two values count as different; numbers may differ by rounding. */
export function valuesDiffer(a: unknown, b: unknown): boolean {
  if (typeof a === 'number' && typeof b === 'number') {
    return Math.abs(a - b) > 1e-9 * Math.max(1, Math.abs(b));
  }
  return a !== b;
}

/** Decimal places that show every value of a stepped slider. */
export function stepDecimals(step: number): number {
  if (!step || !Number.isFinite(step)) return 0;
  const text = String(step);
  const exponent = /e-(\d+)$/.exec(text);
  if (exponent) return Number(exponent[1]);
  return text.includes('.') ? text.length - text.indexOf('.') - 1 : 0;
}

/** Decimal places that suit a continuous slider of this range. */
export function rangeDecimals(range: number): number {
  if (range <= 1) return 3;
  if (range <= 10) return 2;
  return range <= 100 ? 1 : 0;
}

export interface Option {
  readonly label: string;
  readonly value: unknown;
}

export type OptionList = readonly unknown[] | Readonly<Record<string, unknown>>;

/** Plain values, records with `label` and `value`, or one record from labels to values. */
export function normalizeOptions(options: OptionList | undefined | null): Option[] {
  if (!options) return [];
  if (!Array.isArray(options)) return Object.entries(options).map(([label, value]) => ({ label, value }));
  return options.map((item: unknown) => {
    if (typeof item !== 'object' || item === null) return { label: String(item), value: item };
    const { label, value } = item as { label?: unknown; value?: unknown };
    return { label: String(label ?? value), value: 'value' in item ? value : label };
  });
}
