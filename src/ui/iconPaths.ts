/**
 * Holds the inner SVG markup of the icons under their names, put together from a few shape helpers
 * when the module loads. The helpers are constants and the table calls them at once, so they have
 * to stand above it. `waveIconPath` works out the water lines that several icons share, and its
 * coordinates are cut to two decimals with trailing zeros dropped, so that 12.00 is written as 12.
 * The table's keys then give the type of icon names, which in turn limits the keys of the list of
 * aliases.
 */
const number = (x: number) => String(Number(x.toFixed(2)));

/** A wave line across the 24-unit grid: three crests `amplitude` above the height `y`. */
export function waveIconPath(y: number, amplitude = 2): string {
  // Where the six half waves end. Together they cover x from 2 to 22 in steps of a sixth of 20,
  // about 3.33, which leaves a margin of 2 on both sides of the grid.
  const ends = [5.33, 8.67, 12, 15.33, 18.67, 22];
  // Start of the half wave being drawn; it moves on at the end of each round.
  let x = 2;
  // Inside this function the name means the growing path data and hides the helper `path` declared
  // further down. The absolute move at the start lets the result be appended to other path data.
  let path = `M2 ${number(y)}`;
  ends.forEach((end, i) => {
    // Even steps climb to a crest and odd ones come back down; y grows downwards, so a crest is `y
    // - amplitude`. With y 7 and amplitude 2 the line goes 7, 5, 7, 5, 7, 5, 7. Six steps are an
    // even number, so it ends at the height where it began.
    const from = i % 2 ? y - amplitude : y;
    const to = i % 2 ? y : y - amplitude;
    // Both control points sit at the middle x, one at the starting height and one at the final
    // height. The curve therefore leaves and arrives level, and neighbouring halves join without a
    // kink. For y 7 and amplitude 2 the second step is `C7 5 7 7 8.67 7`.
    const middle = number((x + end) / 2);
    path += `C${middle} ${number(from)} ${middle} ${number(to)} ${number(end)} ${number(to)}`;
    // Without this the later middles would be reckoned from x 2 and the curves would lean.
    x = end;
  });
  return path;
}

/**
 * Sets neither stroke nor fill, so both are inherited from the element that the icon is put into.
 * The data goes into the attribute as it is and must not hold a double quote.
 */
const path = (d: string) => `<path d="${d}"/>`;
const circle = (x: number, y: number, r: number) => `<circle cx="${x}" cy="${y}" r="${r}"/>`;
/**
 * A solid point in the text colour, unlike `circle`, which inherits its look. With the stroke
 * switched off, `r` is the full visible radius and the inherited line width adds nothing to it.
 */
const dot = (x: number, y: number, r = 0.9) =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="currentColor" stroke="none"/>`;
/**
 * Only `rx` is given; SVG then uses the same radius vertically, so the corners are round.
 */
const box = (x: number, y: number, width: number, height: number, radius: number) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}"/>`;

/**
 * Three relative arcs of radius 4.2, 5.8 and 4.8 run from 7, 18.5 over the left, top and right
 * side to 16.8, 18.5. Start and end share a height, so the closing `z` draws the flat underside.
 */
const CLOUD = 'M7 18.5a4.2 4.2 0 0 1-.5-8.4 5.8 5.8 0 0 1 11.2-1 4.8 4.8 0 0 1-.9 9.4z';

/** Line drawings on a 24 × 24 grid. */
export const iconPaths = {
  'chevron-down': path('M6.5 9.5 12 15l5.5-5.5'),
  'chevron-right': path('M9.5 6.5 15 12l-5.5 5.5'),
  'chevron-left': path('M14.5 6.5 9 12l5.5 5.5'),
  'chevrons-right': path('M6 6.5 11.5 12 6 17.5M12.5 6.5 18 12l-5.5 5.5'),
  close: path('M6.5 6.5l11 11M17.5 6.5l-11 11'),
  reset: path('M4.5 4.5v4.8h4.8M4.9 9.1A8 8 0 1 1 4 12.4'),
  panel: box(3, 4.5, 18, 15, 2.5) + path('M14.5 4.5v15M17 8.5h1.5M17 11.5h1.5'),
  help: circle(12, 12, 9) + path('M9.5 9.6a2.6 2.6 0 1 1 3.7 2.4c-.8.4-1.2.9-1.2 1.8') + dot(12, 16.7),
  info: circle(12, 12, 9) + path('M12 11v5.5') + dot(12, 7.8),
  check: path('M5 12.8l4.6 4.6L19.2 7'),
  keyboard:
    box(2.5, 6, 19, 12, 2.5) +
    dot(6.8, 10) +
    dot(10.3, 10) +
    dot(13.7, 10) +
    dot(17.2, 10) +
    path('M8 14.3h8'),
  mouse: box(6.5, 3, 11, 18, 5.5) + path('M12 6.8v3.4'),
  sliders: path('M3 8h8.3M16.7 8H21M3 16h4.3M12.7 16H21') + circle(14, 8, 2.7) + circle(10, 16, 2.7),
  play: path('M7.5 5.2v13.6L18.8 12z'),
  pause: path('M8.5 5.5v13M15.5 5.5v13'),
  volume: path('M4 9.5v5h3.2l4.8 4v-13l-4.8 4zM15.3 9.2a4 4 0 0 1 0 5.6M18 6.5a7.8 7.8 0 0 1 0 11'),
  mute: path('M4 9.5v5h3.2l4.8 4v-13l-4.8 4zM16 9.5l5 5M21 9.5l-5 5'),
  eye: path('M2.5 12S6 5.8 12 5.8 21.5 12 21.5 12 18 18.2 12 18.2 2.5 12 2.5 12z') + circle(12, 12, 2.8),
  grid: box(3.5, 3.5, 17, 17, 2) + path('M9.2 3.5v17M14.8 3.5v17M3.5 9.2h17M3.5 14.8h17'),
  cpu:
    box(5.5, 5.5, 13, 13, 2.2) +
    box(9.5, 9.5, 5, 5, 0.8) +
    path('M9 2.5v3M15 2.5v3M9 18.5v3M15 18.5v3M2.5 9h3M2.5 15h3M18.5 9h3M18.5 15h3'),
  monitor: box(2.5, 4, 19, 12.5, 2.2) + path('M12 16.5V20M8 20h8'),
  dot: circle(12, 12, 3),
  camera:
    path('M3 9.2a2 2 0 0 1 2-2h2.4L9 4.8h6l1.6 2.4H19a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2z') +
    circle(12, 13, 3.7),
  sparkles: path(
    'M10 4.5l1.7 4.8 4.8 1.7-4.8 1.7L10 17.5l-1.7-4.8L3.5 11l4.8-1.7zM18 14.5l.9 2.6 2.6.9-2.6.9-.9 2.6-.9-2.6-2.6-.9 2.6-.9z',
  ),
  gauge: path('M5 18.5a9 9 0 1 1 14 0M12.9 12.2L16.3 8.3') + circle(12, 13.3, 1.5),
  clock: circle(12, 12, 9) + path('M12 6.8V12l3.6 2.2'),
  bolt: path('M13.2 2.8L5 13.6h6l-1.2 7.6L18.5 10h-6.2z'),
  layers: path('M12 3.5l9 4.7-9 4.7-9-4.7zM3.5 12.3L12 16.7l8.5-4.4M3.5 16.1L12 20.5l8.5-4.4'),
  palette:
    path(
      'M12 3a9 9 0 0 0 0 18c1.5 0 2.1-1 1.7-2.1-.6-1.5.2-2.9 1.9-2.9h2.3A3.1 3.1 0 0 0 21 12.9C21 7.4 17 3 12 3z',
    ) +
    dot(7.7, 12, 1.1) +
    dot(10.3, 7.7, 1.1) +
    dot(15.2, 8.2, 1.1),
  shadow: circle(12, 12, 9) + path('M12 3v18M12 7.5h7.7M12 12h9M12 16.5h7.7'),
  compass: circle(12, 12, 9) + path('M15.8 8.2l-2.1 5.5-5.5 2.1 2.1-5.5z'),
  anchor: circle(12, 5.3, 2.3) + path('M12 7.6v13M8 11h8M4.5 13.5c0 4 3.3 7 7.5 7s7.5-3 7.5-7'),
  viewfinder:
    path(
      'M3.5 8V5.5a2 2 0 0 1 2-2H8M16 3.5h2.5a2 2 0 0 1 2 2V8M20.5 16v2.5a2 2 0 0 1-2 2H16M8 20.5H5.5a2 2 0 0 1-2-2V16',
    ) + circle(12, 12, 3),
  wave: path(waveIconPath(7) + waveIconPath(12.5) + waveIconPath(18)),
  palm: path(
    'M5 21h14M11.5 21c-.4-4.5.2-8 2-11.5M13.5 9.5C11.7 6.3 8.5 5.6 5.5 7.5M13.5 9.5c-3.5-.8-6.3.9-7 4.3M13.5 9.5c.2-3.6 2.6-5.7 6-5.3M13.5 9.5c3.3-.5 5.8 1.3 6.3 4.5',
  ),
  sun:
    circle(12, 12, 4.2) +
    path(
      'M12 2.5v2M12 19.5v2M2.5 12h2M19.5 12h2M5.3 5.3l1.4 1.4M17.3 17.3l1.4 1.4M5.3 18.7l1.4-1.4M17.3 6.7l1.4-1.4',
    ),
  moon: path('M20 14.3A8.5 8.5 0 1 1 9.7 4a6.8 6.8 0 0 0 10.3 10.3z'),
  sunset: path(
    'M2.5 16.5h19M7.3 16.5a4.7 4.7 0 0 1 9.4 0M12 5.5v2.8M4.7 9.7l1.8 1.8M19.3 9.7l-1.8 1.8M8.5 20h7',
  ),
  cloud: path(CLOUD),
  wind: path('M3 9h10.5a2.7 2.7 0 1 0-2.6-3.5M3 13h15a2.7 2.7 0 1 1-2.6 3.5M3 17h7.5'),
  droplet: path('M12 3.2s6.5 6.3 6.5 11.1a6.5 6.5 0 0 1-13 0C5.5 9.5 12 3.2 12 3.2z'),
  foam: circle(8.5, 14, 5) + circle(16.7, 9, 3.3) + circle(17.3, 17.3, 2.2) + circle(9.8, 5, 1.5),
  mountain: path('M2.5 19l6.7-12 4.3 7.6M11 19l5-8.5L21.5 19z'),
  fog: path('M5 6.5h12M3 10.5h18M6 14.5h13M8.5 18.5H16'),
  calm: path('M2.5 14.5h19M7.3 14.5a4.7 4.7 0 0 1 9.4 0M8 18.5h8'),
  breezy: path(`M3 9.8h11.5a2.7 2.7 0 1 0-2.6-3.5${waveIconPath(17)}`),
  choppy: path(
    'M2.5 11.5l3.2-4.5 3.1 4.5L12 7l3.2 4.5L18.3 7l3.2 4.5M2.5 18l3.2-4.5 3.1 4.5 3.2-4.5 3.2 4.5 3.1-4.5 3.2 4.5',
  ),
  storm: path(
    'M7 15.5a4.2 4.2 0 0 1-.5-8.4 5.8 5.8 0 0 1 11.2-1 4.8 4.8 0 0 1 .2 9.3M12.8 11.5l-2.6 4.3h3.6l-2.6 4.7',
  ),
  walk:
    circle(13, 4.3, 1.9) +
    path('M8 12.5l1.7-3.6 3.3-1.1 2 3.2 2.9 1.1M13 7.8l-1.3 5.4 3 3 .9 4.8M11.7 13.2l-1 3.8-3 4'),
  swim: circle(17.3, 9, 2.1) + path(`M3.5 13.3l6-3.8-2.7-3.2 5.4-1.5 3.3 8${waveIconPath(18, 1.5)}`),
  dive: path(`M12 3v8.5M8.5 8.3l3.5 3.5 3.5-3.5${waveIconPath(17, 1.5)}M7 21h10`),
  boat: path('M2.5 14h19l-2.7 5.5H6zM7 14V8.5h6.5L16 14M10.2 8.5V4.5'),
  move: path(
    'M12 3v18M3 12h18M9.5 5.5L12 3l2.5 2.5M9.5 18.5L12 21l2.5-2.5M5.5 9.5L3 12l2.5 2.5M18.5 9.5L21 12l-2.5 2.5',
  ),
} as const;

/**
 * Taken from the table itself, so an icon added there is a valid name without a second list, and
 * an alias entry for a name that isn't in the table fails to compile.
 */
export type IconName = keyof typeof iconPaths;

/** Other names under which an icon may be asked for. */
export const iconAliases: Readonly<Partial<Record<IconName, readonly string[]>>> = {
  wave: ['ocean', 'waves', 'water', 'sea'],
  palm: ['shore', 'beach', 'island', 'coast'],
  sun: ['sky', 'day', 'light', 'lighting', 'atmosphere'],
  sparkles: ['effects', 'fx', 'sparkle', 'post', 'bloom', 'quality'],
  gauge: ['performance', 'perf', 'speed', 'fps', 'stats'],
  viewfinder: ['photo', 'photo-mode', 'lens', 'aperture'],
  sliders: ['settings', 'tune', 'controls'],
  clock: ['time', 'time-of-day'],
  reset: ['refresh', 'undo', 'rotate-ccw'],
  volume: ['sound', 'audio', 'music'],
  mountain: ['terrain'],
  cpu: ['gpu'],
  monitor: ['display', 'screen', 'render'],
  help: ['question'],
  close: ['x'],
  camera: ['cam'],
  palette: ['color', 'colors', 'grade'],
  walk: ['walking'],
  swim: ['swimming'],
  dive: ['diving', 'underwater'],
  move: ['free', 'free-camera', 'fly', 'drone'],
  foam: ['bubbles', 'spray'],
  cloud: ['clouds', 'weather'],
  storm: ['rain'],
  moon: ['night'],
  sunset: ['dusk', 'dawn', 'sunrise'],
  compass: ['heading', 'navigation'],
  anchor: ['harbor', 'dock', 'pier'],
  fog: ['haze', 'mist'],
  shadow: ['shadows'],
  bolt: ['lightning', 'energy'],
};
