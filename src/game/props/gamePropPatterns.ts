/** The surfaces of the game's own things, by the number that a part's `aux` carries third. */
export const gamePropPatterns = {
  plain: 0,
  wood: 1,
  cloth: 2,
  skin: 3,
  cork: 4,
  rusty: 5,
  woodX: 6,
  woodZ: 7,
  carbon: 8,
  thread: 9,
  eva: 10,
  braid: 11,
  machined: 12,
  knurl: 13,
  rubber: 14,
} as const;
