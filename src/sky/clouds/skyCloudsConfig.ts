import { Vector3, Vector4 } from 'three';
import { CLOUD_SPEED } from './CloudDrift.ts';

/**
 * The look of the clouds. Lengths in metres, speeds in m/s; a shell height runs from 0 at the clouds' base to 1
 * at the top of the layer.
 */
export const SKY_CLOUDS_CONFIG = {
  atmosphere: {
    /** Raises the ambient light by this share. */
    multipleScattering: 0.99,
  },
  shape: {
    /** Of the cloud base above the sea. */
    altitude: 4000,
    thickness: 5200,
    /** Extinction per metre in the thickest cloud. */
    density: 0.019,
    /** The cover that the game starts with. */
    coverage: 0.49,
    // The cover grows along the ray, so that the horizon does not look bare.
    horizonCoverageStart: 20000,
    horizonCoverageRamp: 45000,
    horizonCoverageAmount: 0.12,
    /** Half the width of a cloud's edge, in shell heights. */
    edgeSoftness: 0.095,
    /** Factor on the edge's width for each kilometre above the base. */
    edgeSoftnessFalloff: 1,
    /** Size of one tile of the weather map. */
    weatherScale: 29000,
    /** Size of one tile of the shape noise, and how far the noise raises the cloud tops. */
    baseScale: 7500,
    baseStrength: 0.69,
    /** Tile of the noise that erodes the edges, relative to `baseScale`. */
    erosionScaleBaseMultiplier: 0.13,
    /** Erosion at the bottom and at the top of a cloud. */
    erosionStrengthBase: 0.24,
    erosionStrengthPeak: 2.15,
    /** 1 erodes with the noise, 0 with its inverse. */
    erosionShape: 1,
    /** The weather that a cloud needs at its base; the need fades out between these shell heights. */
    baseWeatherStrength: 0.54,
    baseWeatherHeightStart: 0,
    baseWeatherHeightEnd: 0.13,
  },
  lighting: {
    scatteringAlbedo: 1,
    /** Darkens thin edges that are not seen against the sun. */
    powderStrength: 0.7,
    ambientIntensity: 0.7,
    /** Linear colour of the light that ground and sea send up. */
    groundBounceAlbedo: new Vector3(0.009134058699157796, 0.015208514418949472, 0.018500220124016652),
    /** Darkens the bottoms, up to this shell height. */
    baseShadowStrength: 0.88,
    baseShadowHeight: 0.13,
  },
  wind: {
    /** Drift through the shape noise: clouds change while they travel. */
    evolutionSpeed: (60.8 * CLOUD_SPEED) / 89,
    /** How far the cloud tops lean downwind. */
    skew: 1750,
  },
  fade: {
    /** Distances between which clouds melt into the sky. */
    horizonMeltStart: 25000,
    horizonMeltEnd: 45000,
  },
  weather: {
    /** Side of the weather map in texels. */
    resolution: 1024,
    /** First frequency, octaves, layer, and then contrast or amplitude. */
    mainMass: new Vector4(4, 5, 0, 1.32),
    detail: new Vector4(6, 6, 1, 0.13),
    coverage: 0.26,
  },
} as const;

/** What the clouds cost, and how their picture is gathered over several frames. */
export const SKY_CLOUDS_TRACING = {
  /** The clouds' picture has this fraction of the render resolution. */
  historyDivisor: 2,
  /** One pixel of each block with this side is traced per frame. */
  lattice: 4,
  maxSteps: 256,
  lightTaps: 6,
  /** Finest step along a view ray. */
  stepMeters: 25,
  /** From this opacity on, light is measured more cheaply. */
  fullLightingAlpha: 0.5,
  /** Light is measured anew after this many fine steps. */
  lightReuseSteps: 3,
  /** The largest share of its history that a freshly traced pixel keeps. */
  historyWeight: 0.9,
} as const;

export const SKY_CLOUDS_PANO_WIDTH = 512;
export const SKY_CLOUDS_PANO_HEIGHT = 160;
/** One texel of each block with this side is renewed per frame. */
export const SKY_CLOUDS_PANO_STRIDE = 4;
/** Distance over which the air dims the clouds (m). */
export const SKY_CLOUDS_AP_DISTANCE = 30000;
/** Side of the map that bounds the weather of whole cells. */
export const SKY_CLOUDS_BOUNDS_RES = 64;
