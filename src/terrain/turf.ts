/** Metres above the sea over which turf closes: the ground wears it where its blades grow. */
export const TURF_HEIGHTS = [1.9, 3.2] as const;

/** Horizontal distances from the camera over which the grass blades, and the ground's look among them, fade out. */
export const GRASS_FIELD_FADE = [62, 87] as const;
