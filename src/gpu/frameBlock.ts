import { type Camera, Color, Matrix4, Vector2, Vector3, Vector4 } from 'three';
import { UniformBlock } from './UniformBlock.ts';

/** Gravitational acceleration, m/s². */
export const GRAVITY = 9.81;

function zeroMatrix(): Matrix4 {
  return new Matrix4().multiplyScalar(0);
}

/** The struct that every shader reads as `frame`: the camera of a view and the state of the world. */
function createFrameBlock(label: string) {
  return new UniformBlock(
    'Frame',
    {
      view: ['mat4x4f', zeroMatrix()],
      proj: ['mat4x4f', zeroMatrix()],
      /** With this frame's sub-pixel jitter. */
      viewProj: ['mat4x4f', zeroMatrix()],
      invView: ['mat4x4f', zeroMatrix()],
      invProj: ['mat4x4f', zeroMatrix()],
      invViewProj: ['mat4x4f', zeroMatrix()],
      viewProjNoJitter: ['mat4x4f', zeroMatrix()],
      prevViewProjNoJitter: ['mat4x4f', zeroMatrix()],
      cameraPos: ['vec3f', new Vector3()],
      near: ['f32', 0.1],
      prevCameraPos: ['vec3f', new Vector3()],
      far: ['f32', 60000],
      /** Pixels of the target that this view renders. */
      resolution: ['vec2f', new Vector2(1, 1)],
      invResolution: ['vec2f', new Vector2(1, 1)],
      /** Pixels of the final picture. */
      outputResolution: ['vec2f', new Vector2(1, 1)],
      /** In normalised device units. */
      jitter: ['vec2f', new Vector2()],
      prevJitter: ['vec2f', new Vector2()],
      frameIndex: ['u32', 0],
      time: ['f32', 0],
      dt: ['f32', 1 / 60],
      seaLevel: ['f32', 0],
      /** Toward the key light: the sun, or the moon at night. */
      sunDir: ['vec3f', new Vector3(0.3, 0.6, -0.7).normalize()],
      night: ['f32', 0],
      sunColor: ['vec3f', new Color(1, 1, 1)],
      exposure: ['f32', 1],
      skyIrradiance: ['vec3f', new Color(0.3, 0.4, 0.6)],
      cameraUnderwater: ['f32', 0],
      horizonColor: ['vec3f', new Color(0.6, 0.7, 0.8)],
      cameraWaterHeight: ['f32', 0],
      /** Per metre. */
      waterAbsorption: ['vec3f', new Vector3(0.42, 0.075, 0.035)],
      windSpeed: ['f32', 7],
      waterScattering: ['vec3f', new Vector3(0.012, 0.018, 0.024)],
      envIntensity: ['f32', 1],
      /** In the x-z plane. */
      windDir: ['vec2f', new Vector2(0.35, 0.94).normalize()],
      reversedDepth: ['f32', 1],
      pad0: ['f32', 0],
      debug: ['vec4f', new Vector4(0, 0, 0, 1)],
    },
    { label },
  );
}

export type FrameBlock = ReturnType<typeof createFrameBlock>;

/** The fields that belong to a view; all others describe the world. */
export const FRAME_CAMERA_FIELDS: readonly string[] = [
  'view',
  'proj',
  'viewProj',
  'invView',
  'invProj',
  'invViewProj',
  'viewProjNoJitter',
  'prevViewProjNoJitter',
  'cameraPos',
  'near',
  'prevCameraPos',
  'far',
  'resolution',
  'invResolution',
  'jitter',
  'prevJitter',
  'reversedDepth',
] satisfies (keyof FrameBlock['fields'])[];

/** The frame as the player's camera sees it. */
export const frameBlock = createFrameBlock('frame');

const { fields: mainFields } = frameBlock;

/** The world's state: the application and the settings write it, every shader reads it. */
export const sharedUniforms = {
  time: mainFields.time,
  dt: mainFields.dt,
  seaLevel: mainFields.seaLevel,
  sunDir: mainFields.sunDir,
  sunColor: mainFields.sunColor,
  skyIrradiance: mainFields.skyIrradiance,
  horizonColor: mainFields.horizonColor,
  waterAbsorption: mainFields.waterAbsorption,
  waterScattering: mainFields.waterScattering,
  cameraUnderwater: mainFields.cameraUnderwater,
  cameraWaterHeight: mainFields.cameraWaterHeight,
  exposure: mainFields.exposure,
  windDir: mainFields.windDir,
  windSpeed: mainFields.windSpeed,
  night: mainFields.night,
  envIntensity: mainFields.envIntensity,
};

/** A frame block for another camera; it follows the world fields of `frameBlock`. */
export function createViewFrameBlock(label: string): FrameBlock {
  const block = createFrameBlock(label);
  const worldFields = block.order.filter(name => !FRAME_CAMERA_FIELDS.includes(name));
  const own: UniformBlock['fields'] = block.fields;
  const world: UniformBlock['fields'] = frameBlock.fields;
  block.onBeforePack = () => {
    for (const name of worldFields) own[name].value = world[name].value;
  };
  return block;
}

/** A camera with its planes, as both kinds of camera have them. */
export type ViewCamera = Camera & { near: number; far: number };

export interface CameraUniformOptions {
  /** Sub-pixel jitter in pixels. */
  jitterX?: number;
  jitterY?: number;
  /** Last frame's `viewProjNoJitter` and `cameraPos`; without them nothing seems to move. */
  prevViewProj?: Matrix4;
  prevCameraPos?: Vector3;
  block?: FrameBlock;
}

/** Describes a view to the shaders. Every call stores new objects: the last frame's may be kept. */
export function writeCameraUniforms(
  camera: ViewCamera,
  width: number,
  height: number,
  options: CameraUniformOptions = {},
) {
  const { jitterX = 0, jitterY = 0, prevViewProj, prevCameraPos, block = frameBlock } = options;
  camera.updateMatrixWorld();
  camera.matrixWorldInverse.copy(camera.matrixWorld).invert();
  const unjittered = new Matrix4().multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
  const jitter = new Vector2((2 * jitterX) / width, (2 * jitterY) / height);
  const jittered = new Matrix4().makeTranslation(jitter.x, jitter.y, 0).multiply(unjittered);
  const position = new Vector3().setFromMatrixPosition(camera.matrixWorld);

  const { fields } = block;
  fields.view.value = camera.matrixWorldInverse.clone();
  fields.proj.value = camera.projectionMatrix.clone();
  fields.viewProj.value = jittered;
  fields.invView.value = camera.matrixWorld.clone();
  fields.invProj.value = camera.projectionMatrix.clone().invert();
  fields.invViewProj.value = jittered.clone().invert();
  fields.viewProjNoJitter.value = unjittered;
  fields.prevViewProjNoJitter.value = (prevViewProj ?? unjittered).clone();
  fields.cameraPos.value = position;
  fields.prevCameraPos.value = (prevCameraPos ?? position).clone();
  fields.near.value = camera.near;
  fields.far.value = camera.far;
  fields.resolution.value = new Vector2(width, height);
  fields.invResolution.value = new Vector2(1 / width, 1 / height);
  fields.prevJitter.value = fields.jitter.value;
  fields.jitter.value = jitter;
  fields.reversedDepth.value = camera.reversedDepth ? 1 : 0;
}
