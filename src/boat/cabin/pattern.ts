/** Numbers of the patterns that the materials lay over parts of the cabin. */
export const PATTERN = {
  gelcoat: { panels: 2 },
  wood: { sole: 2 },
  fittings: { rope: 1, wrinkled: 4, page: 5, chart: 6, photo: 7, label: 8, fabric: 9 },
  glow: { radar: 1, plotter: 2, gauge: 3, dome: 5, display: 6 },
} as const;
