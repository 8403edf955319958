export type Callback<A extends unknown[]> = (...args: A) => unknown;

/** An interface hook: one callback, a list of them, or none. */
export type Hook<A extends unknown[]> = Callback<A> | readonly (Callback<A> | undefined)[] | undefined | null;

/** Runs a hook; a failing callback is reported and stops neither the others nor the interface. */
export function invokeGuarded<A extends unknown[]>(hook: Hook<A>, ...args: A): void {
  const callbacks = Array.isArray(hook) ? hook : [hook];
  for (const callback of callbacks) {
    if (typeof callback !== 'function') continue;
    try {
      callback(...args);
    } catch (error) {
      console.error('[UI] callback failed', error);
    }
  }
}
