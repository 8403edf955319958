import { Color, Vector2, Vector3, Vector4 } from 'three';
import { UniformBlock } from '../gpu/UniformBlock.ts';

/** Lamps that one frame can show, the flashlight included. */
export const MAX_LOCAL_LIGHTS = 8;

const slots = () => Array.from({ length: MAX_LOCAL_LIGHTS }, () => new Vector4());

/** The lamps of the frame, as shaders read them. Slots from `count` on hold whatever was there before. */
export const localLightParams = new UniformBlock(
  'LocalLightParams',
  {
    /** Place, and the range squared. */
    pos: [`vec4f[${MAX_LOCAL_LIGHTS}]`, slots()],
    /** Colour times strength, and the cosine of the inner cone. */
    col: [`vec4f[${MAX_LOCAL_LIGHTS}]`, slots()],
    /** Axis, and the cosine of the outer cone. */
    dir: [`vec4f[${MAX_LOCAL_LIGHTS}]`, slots()],
    /** Of the shelter around the lamp: x and z of its middle, cosine and sine of its turn. */
    shelter: [`vec4f[${MAX_LOCAL_LIGHTS}]`, slots()],
    /** Half of its size in x and z, or 0 for a lamp in the open; the roof's height and slope. */
    shelterSize: [`vec4f[${MAX_LOCAL_LIGHTS}]`, slots()],
    /** Tops of its walls at +x, −x, +z and −z. */
    shelterWalls: [`vec4f[${MAX_LOCAL_LIGHTS}]`, slots()],
    count: ['i32', 0],
    flashOn: ['f32', 0],
    flashCone: ['vec2f', new Vector2(0.99, 0.82)],
    flashPos: ['vec3f', new Vector3()],
    flashDir: ['vec3f', new Vector3(0, 0, -1)],
    flashCol: ['vec3f', new Color(0, 0, 0)],
  },
  { label: 'localLights' },
);

const { flashOn, flashPos, flashDir, flashCol, flashCone } = localLightParams.fields;

/** The player's flashlight. Blocks that take these handles in place of their own always hold its values. */
export const FLASH = { on: flashOn, pos: flashPos, dir: flashDir, col: flashCol, cone: flashCone };
