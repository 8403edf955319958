/** The shaders' `shoreHash1` on the CPU: the random number of wave `m`, a whole number of either sign. */
export function waveHash(m: number): number {
  const state = (Math.imul(m, 747796405) + 2891336453) >>> 0;
  const word = Math.imul((state >>> ((state >>> 28) + 4)) ^ state, 277803737) >>> 0;
  const hash = ((word >>> 22) ^ word) >>> 0;
  return Math.min(((hash >>> 8) + 0.5) / 16777216, 0.99999994);
}
