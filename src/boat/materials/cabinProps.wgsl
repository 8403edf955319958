// Small things in the wheelhouse. Each function paints the surface; printed things go by uv from 0 to 1.

// 1 where `uv` lies between two corners.
fn boatInBox(uv: vec2f, low: vec2f, high: vec2f) -> f32 {
  return select(0.0, 1.0, all(uv >= low) && all(uv <= high));
}

fn boatWrinklePaint(s: ptr<function, Surface>, p: vec3f) -> f32 {
  let wrinkle = mx_noise_float3(380.0 * p);
  let scuff = boatLstep(0.35, 0.6, boatFbm(p * vec3f(6.0, 14.0, 6.0), 3));
  s.albedo = mix(s.albedo * (1.0 + 0.08 * wrinkle), s.albedo + 0.05, 0.6 * scuff);
  s.roughness += 0.08 * wrinkle - 0.15 * scuff;
  return 0.00015 * wrinkle;
}

fn boatPrintedPage(s: ptr<function, Surface>, uv: vec2f) {
  let row = fract(34.0 * uv.y);
  let word = step(0.18, cellHash(floor(vec2f(16.0 * uv.x, 34.0 * uv.y))));
  let text = boatInBox(uv, vec2f(0.08, 0.06), vec2f(0.92, 0.82));
  let letters = boatLstep(0.35, 0.45, row) * boatInvstep(0.7, 0.8, row) * word * text;
  let header = boatInBox(uv, vec2f(0.08, 0.86), vec2f(0.6, 0.93));
  let table = boatLstep(0.478, 0.49, abs(fract(4.0 * uv.x) - 0.5)) * text;
  let ink = max(max(0.7 * letters, 0.85 * header), 0.5 * table);
  let cup = 0.5 * boatInvstep(0.0, 0.02, abs(length(uv - vec2f(0.7, 0.3)) - 0.16));
  let paper = mix(vec3f(0.86, 0.84, 0.78), vec3f(0.1, 0.1, 0.12), ink);
  s.albedo = mix(paper, vec3f(0.45, 0.3, 0.18), cup);
  s.roughness = 0.9;
}

fn boatPaperChart(s: ptr<function, Surface>, uv: vec2f) {
  let shore = boatFbm(vec3f(3.0 * uv + vec2f(1.3, 4.2), 0.7), 4) + 1.4 * (uv.x - 0.55);
  let land = boatLstep(0.0, 0.02, shore);
  let contours = boatInvstep(0.03, 0.06, abs(fract(7.0 * shore) - 0.5)) * (1.0 - land);
  let folds = boatInvstep(0.0, 0.006, abs(uv.x - 0.5)) + boatInvstep(0.0, 0.006, abs(uv.y - 0.5));
  let course = boatInvstep(0.001, 0.004, abs(uv.y - 0.2 - 0.45 * uv.x))
    * boatInBox(uv, vec2f(0.1, 0.0), vec2f(0.7, 1.0));
  let paper = mix(vec3f(0.72, 0.8, 0.84), vec3f(0.86, 0.78, 0.58), land)
    * (1.0 - 0.25 * contours) * (1.0 - 0.2 * folds);
  s.albedo = mix(paper, vec3f(0.2, 0.2, 0.22), 0.8 * course);
  s.roughness = 0.85;
}

// A red boat between sea and sky; the variant moves it.
fn boatPhoto(s: ptr<function, Surface>, uv: vec2f, variant: f32) {
  let horizon = 0.45 + 0.03 * sin(3.0 * uv.x + 6.0 * variant);
  let view = select(vec3f(0.45, 0.65, 0.85), vec3f(0.08, 0.22, 0.35), uv.y < horizon);
  let fromBoat = length((uv - vec2f(0.4 + 0.2 * variant, horizon)) * vec2f(1.0, 3.0));
  let picture = mix(view, vec3f(0.85, 0.25, 0.12), boatInvstep(0.06, 0.08, fromBoat))
    * (0.15 * mx_noise_float3(vec3f(20.0 * uv, 9.0 * variant)) + 0.9);
  s.albedo = mix(vec3f(0.92, 0.9, 0.86), picture, boatInBox(uv, vec2f(0.07), vec2f(0.93, 0.8)));
  s.roughness = 0.3;
}

fn boatLabelTape(s: ptr<function, Surface>, uv: vec2f) {
  let letters = step(0.3, fract(7.0 * uv.x)) * step(0.3, cellHash(vec2f(floor(28.0 * uv.x), 3.0)))
    * boatInBox(uv, vec2f(0.0, 0.25), vec2f(1.0, 0.75));
  s.albedo = mix(vec3f(0.85, 0.85, 0.82), vec3f(0.05), letters);
}

fn boatHeavyFabric(s: ptr<function, Surface>, p: vec3f) -> f32 {
  let fold = boatFbm(p * vec3f(9.0, 4.0, 9.0), 2);
  let stitch = boatLstep(0.486, 0.494, abs(fract(p.y / 0.31) - 0.5)) * step(0.5, fract(160.0 * (p.x + p.z)));
  s.albedo *= (0.35 * fold + 0.8) * (1.0 - 0.3 * stitch);
  s.roughness = 0.65 + 0.1 * fold;
  return 0.004 * fold;
}

// Returns the height of the relief.
fn boatCabinProp(s: ptr<function, Surface>, p: vec3f, uv: vec2f, aux: vec4f) -> f32 {
  switch i32(round(aux.z)) {
    case 4: { return boatWrinklePaint(s, p); }
    case 5: { boatPrintedPage(s, uv); }
    case 6: { boatPaperChart(s, uv); }
    case 7: { boatPhoto(s, uv, aux.w); }
    case 8: { boatLabelTape(s, uv); }
    case 9: { return boatHeavyFabric(s, p); }
    default: {}
  }
  return 0.0;
}
