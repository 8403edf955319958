export function median(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)];
}

/** Prints one figure, aligned with the others. */
export function print(what: string, value: number, unit: string) {
  const digits = value >= 100 ? 0 : value >= 10 ? 1 : 2;
  console.log(`  ${what.padEnd(56)} ${value.toFixed(digits).padStart(8)} ${unit}`);
}

/** What the runner offers to benchmarks in the browser. */
const runner = globalThis as unknown as { heapSize(): Promise<number>; cpuTime(): Promise<number> };

/** Bytes that scripts hold, garbage included. */
export function heapSize(): Promise<number> {
  return runner.heapSize();
}

/** Milliseconds that the page's thread has worked so far, whatever else the machine was doing. */
export function cpuTime(): Promise<number> {
  return runner.cpuTime();
}
