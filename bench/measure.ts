export function median(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)];
}

/** Prints one figure, aligned with the others. */
export function print(what: string, value: number, unit: string) {
  const digits = value >= 100 ? 0 : value >= 10 ? 1 : 2;
  console.log(`  ${what.padEnd(56)} ${value.toFixed(digits).padStart(8)} ${unit}`);
}

/** Bytes that scripts hold, garbage included; the runner offers it to benchmarks in the browser. */
export function heapSize(): Promise<number> {
  return (globalThis as unknown as { heapSize(): Promise<number> }).heapSize();
}
