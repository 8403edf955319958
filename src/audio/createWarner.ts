/** So many different warnings, then no more: sound must not flood the console. */
const MOST_WARNINGS = 21;

export type Warn = (error: unknown) => void;

/** Everything that goes wrong with sound ends here, once per message. The game plays on. */
export function createWarner(): Warn {
  const written = new Set<string>();
  return error => {
    const message = (error instanceof Error && error.message) || String(error);
    if (written.has(message) || written.size >= MOST_WARNINGS) return;
    written.add(message);
    console.warn('[SoundScape]', error);
  };
}
