/** Metres and pixels. */
export const schoolConstants = {
  /** Fish keep so far above the floor. */
  clearance: 0.18,
  /** Fish are drawn up to here, and begin to fade out at the share `fadeFrom` of it. */
  drawDistance: 45,
  fadeFrom: 0.9,
  /** Groups swim as long as the camera is nearer; those of the whale as long as it is. */
  activeDistance: 65,
  whaleDistance: 85,
  /** Length of a fish on the screen above which each of the first three levels of detail is drawn. */
  levels: [320, 80, 22],
  /** A level fades into the next between its limit and so much more. */
  levelBand: 1.15,
  /** Shorter fish are not drawn. */
  smallest: 1.2,
} as const;
