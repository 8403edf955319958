/** The gain that raises a sound by so many decibels. */
export function dbToGain(db: number): number {
  return 10 ** (db / 20);
}

/** A sound of one channel comes from both speakers, and would be twice as strong. */
export const MONO_TRIM = dbToGain(-3);

export function monoTrim(buffer: AudioBuffer): number {
  return buffer.numberOfChannels === 1 ? MONO_TRIM : 1;
}
