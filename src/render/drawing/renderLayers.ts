/** Layer numbers of the scene's meshes; they decide which pass draws a mesh. */
export const RenderLayer = {
  OPAQUE: 0,
  WATER: 1,
  TRANSPARENT: 2,
  /** Unseen; casts the shadows of others. */
  SHADOW: 3,
} as const;

/** Colour, velocity and water mask. */
export const SCENE_COLOR_FORMATS = ['rgba16float', 'rg16float', 'rgba8unorm'] as const;
/** Reversed: 1 at the near plane, 0 at the far plane and in the sky. */
export const SCENE_DEPTH_FORMAT = 'depth32float';
