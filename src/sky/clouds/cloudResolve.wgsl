// Rebuilds the clouds' picture from this frame's traced pixels and the picture of the last frame.

// Enough traced pixels for a workgroup's pixels and their neighbours, at any lattice.
const TILE_TEXELS = (WG_X + 3) * (WG_Y + 3);
// The largest distance, in kilometres; smaller than the least one means none.
const FARTHEST = SC_FAR * 0.001;
const NO_DEPTH = 0.001;

var<workgroup> scTileColor: array<vec4f, TILE_TEXELS>;
var<workgroup> scTileMeta: array<vec4f, TILE_TEXELS>;

var<private> tileOrigin: vec2i;
var<private> tileWidth: i32;

fn clampTraced(pixel: vec2i) -> vec2i {
  return clamp(pixel, vec2i(0), vec2i(textureDimensions(scCurrentColor)) - 1);
}

// Place of a traced pixel in the workgroup's tile.
fn tileIndex(traced: vec2i) -> i32 {
  let place = clampTraced(traced) - tileOrigin;
  return place.y * tileWidth + place.x;
}

fn loadTile(invocation: i32) {
  for (var j = invocation; j < tileWidth * tileWidth; j += WG_X * WG_Y) {
    let traced = clampTraced(tileOrigin + vec2i(j % tileWidth, j / tileWidth));
    scTileColor[j] = textureLoad(scCurrentColor, traced, 0);
    scTileMeta[j] = textureLoad(scCurrentMeta, traced, 0);
  }
}

// Between the traced pixels, while a pixel has no history. Soft: blocks would show at each turn of the camera.
fn tracedColor(s: vec2f) -> vec4f {
  let i = vec2i(floor(s));
  let f = fract(s);
  let top = mix(scTileColor[tileIndex(i)], scTileColor[tileIndex(i + vec2i(1, 0))], f.x);
  let bottom = mix(scTileColor[tileIndex(i + vec2i(0, 1))], scTileColor[tileIndex(i + 1)], f.x);
  return mix(top, bottom, f.y);
}

fn previousMeta(pixel: vec2i) -> vec4f {
  let last = vec2i(textureDimensions(scPreviousMeta)) - 1;
  return textureLoad(scPreviousMeta, clamp(pixel, vec2i(0), last), 0);
}

fn store(pixel: vec2i, color: vec4f, depth: f32, carried: f32, cost: f32, fraction: f32) {
  textureStore(scOutputColor, pixel, vec4f(max(color.rgb, vec3f(0.0)), sat(color.a)));
  textureStore(scOutputMeta, pixel, vec4f(depth, carried, cost, fraction));
}

@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(
  @builtin(global_invocation_id) id: vec3u,
  @builtin(workgroup_id) group: vec3u,
  @builtin(local_invocation_index) invocation: u32,
) {
  let lattice = i32(scf.sampling.z);
  let slot = vec2i(scf.sampling.xy);
  let groupSize = vec2i(WG_X, WG_Y);
  tileWidth = (groupSize.x + lattice - 1) / lattice + 3;
  tileOrigin = vec2i(floor(vec2f(vec2i(group.xy) * groupSize - slot) / f32(lattice))) - 1;
  loadTile(i32(invocation));
  workgroupBarrier();

  let size = textureDimensions(scOutputColor);
  if (any(id.xy >= size)) {
    return;
  }
  let pixel = vec2i(id.xy);
  let historySize = vec2f(size);
  let uv = (vec2f(pixel) + 0.5) / historySize;
  let isFresh = all(pixel % lattice == slot);
  let s = vec2f(pixel - slot) / f32(lattice);
  let nearest = vec2i(round(s));
  let estimate = tracedColor(s);
  let tracedMeta = scTileMeta[tileIndex(nearest)];
  let depth = max(tracedMeta.r, NO_DEPTH);
  if (scf.sampling.w <= 0.5) {
    store(pixel, estimate, depth, depth, tracedMeta.b, 0.0);
    return;
  }

  // The nearest cloud around the pixel decides where the pixel was in the last frame.
  let stored = previousMeta(pixel).g;
  var reach = select(FARTHEST, stored, stored >= NO_DEPTH);
  var low = estimate;
  var high = estimate;
  for (var i = 0; i < 9; i++) {
    let offset = vec2i(i % 3, i / 3) - 1;
    let neighbour = scTileColor[tileIndex(clampTraced(nearest) + offset)];
    low = min(low, neighbour);
    high = max(high, neighbour);
    let carried = previousMeta(pixel + offset).g;
    if (carried >= NO_DEPTH) {
      reach = min(reach, carried);
    }
  }
  if (stored < NO_DEPTH) {
    reach = min(reach, depth);
  }
  let drift = vec3f(scf.windDelta.x, 0.0, scf.windDelta.y);
  let point = scf.position.xyz + scRay(uv) * reach * 1000.0 - drift;
  let previous = scProjectPrevious(point);
  let inside = all(previous.xy >= vec2f(0.0)) && all(previous.xy <= vec2f(1.0));
  let old = previousMeta(vec2i(floor(previous.xy * historySize))).g;
  if (previous.z <= 0.0 || !inside || old < NO_DEPTH) {
    store(pixel, estimate, depth, depth, tracedMeta.b, 0.0);
    return;
  }

  // Where the surroundings are one colour, as in clear sky and below the horizon, nothing else could remain.
  var history = low;
  if (any(low != high)) {
    history = clamp(catmullRom(scPreviousColor, previous.xy), low, high);
  }
  var fraction = 1.0;
  var carried = depth;
  if (isFresh) {
    // Distant clouds keep more of their history.
    let retain = select(mix(0.25, 0.65, smoothstep(8.0, 30.0, depth)), 0.25, estimate.a < 0.0001);
    fraction = min(scf.temporal.x, retain) * (1.0 - scf.temporal.y);
  } else {
    let expected = distance(point, scf.previousPosition.xyz) * 0.001;
    let isSteady = length((previous.xy - uv) * historySize) <= 0.5;
    if (isSteady || abs(old - expected) <= max(0.001, 0.15 * expected)) {
      carried = old;
    }
  }
  store(pixel, mix(estimate, history, fraction), depth, carried, tracedMeta.b, fraction);
}
