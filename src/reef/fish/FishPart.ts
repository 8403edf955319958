/** What a vertex of a fish model belongs to: the second channel of its `aData`. */
export const FishPart = {
  BODY: 0,
  /** Spiny rays. */
  DORSAL1: 1,
  /** Soft rays. */
  DORSAL2: 2,
  ANAL: 3,
  CAUDAL: 4,
  PECTORAL: 5,
  PELVIC: 6,
  FINLET: 7,
  EYE: 8,
  /** Inside of the mouth. */
  MOUTH: 9,
  /** Where a piece was cut off. */
  FLESH: 10,
  ICE: 11,
  LEAF: 12,
  /** Of a lobster. */
  SHELL: 13,
  /** Flesh of a split fish. */
  FILLET: 14,
  /** Of a ray. */
  DISC: 15,
  /** Tail of a ray. */
  WHIP: 16,
  /** Upper shell of a turtle. */
  CARAPACE: 17,
  /** Head, tail and lower shell of a turtle. */
  SKIN: 18,
  FLIPPER: 19,
} as const;
