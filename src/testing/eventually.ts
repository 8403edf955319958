import { vi } from 'vitest';

/** Waits until `check` no longer throws. A GPU in software on a busy machine takes its time. */
export function eventually<T>(check: () => T): Promise<T> {
  return vi.waitFor(check, { timeout: 30_000 });
}
