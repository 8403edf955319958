// A film of old paint that has let go where the timber works most.

struct WoodPaint {
  covered: f32,
  color: vec3f,
  roughness: f32,
  ao: f32,
  slope: vec2f,
  // The film's broken edge stands out.
  edgeSlope: vec2f,
}

const WOOD_TEXEL: f32 = 1.0 / 1024.0;

fn woodChipAt(b: WoodBoard, x: f32, y: f32) -> f32 {
  return woodTap(vlgWoodA, b.at + vec2f(x, y) * WOOD_TEXEL, vec2f(0.5, 1.0), b.isUpright).a;
}

fn woodPaint(w: WoodPart, b: WoodBoard) -> WoodPaint {
  var film: WoodPaint;
  let chip = b.grain.a;
  // The lower edges of lapped boards and of walls lose theirs first.
  let lapEdge = select(0.0, 1.0 - smoothstep(0.0, 0.18, fract(w.uv.y / 0.2)), w.kind == WOOD_lap);
  let foot = select(0.0, 1.0 - smoothstep(0.0, 0.7, w.uv.y), woodIsWall(w.kind));
  let wear = clamp(0.395 - 0.32 * (w.paint - 0.4) + 0.05 * lapEdge + 0.05 * foot, 0.15, 0.55);
  film.covered = smoothstep(wear - 0.012, wear + 0.012, chip);

  let edge = (1.0 - smoothstep(0.0, 0.025, abs(chip - wear))) * b.near;
  if (edge > 0.0) {
    let rise = vec2f(
      woodChipAt(b, 1.0, 0.0) - woodChipAt(b, -1.0, 0.0),
      woodChipAt(b, 0.0, 1.0) - woodChipAt(b, 0.0, -1.0),
    );
    film.edgeSlope = -9.0 * edge * rise;
  }

  let g = select(w.uv, w.uv.yx, b.isUpright);
  let brushed = woodTap(vlgPaintN, vec2f(1.0, 2.0) * g + 3.7 * b.shift, vec2f(1.0, 2.0), b.isUpright);
  let fade = saturate(0.55 * b.dirt.a + 0.25 * b.weather + 0.2 * b.broad);
  let chalk = 0.64 * w.tint + vec3f(0.27, 0.265, 0.25);
  // Light paints turn yellow and grey.
  let aging = smoothstep(0.45, 0.8, luminance(w.tint)) * (0.6 + 0.4 * b.dirt.a);
  let aged = mix(w.tint, w.tint * vec3f(0.86, 0.84, 0.77), aging);
  film.color = mix(aged, chalk, 0.5 * fade) * (1.0 + 0.16 * (brushed.b - 0.5));
  film.roughness = mix(0.4, 0.7, brushed.b) + 0.12 * fade;
  film.ao = mix(1.0, b.relief.a, 0.35) * brushed.a;
  film.slope = 0.3 * vlmSlopeOf(b.relief.rg) + vlmSlopeOf(brushed.rg);
  return film;
}
