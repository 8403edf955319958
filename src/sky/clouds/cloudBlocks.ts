import { Vector2, Vector3, Vector4 } from 'three';
import { UniformBlock } from '../../gpu/UniformBlock.ts';
import { SKY_CLOUDS_CONFIG } from './skyCloudsConfig.ts';

/** What other shaders need to look the clouds up. */
export function createCloudsParams() {
  return new UniformBlock(
    'CloudsParams',
    {
      viewRight: ['vec3f', new Vector3(1, 0, 0)],
      viewUp: ['vec3f', new Vector3(0, 1, 0)],
      viewFwd: ['vec3f', new Vector3(0, 0, -1)],
      viewTan: ['vec2f', new Vector2(1, 1)],
      viewValid: ['f32', 0],
      shadowCenter: ['vec2f', new Vector2()],
      shadowSize: ['f32', 12000],
      shadowStrength: ['f32', 0.85],
    },
    { label: 'clouds' },
  );
}

/** The configuration as the cloud shaders read it. */
export function createSkyCloudSettings() {
  const { atmosphere, shape, lighting, wind, fade, weather } = SKY_CLOUDS_CONFIG;
  const edgeFalloffRate = Math.log2(Math.max(shape.edgeSoftnessFalloff, 0.001)) * shape.thickness * 0.001;
  return new UniformBlock(
    'SkyCloudSettings',
    {
      /** Altitude, thickness, density, cover. */
      shell: ['vec4f', new Vector4(shape.altitude, shape.thickness, shape.density, shape.coverage)],
      /** Weather tile, shape tile, shape strength, erosion tile relative to the shape's. */
      shape: [
        'vec4f',
        new Vector4(
          shape.weatherScale,
          shape.baseScale,
          shape.baseStrength,
          shape.erosionScaleBaseMultiplier,
        ),
      ],
      /** Strength at the bottom and at the top, shape, and where the base's need of weather ends. */
      erosion: [
        'vec4f',
        new Vector4(
          shape.erosionStrengthBase,
          shape.erosionStrengthPeak,
          shape.erosionShape,
          shape.baseWeatherHeightEnd,
        ),
      ],
      /** Weather needed at the base, edge width, its falloff, and where the need begins to fade. */
      base: [
        'vec4f',
        new Vector4(
          shape.baseWeatherStrength,
          shape.edgeSoftness,
          edgeFalloffRate,
          shape.baseWeatherHeightStart,
        ),
      ],
      /** Start, ramp and amount of the extra cover. */
      horizon: [
        'vec4f',
        new Vector4(shape.horizonCoverageStart, shape.horizonCoverageRamp, shape.horizonCoverageAmount, 0),
      ],
      /** Albedo, powder, ambient, multiple scattering. */
      cloudLight: [
        'vec4f',
        new Vector4(
          lighting.scatteringAlbedo,
          lighting.powderStrength,
          lighting.ambientIntensity,
          atmosphere.multipleScattering,
        ),
      ],
      /** Strength and height of the dark bottoms. */
      shadow: ['vec4f', new Vector4(lighting.baseShadowStrength, lighting.baseShadowHeight, 0, 0)],
      bounce: ['vec4f', new Vector4(...lighting.groundBounceAlbedo, 0)],
      /** Direction in x and z, skew. */
      wind: ['vec4f', new Vector4(0, 1, wind.skew, 0)],
      /** Start and end of the melting in y and z. */
      fade: ['vec4f', new Vector4(0, fade.horizonMeltStart, fade.horizonMeltEnd, 0)],
      weatherMass: ['vec4f', weather.mainMass],
      weatherDetail: ['vec4f', weather.detail],
      weather: ['vec4f', new Vector4(weather.coverage, 0, 0, 0)],
    },
    { label: 'sky clouds settings' },
  );
}

/** What changes from frame to frame. */
export function createSkyCloudFrame() {
  return new UniformBlock(
    'SkyCloudFrame',
    {
      /** The camera's place, and the tangent of half its vertical angle. */
      position: ['vec4f', new Vector4()],
      /** With the aspect ratio. */
      right: ['vec4f', new Vector4()],
      up: ['vec4f', new Vector4()],
      forward: ['vec4f', new Vector4()],
      previousPosition: ['vec4f', new Vector4()],
      previousRight: ['vec4f', new Vector4()],
      previousUp: ['vec4f', new Vector4()],
      previousForward: ['vec4f', new Vector4()],
      /** Pixels of the view and of the history. */
      viewport: ['vec4f', new Vector4()],
      /** The pixel of each block that is traced now, the block's side, and whether the history is valid. */
      sampling: ['vec4f', new Vector4()],
      /** Frame counter. */
      clock: ['vec4f', new Vector4()],
      /** How far the weather has drifted in x and z, and the shapes' own drift. */
      wind: ['vec4f', new Vector4()],
      /** This frame's share of the drift. */
      windDelta: ['vec4f', new Vector4()],
      /** Finest step, steps at most, light taps, opacity from which light is measured cheaply. */
      march: ['vec4f', new Vector4()],
      /** History weight at most, and how much of the shapes changes per frame. */
      temporal: ['vec4f', new Vector4()],
      /** Fine steps between two measurements of light in y. */
      display: ['vec4f', new Vector4()],
      /** First texel and stride of the panorama's share. */
      pano: ['vec4f', new Vector4()],
      /** Centre, size and rows (every fourth from here, or all when negative) of the shadow map. */
      shadow: ['vec4f', new Vector4()],
      /** Toward the key light, each with the length of its segment. */
      lightOffsets: ['vec4f[8]', new Float32Array(32)],
      /** Mip levels of shape and erosion. */
      lightLods: ['vec4f[8]', new Float32Array(32)],
    },
    { label: 'sky clouds frame' },
  );
}

export type CloudsParams = ReturnType<typeof createCloudsParams>;
