import { Vector2, Vector3, Vector4 } from 'three';
import { UniformBlock } from '../../gpu/UniformBlock.ts';

/** The layer of clouds, and the camera under it. Lengths in metres; horizontal places are x and z. */
export function createCloudLayer() {
  return new UniformBlock(
    'CloudLayer',
    {
      coverage: ['f32', 0.45],
      /** Extinction per metre in the thickest cloud. */
      densityScale: ['f32', 0.07],
      bottom: ['f32', 750],
      top: ['f32', 2400],
      /** Amount of ice cloud, and its altitude. */
      cirrus: ['f32', 0.5],
      cirrusAlt: ['f32', 9000],
      /** Height of the camera, which the shaders keep under the clouds. */
      camY: ['f32', 1],
      /** Rays that point lower than this meet no cloud. */
      horizonY: ['f32', -0.001],
      camXZ: ['vec2f', new Vector2()],
      /** The camera's place among the drifting clouds, and among the cirrus. */
      drifted: ['vec2f', new Vector2()],
      highDrifted: ['vec2f', new Vector2()],
      /** Unit vector downwind. */
      windN: ['vec2f', new Vector2(1, 0)],
      camRight: ['vec3f', new Vector3(1, 0, 0)],
      camUp: ['vec3f', new Vector3(0, 1, 0)],
      camFwd: ['vec3f', new Vector3(0, 0, -1)],
      /** Tangents of half the view's angles. */
      camTan: ['vec2f', new Vector2(1, 1)],
      /** Texels of the clouds' picture, and rows of the screen behind it. */
      viewSize: ['vec2f', new Vector2(4, 4)],
      displayH: ['f32', 4],
      /** The cover for which the distance field was built. */
      sdfCoverage: ['f32', 0],
      /** First texel and stride of the panorama's share. */
      pano: ['vec4f', new Vector4(0, 0, 1, 1)],
      /** Centre, size and rows of the shadow map. */
      shadow: ['vec4f', new Vector4()],
    },
    { label: 'old clouds layer' },
  );
}

/** What differs between the traces of one frame. */
export function createCloudTrace(index: number) {
  return new UniformBlock(
    'CloudTrace',
    {
      /** The traced pixel of each block, and where inside that pixel. */
      slot: ['vec2f', new Vector2()],
      subPixel: ['vec2f', new Vector2()],
      /** The camera of the last picture. */
      prevRight: ['vec3f', new Vector3()],
      /** Moves the first step of all rays. */
      frameNoise: ['f32', 0],
      prevUp: ['vec3f', new Vector3()],
      /** How many traces have been made since a new beginning, or -1 when the picture is complete. */
      rebuildK: ['f32', -1],
      prevFwd: ['vec3f', new Vector3()],
      /** The least share of a fresh sample. */
      minAlpha: ['f32', 0.12],
      prevTan: ['vec2f', new Vector2(1, 1)],
      historyValid: ['f32', 0],
      /** How far the camera has moved since the last picture, among the clouds and among the cirrus. */
      camDelta: ['vec3f', new Vector3()],
      camDeltaHi: ['vec3f', new Vector3()],
    },
    { label: `old clouds trace ${index}` },
  );
}

export type CloudLayer = ReturnType<typeof createCloudLayer>;
export type CloudTrace = ReturnType<typeof createCloudTrace>;
