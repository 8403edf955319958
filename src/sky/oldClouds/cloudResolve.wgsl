// Rebuilds the picture from the pixels just traced and from the last picture.

// The turn in which a pixel of each block is traced after a new beginning.
fn slotRank(pixel: vec2i) -> f32 {
  let p = pixel % CL_BLOCK;
  return f32(4 * pairRank(p % 2) + pairRank(p / 2));
}

fn pairRank(p: vec2i) -> i32 {
  return 2 * abs(p.x - p.y) + p.y;
}

// Between the traced pixels.
fn tracedAround(pixel: vec2i) -> vec4f {
  let size = vec2f(textureDimensions(traceTex));
  let uv = ((vec2f(pixel) - cloudsTrace.slot) / f32(CL_BLOCK) + 0.5) / size;
  return clOver(
    textureSampleLevel(traceTex, smpLinearClamp, uv, 0.0),
    textureSampleLevel(highTrace, smpLinearClamp, uv, 0.0),
  );
}

// What lies outside the range of the colours around it is an old light, or a cloud that has moved on. It is pulled
// toward their middle with all channels at once: light and transmittance apart would make dark holes.
fn pullIntoRange(color: vec4f, least: vec4f, most: vec4f) -> vec4f {
  let middle = 0.5 * (least + most);
  let reach = 0.75 * (most - least) + 0.01;
  let share = reach / max(abs(color - middle), vec4f(0.0001));
  return mix(middle, color, min(min(min(share.r, share.g), min(share.b, share.a)), 1.0));
}

fn projectPrevious(d: vec3f) -> vec2f {
  return cloudsProject(d, cloudsTrace.prevRight, cloudsTrace.prevUp, cloudsTrace.prevFwd, cloudsTrace.prevTan);
}

@compute @workgroup_size(WG_X, WG_Y, WG_Z)
fn main(@builtin(global_invocation_id) id: vec3u) {
  if (any(id.xy >= textureDimensions(dstHistory))) {
    return;
  }
  let pixel = vec2i(id.xy);
  let uv = (vec2f(pixel) + 0.5) / layer.viewSize;
  let rd = cloudsViewDir(uv);
  if (rd.y <= -0.035) {
    textureStore(dstHistory, pixel, vec4f(0.0, 0.0, 0.0, 1.0));
    return;
  }
  let block = pixel / CL_BLOCK;
  let isFresh = all(pixel % CL_BLOCK == vec2i(cloudsTrace.slot));
  let isRebuilding = cloudsTrace.rebuildK >= 0.0;

  // Cirrus and clouds move differently across the picture.
  let motion = textureLoad(motionTex, block, 0).rg;
  let low = normalize(rd * motion.r * 1000.0 + cloudsTrace.camDelta);
  let high = normalize(rd * cloudsShell(layer.camY, rd, layer.cirrusAlt) + cloudsTrace.camDeltaHi);
  let before = select(high, low, motion.g > 0.3);
  let place = mix(projectPrevious(high), projectPrevious(low), smoothstep(0.1, 0.5, motion.g));
  let isKnown = cloudsTrace.historyValid > 0.5
    && dot(before, cloudsTrace.prevFwd) > 0.01
    && all(place > vec2f(0.0))
    && all(place < vec2f(1.0))
    && before.y > -0.05;

  var color: vec4f;
  if (isKnown) {
    color = max(catmullRom(srcHistory, place), vec4f(0.0));
    if (!isRebuilding) {
      color = pullIntoRange(color, textureLoad(boxMin, block, 0), textureLoad(boxMax, block, 0));
    } else if (slotRank(pixel) > cloudsTrace.rebuildK) {
      // Without a sample of its own yet, it shows the mean of those around it.
      color = mix(color, tracedAround(pixel), 1.0 / (cloudsTrace.rebuildK + 1.0));
    }
  } else {
    color = tracedAround(pixel);
  }
  if (isFresh) {
    let traced = clOver(textureLoad(traceTex, block, 0), textureLoad(highTrace, block, 0));
    let least = cloudsTrace.minAlpha;
    let moved = length((place - uv) * layer.viewSize);
    let share = clamp(0.1 * moved + least, least, max(least, 0.35));
    color = mix(color, traced, select(1.0, share, isKnown && !isRebuilding));
  }
  textureStore(dstHistory, pixel, vec4f(max(color.rgb, vec3f(0.0)), sat(color.a)));
}
