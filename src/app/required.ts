/** A part that an earlier stage must have built. */
export function required<T>(part: T | undefined, name: string): T {
  if (part === undefined) throw new Error(`App: the ${name} must be built first`);
  return part;
}
