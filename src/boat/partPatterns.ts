/** What the materials draw over a part, by its bucket: the number that its `aux` carries third. */
export const PATTERN = {
  gelcoat: { plain: 0, nonSkid: 1, panels: 2, headliner: 3 },
  wood: { varnished: 0, painted: 1, sole: 2 },
  fittings: {
    /** Its value is the radius of a thin rail, so that this doesn't vanish from afar. */
    plain: 0,
    rope: 1,
    ensign: 2,
    /** An antenna, which sways the more the higher. */
    whip: 3,
    wrinkled: 4,
    page: 5,
    chart: 6,
    photo: 7,
    label: 8,
    fabric: 9,
  },
  glow: { navigation: 0, radar: 1, plotter: 2, gauge: 3, floodlight: 4, dome: 5, display: 6 },
  trap: { wire: 0, net: 1 },
} as const;
