import { type Camera, Color, Matrix4, Vector2, Vector3, Vector4 } from 'three';
import { UniformBlock } from './UniformBlock.ts';

/** Gravitational acceleration, m/s². */
export const GRAVITY = 9.81;

/** Metres above and below the water between which its surface may cut the lens. */
export const UW_STRADDLE = 0.35;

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

/** What a call writes into a block, apart from plain numbers. */
function createViewValues() {
  return {
    view: new Matrix4(),
    proj: new Matrix4(),
    viewProj: new Matrix4(),
    invView: new Matrix4(),
    invProj: new Matrix4(),
    invViewProj: new Matrix4(),
    viewProjNoJitter: new Matrix4(),
    prevViewProjNoJitter: new Matrix4(),
    cameraPos: new Vector3(),
    prevCameraPos: new Vector3(),
    resolution: new Vector2(),
    invResolution: new Vector2(),
    jitter: new Vector2(),
  };
}

type ViewValues = ReturnType<typeof createViewValues>;

/** Two sets for each block, which take turns. */
const viewValues = new WeakMap<FrameBlock, [next: ViewValues, last: ViewValues]>();
const shift = new Matrix4();

/**
 * Describes a view to the shaders. What the call before has stored stays as it is, so that a frame can be
 * compared with the last one; whoever needs it for longer copies it.
 */
export function writeCameraUniforms(
  camera: ViewCamera,
  width: number,
  height: number,
  options: CameraUniformOptions = {},
) {
  const { jitterX = 0, jitterY = 0, prevViewProj, prevCameraPos, block = frameBlock } = options;
  let sets = viewValues.get(block);
  if (!sets) viewValues.set(block, (sets = [createViewValues(), createViewValues()]));
  const next = sets[0];
  sets[0] = sets[1];
  sets[1] = next;

  camera.updateMatrixWorld();
  next.view.copy(camera.matrixWorld).invert();
  camera.matrixWorldInverse.copy(next.view);
  next.proj.copy(camera.projectionMatrix);
  next.viewProjNoJitter.multiplyMatrices(next.proj, next.view);
  next.jitter.set((2 * jitterX) / width, (2 * jitterY) / height);
  shift.makeTranslation(next.jitter.x, next.jitter.y, 0);
  next.viewProj.multiplyMatrices(shift, next.viewProjNoJitter);
  next.invView.copy(camera.matrixWorld);
  next.invProj.copy(next.proj).invert();
  next.invViewProj.copy(next.viewProj).invert();
  next.prevViewProjNoJitter.copy(prevViewProj ?? next.viewProjNoJitter);
  next.cameraPos.setFromMatrixPosition(camera.matrixWorld);
  next.prevCameraPos.copy(prevCameraPos ?? next.cameraPos);
  next.resolution.set(width, height);
  next.invResolution.set(1 / width, 1 / height);

  const { fields } = block;
  fields.view.value = next.view;
  fields.proj.value = next.proj;
  fields.viewProj.value = next.viewProj;
  fields.invView.value = next.invView;
  fields.invProj.value = next.invProj;
  fields.invViewProj.value = next.invViewProj;
  fields.viewProjNoJitter.value = next.viewProjNoJitter;
  fields.prevViewProjNoJitter.value = next.prevViewProjNoJitter;
  fields.cameraPos.value = next.cameraPos;
  fields.prevCameraPos.value = next.prevCameraPos;
  fields.near.value = camera.near;
  fields.far.value = camera.far;
  fields.resolution.value = next.resolution;
  fields.invResolution.value = next.invResolution;
  fields.prevJitter.value = fields.jitter.value;
  fields.jitter.value = next.jitter;
  fields.reversedDepth.value = camera.reversedDepth ? 1 : 0;
}
