// Photographs the shipped props without a browser: npx tsx tools/photographProps.ts NAME [DISTANCE [TURN [HEIGHT]]]
// DISTANCE in metres from its middle, TURN in degrees round it, HEIGHT in degrees above it. Writes shots/prop-NAME.png.
import { mkdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { decode } from 'jpeg-js';
import { Vector3 } from 'three';
import { clamp, lerp, smoothstep } from '../src/math/numbers.ts';
import { toLinear, toSrgb } from './picture/colour.ts';
import { directions } from './picture/directions.ts';
import { writePng } from './picture/writePng.ts';
import { Rays } from './props/Rays.ts';

const [WIDTH, HEIGHT] = [800, 600];
/** Rays a side of a pixel. */
const FINE = 2;
const SUN = new Vector3(0.55, 0.62, 0.56).normalize();
/**
 * Used only for the shade on the ground; more directions make it smoother but cost a ray each.
 */
const SKY = directions(8);

const [name = 'wooden_crate_02', distance = '1.5', turn = '35', height = '25'] = process.argv.slice(2);
const folder = fileURLToPath(new URL('../assets/models/props/', import.meta.url));
const bundle = JSON.parse(readFileSync(`${folder}props.json`, 'utf8'));
const prop = bundle.props[name];
const bin = readFileSync(`${folder}props.bin`);
/**
 * A Buffer may begin anywhere within its memory, while typed arrays need aligned offsets. The copy
 * begins at 0, so the offsets below count from the start of the file.
 */
const block = bin.buffer.slice(bin.byteOffset, bin.byteOffset + bin.length);
/**
 * A vertex is nine floats, or 36 bytes: position, normal from 3, then u, v and texture layer from
 * 6. `vOff` counts vertices, not bytes.
 */
const vertices = new Float32Array(block, prop.vOff * 36, prop.vCount * 9);
const indices = new Uint32Array(block, bundle.indexByteOffset + prop.iOff * 4, prop.iCount);
/**
 * Spells out the corners as `Rays` wants them. For i = 10, the fourth index is looked up and its y
 * taken: the first corner of the second triangle.
 */
const corners = Float64Array.from({ length: 3 * indices.length }, (_, i) => {
  return vertices[9 * indices[Math.floor(i / 3)] + (i % 3)];
});
const rays = new Rays(corners);

type Maps = Record<'a' | 'n' | 'r', { data: Uint8Array; width: number }>;
const maps = new Map<number, Maps>();
/**
 * Decoded at the first hit on a layer and then kept, as thousands of rays ask for the same
 * pictures.
 */
function mapsOf(layer: number): Maps {
  const known = maps.get(layer);
  if (known) return known;
  const [a, n, r] = ['a', 'n', 'r'].map(kind =>
    decode(readFileSync(`${folder}p_${bundle.layers[layer]}_${kind}.jpg`), { useTArray: true }),
  );
  maps.set(layer, { a, n, r });
  return { a, n, r };
}

/** Blends the four texels around a point, each put through `read`. */
function sample({ data, width }: Maps['a'], u: number, v: number, read = (value: number) => value): Vector3 {
  // Texel centres lie at halves, and the limit leaves room for a neighbour on the right and below.
  // With a width of 1024, u = 1 gives 1023.5, is held at 1022.99, and blends texels 1022 and 1023.
  // The width serves both ways, so pictures must be square.
  const [x, y] = [clamp(u * width - 0.5, 0, width - 1.01), clamp(v * width - 0.5, 0, width - 1.01)];
  const [x0, y0] = [Math.floor(x), Math.floor(y)];
  const channel = (k: number) => {
    // The decoder gives four bytes a texel. `read` comes before the blending, so that colours are
    // mixed as linear light.
    const texel = (dx: number, dy: number) => read(data[4 * ((y0 + dy) * width + x0 + dx) + k] / 255);
    return lerp(lerp(texel(0, 0), texel(1, 0), x - x0), lerp(texel(0, 1), texel(1, 1), x - x0), y - y0);
  };
  return new Vector3(channel(0), channel(1), channel(2));
}

const vector = (vertex: number, first: number) => new Vector3().fromArray(vertices, 9 * vertex + first);
/**
 * Any hit will do here, which ends the cast early. It also overwrites the triangle and weights
 * that `rays` keeps of its last hit.
 */
const blocked = (point: Vector3, way: Vector3) =>
  rays.cast(point.x, point.y, point.z, way.x, way.y, way.z, 10, true) >= 0;

/** The light that comes back from what a ray has hit. */
function hitColour(eye: Vector3, way: Vector3, reach: number): Vector3 {
  // Read before anything calls `blocked`, whose casts would replace them.
  const own = [0, 1, 2].map(k => indices[3 * rays.triangle + k]);
  const weights = [1 - rays.second - rays.third, rays.second, rays.third];
  const blend = (first: number) =>
    own.reduce((sum, vertex, k) => sum.addScaledVector(vector(vertex, first), weights[k]), new Vector3());
  const point = eye.clone().addScaledVector(way, reach);
  const plain = blend(3).normalize();
  const { x: u, y: v, z: layer } = blend(6);
  const images = mapsOf(Math.round(layer));

  // As in the game: the axes are the ways in which u and v grow, the faster one at length 1.
  const [a, b, c] = own.map(vertex => vector(vertex, 0));
  // `sub` changes b and c themselves, which is fine because `vector` makes new ones at each call.
  const [ab, ac] = [b.sub(a), c.sub(a)];
  const [uvA, uvB, uvC] = own.map(vertex => vector(vertex, 6));
  const face = new Vector3().crossVectors(ab, ac);
  const growth = (axis: 'x' | 'y') =>
    new Vector3()
      .crossVectors(ac, face)
      .multiplyScalar(uvB[axis] - uvA[axis])
      .add(new Vector3().crossVectors(face, ab).multiplyScalar(uvC[axis] - uvA[axis]));
  // v grows down the picture, so the normal map's green, which points up, is subtracted below.
  const [right, down] = [growth('x'), growth('y')];
  // One factor for both keeps their proportion: lengths 4 and 2 become 1 and 0.5.
  const scale = 1 / Math.max(right.length(), down.length());
  const slope = sample(images.n, u, v).multiplyScalar(2).subScalar(1);
  const normal = plain
    .clone()
    .multiplyScalar(slope.z)
    .addScaledVector(right, slope.x * scale)
    .addScaledVector(down, -slope.y * scale)
    .normalize();

  const albedo = sample(images.a, u, v, toLinear);
  const { x: open, y: roughness, z: metalness } = sample(images.r, u, v);
  // Lifted a tenth of a millimetre, or the shadow ray could hit the very triangle it starts from.
  const start = point.clone().addScaledVector(plain, 1e-4);
  const lit = normal.dot(SUN) > 0 && !blocked(start, SUN) ? 3.4 : 0;
  const sky = lerp(0.25, 0.75, 0.5 + 0.5 * normal.y) * open;
  const half = new Vector3().subVectors(SUN, way).normalize();
  const toSun = Math.max(0, normal.dot(SUN));
  const spread = roughness ** 4;
  // The GGX distribution of highlights: the smoother the surface, the smaller and brighter the
  // glint.
  const glint = spread / (Math.PI * (Math.max(0, normal.dot(half)) ** 2 * (spread - 1) + 1) ** 2);
  const fresnel = (1 - Math.max(0, -normal.dot(way))) ** 5;
  // Non-metals mirror 4% of the light, without tint; metals mirror in their own colour. This must
  // precede the diffuse line, which scales `albedo` in place.
  const mirror = new Vector3(1, 1, 1).multiplyScalar(0.04).lerp(albedo, metalness);
  mirror.addScalar(fresnel * (1 - roughness) * (1 - mirror.x));
  const diffuse = albedo.multiplyScalar((1 - metalness) * (lit * toSun * 0.32 + sky));
  const reflected = skyColour(way.clone().reflect(normal)).multiplyScalar(open);
  return diffuse.add(mirror.multiply(reflected.addScalar((lit * toSun * glint) / 4)));
}

function skyColour(way: Vector3): Vector3 {
  return new Vector3(0.42, 0.38, 0.33).lerp(new Vector3(0.5, 0.66, 0.9), smoothstep(-0.1, 0.15, way.y));
}

function trace(eye: Vector3, way: Vector3): Vector3 {
  const reach = rays.cast(eye.x, eye.y, eye.z, way.x, way.y, way.z, 100);
  if (reach >= 0) return hitColour(eye, way, reach);
  // The ground lies 1 mm below the prop, so that the two don't coincide. Seen from above it, a ray
  // that climbs gets a negative distance and a level one an infinite one; both show the sky.
  const toGround = (prop.min[1] - 0.001 - eye.y) / way.y;
  if (toGround < 0 || toGround > 12) return skyColour(way);
  const point = eye.clone().addScaledVector(way, toGround);
  // Raising y by just over 1 turns the ball of directions into ones that all point upwards. In the
  // sun with four of eight open, the light is 0.7 + 0.25 = 0.95.
  const seen = SKY.filter(([x, y, z]) => !blocked(point, new Vector3(x, y + 1.001, z).normalize())).length;
  const light = (blocked(point, SUN) ? 0 : 0.7) + (0.5 * seen) / SKY.length;
  return new Vector3(0.36, 0.31, 0.24).multiplyScalar(light);
}

const middle = new Vector3(...prop.min).add(new Vector3(...prop.max)).multiplyScalar(0.5);
const [yaw, pitch] = [Number(turn), Number(height)].map(degrees => (degrees * Math.PI) / 180);
/**
 * Points from the prop to the camera: a turn of 0 looks from +z, one of 90 from +x.
 */
const back = new Vector3(Math.sin(yaw) * Math.cos(pitch), Math.sin(pitch), Math.cos(yaw) * Math.cos(pitch));
const eye = middle.clone().addScaledVector(back, Number(distance));
const right = new Vector3(0, 1, 0).cross(back).normalize();
const up = back.clone().cross(right);

const rgb = new Uint8Array(3 * WIDTH * HEIGHT);
for (let pixel = 0; pixel < WIDTH * HEIGHT; pixel++) {
  const sum = new Vector3();
  for (let i = 0; i < FINE * FINE; i++) {
    const x = (pixel % WIDTH) + ((i % FINE) + 0.5) / FINE - WIDTH / 2;
    const y = Math.floor(pixel / WIDTH) + (Math.floor(i / FINE) + 0.5) / FINE - HEIGHT / 2;
    // The picture plane stands 1.3 picture heights away, or 780 pixels, which makes a view about
    // 42 degrees high.
    const way = back
      .clone()
      .multiplyScalar(-1.3 * HEIGHT)
      .addScaledVector(right, x)
      .addScaledVector(up, -y)
      .normalize();
    sum.add(trace(eye, way));
  }
  // A film's soft shoulder.
  const shown = sum.toArray().map(light => toSrgb(1 - Math.exp((-1.25 * light) / FINE ** 2)));
  rgb.set(
    shown.map(value => Math.round(255 * value)),
    3 * pixel,
  );
}
mkdirSync('shots', { recursive: true });
writePng(`shots/prop-${name}.png`, WIDTH, HEIGHT, rgb);
