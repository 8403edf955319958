// Distances in metres from the camera to a plant's foot.

/** Width of every hand-over between two levels, as a share of its distance. */
export const VEG_LOD_BAND = 0.12;

/** Here the full plants hand over to their far forms. */
export const PALM_NEAR_RANGE = 120;
export const TREE_NEAR_RANGE = 65;
export const SHRUB_NEAR_RANGE = 45;

/** Over these the plants without a far form shrink away. */
export const FERN_FADE = [42, 58] as const;
export const UNDERSTORY_FADE = [120, 140] as const;
export const BROADLEAF_FADE = [85, 105] as const;
export const BANANA_FADE = [100, 120] as const;
/** The far forms themselves. */
export const FAR_FADE = [2600, 2800] as const;

/** As one walks round them, crowns change from picture to picture tuft by tuft; from here on almost at once. */
export const IMPOSTOR_BLEND_DISTANCE = 100;
/** Over this range a share of the far crowns drops out, and the others grow to keep the canopy closed. */
export const IMPOSTOR_THIN_RANGE = [140, 320] as const;
export const IMPOSTOR_THIN_FRACTION = 0.5;
/** Shrubs are too small to be seen beyond. */
export const SHRUB_IMPOSTOR_END = 180;
