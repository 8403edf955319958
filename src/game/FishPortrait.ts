import { Color, Euler, MathUtils, Matrix4, Scene, Vector3, Vector4 } from 'three';
import { FullscreenPass } from '../gpu/FullscreenPass.ts';
import { createViewFrameBlock, writeCameraUniforms } from '../gpu/frameBlock.ts';
import { GPU } from '../gpu/GPU.ts';
import { RenderTarget } from '../gpu/RenderTarget.ts';
import { UniformBlock } from '../gpu/UniformBlock.ts';
import { clamp } from '../math/numbers.ts';
import { acesFilmicWgsl } from '../post/grading/FinalPass.ts';
import { FishProps } from '../reef/fish/display/FishProps.ts';
import { MeshRenderer, type PassOptions } from '../render/drawing/MeshRenderer.ts';
import { SCENE_DEPTH_FORMAT } from '../render/drawing/renderLayers.ts';
import { ReversedDepthCamera } from '../render/ReversedDepthCamera.ts';
import resolveCode from './FishPortrait.wgsl?raw';
import { fishLengthCm } from './fishMeasures.ts';
import type { CatchPortrait } from './hud/GameHud.ts';
import { type PortraitPose, posePortrait } from './portraitPose.ts';
import { type SpeciesKey, speciesKeys, speciesTable } from './species.ts';

/** Small numbers, or the smallest fish would tremble; the others wait where no camera reaches. */
const STUDIO = new Vector3(0, 200, 0);
const PARKED = new Matrix4().makeTranslation(0, 50, 0);
const PARKED_LENGTH = 0.3;

const FIELD_OF_VIEW = 16;
/** Share of the picture's width for the fish with its margin, which is 8 % of its length. */
const FILL = 0.78;
const MARGIN = 1.08;
const MAX_WIDTH = 1600;

/** The softbox's azimuth (radians): it travels from the first on, and after its way starts again. */
const SWEEP_FROM = -1.1;
const SWEEP_WAY = 2.6;
const SWEEP_SPEED = 0.32;

const place = new Matrix4();
const turn = new Euler();

/** A landed fish in a little photo studio of its own, alive on the catch card's canvas. */
export class FishPortrait implements CatchPortrait {
  readonly props = new FishProps();
  readonly scene = new Scene();
  readonly camera = new ReversedDepthCamera(FIELD_OF_VIEW, 2, 0.05, 200);
  readonly block = createViewFrameBlock('fishPortrait');
  readonly light = {
    /** Above, to the left of the picture and toward the camera. */
    dir: new Vector3(-0.45, 0.78, 0.55).normalize(),
    color: new Color(3.1, 3, 2.85),
    env: 1,
    sweep: 0.4,
  };
  /** `ss` is the number of samples along each side of a pixel. */
  readonly params = new UniformBlock(
    'PortraitParams',
    { exposure: ['f32', 1.15], ss: ['f32', 2] },
    { label: 'portrait' },
  );
  /** The species in the studio. */
  shown: SpeciesKey | null = null;
  /** The running picture, and the seconds since it began. */
  live: { species: SpeciesKey; kg: number; t: number } | null = null;

  private readonly _renderer = new MeshRenderer();
  private readonly _target = new RenderTarget(2, 2, {
    label: 'portrait',
    colors: [{ name: 'live', format: 'rgba16float' }],
    depth: SCENE_DEPTH_FORMAT,
  });
  private readonly _pose: PortraitPose = { x: 0, y: 0, yaw: 0, pitch: 0, roll: 0, curl: 0, jaw: 0 };
  private _canvas: HTMLCanvasElement | null = null;
  private _context: GPUCanvasContext | null = null;
  private _pass: PassOptions | undefined;
  private _resolve: FullscreenPass | undefined;

  constructor() {
    for (const species of speciesKeys) {
      const look = { seed: 0.37, cloudy: 0.08 };
      this.props.add('whole', speciesTable[species].model, PARKED, 'flat', PARKED_LENGTH, look);
    }
    const mesh = this.props.build();
    mesh.name = 'FishPortrait';
    // Fish fade only in the distance, where none is ever seen here.
    mesh.clear();
    this.scene.add(mesh);
    this._lightStudio();
  }

  /** Has the pipelines compiled, so that already the first card shows its fish. */
  prepare() {
    this._renderer.prepare(this.scene, this._createPass());
    this._resolve ??= this._createResolve();
  }

  attach(canvas: HTMLCanvasElement): boolean {
    if (!GPU.device) return false;
    if (canvas === this._canvas) return true;
    const context = canvas.getContext('webgpu');
    if (!context) return false;
    context.configure({ device: GPU.device, format: GPU.format, alphaMode: 'premultiplied' });
    this._canvas = canvas;
    this._context = context;
    return true;
  }

  show(species: SpeciesKey, kg: number) {
    this.live = { species, kg, t: 0 };
  }

  detach() {
    this.live = null;
  }

  /** Draws the picture while one runs. */
  update(dt: number) {
    const { live, light, _canvas: canvas, _context: context } = this;
    if (!live || !canvas || !context) return;
    live.t += dt;
    fitCanvas(canvas);
    const samples = this.params.fields.ss.value;
    const isResized = this._target.setSize(canvas.width * samples, canvas.height * samples);
    if (isResized || !this._pass) this._pass = this._createPass();

    const length = fishLengthCm(live.species, live.kg) / 100;
    posePortrait(this._pose, live.t);
    this._place(live.species, length);
    light.sweep = SWEEP_FROM + ((SWEEP_SPEED * live.t) % SWEEP_WAY);
    this._frame(length);
    this._renderer.render(this.scene, this._pass);

    this._resolve ??= this._createResolve();
    this._resolve.render({
      colorViews: [context.getCurrentTexture().createView()],
      clear: [0, 0, 0, 0],
      frameBlock: this.block,
    });
  }

  /** Side-on, head to the left. */
  private _place(species: SpeciesKey, length: number) {
    const { props, shown, _pose: pose } = this;
    if (shown && shown !== species) props.place(speciesKeys.indexOf(shown), PARKED, 'flat', PARKED_LENGTH);
    this.shown = species;
    // The pose's head points right; turned about, pitch and roll change their signs.
    place.makeRotationFromEuler(turn.set(-pose.roll, pose.yaw + Math.PI, -pose.pitch, 'YZX'));
    place.setPosition(STUDIO.x + pose.x * length, STUDIO.y + pose.y * length, STUDIO.z);
    props.place(speciesKeys.indexOf(species), place, 'flat', length, pose);
  }

  /** From so far away that fish of all sizes span the same share of the picture. */
  private _frame(length: number) {
    const { camera, block, _target: target } = this;
    camera.aspect = target.width / target.height;
    const halfWidth = Math.tan(MathUtils.degToRad(FIELD_OF_VIEW / 2)) * camera.aspect;
    const distance = (MARGIN * length) / FILL / 2 / halfWidth;
    camera.near = Math.max(0.02, distance - 2 * length);
    camera.far = distance + 4 * length;
    camera.position.set(STUDIO.x, STUDIO.y + 0.06 * distance, STUDIO.z + distance);
    camera.lookAt(STUDIO);
    camera.updateProjectionMatrix();
    writeCameraUniforms(camera, target.width, target.height, { block });
  }

  /** The studio's light in place of the world's. */
  private _lightStudio() {
    const { block, light } = this;
    const { fields } = block;
    const followWorld = block.onBeforePack;
    const debug = new Vector4();
    block.onBeforePack = packed => {
      followWorld?.(packed);
      fields.sunDir.value = light.dir;
      fields.sunColor.value = light.color;
      fields.envIntensity.value = light.env;
      fields.night.value = 0;
      fields.debug.value = debug.set(light.sweep, 0, 0, 0);
      // Thin fins are dithered anew in every frame; no other frame smooths them here.
      fields.frameIndex.value = 0;
    };
  }

  /** For the target's current size. */
  private _createPass(): PassOptions {
    const { texture, depthTexture, formats } = this._target;
    return {
      label: 'fish portrait',
      kind: 'color',
      camera: this.camera,
      frameBlock: this.block,
      colorViews: [texture.view()],
      colorFormats: formats,
      clearColors: [[0, 0, 0, 0]],
      depthView: depthTexture?.view(),
      depthFormat: SCENE_DEPTH_FORMAT,
      clearDepth: 0,
      defines: { STUDIO_LIGHTING: 1 },
    };
  }

  private _createResolve(): FullscreenPass {
    return new FullscreenPass({
      label: `fish portrait ${GPU.format}`,
      bindings: {
        portrait: { uniform: this.params },
        portraitLight: { texture: this._target.texture, sampleType: 'unfilterable-float' },
      },
      code: acesFilmicWgsl + resolveCode,
      colorFormats: [GPU.format],
    });
  }
}

/** As many pixels as the screen has there, within reason. */
function fitCanvas(canvas: HTMLCanvasElement) {
  const { clientWidth, clientHeight } = canvas;
  const ratio = Math.min(2, window.devicePixelRatio || 1);
  const width = clamp(Math.round(clientWidth * ratio), 2, MAX_WIDTH);
  const height = Math.max(2, Math.round((width * clientHeight) / Math.max(1, clientWidth)));
  if (canvas.width !== width) canvas.width = width;
  if (canvas.height !== height) canvas.height = height;
}
