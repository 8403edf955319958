struct VlmGlass {
  color: vec3f,
  rough: f32,
  emissive: vec3f,
}

// A window pane, or the glass of a lantern where kind is 1. uvm runs from 0 to 1 across the pane.
fn vlmGlass(uvm: vec2f, aTint: vec3f, seed: f32, kind: f32, lit: f32) -> VlmGlass {
  let isLantern = kind >= 0.5;
  let dirt = vlmTap(vlgGrime, 0.45 * uvm + vec2f(3.7, 1.3) * seed, vec2f(0.45));
  let edge = min(min(uvm.x, 1.0 - uvm.x), min(uvm.y, 1.0 - uvm.y));
  let frameDirt = 1.0 - smoothstep(0.0, 0.07, edge);
  let hung = 1.0 - smoothstep(0.18, 0.3, uvm.x) + smoothstep(0.7, 0.82, uvm.x);
  let curtain = select(0.0, hung, seed >= 0.35);
  let folds = vlmN01(sin(70.0 * uvm.x + 20.0 * seed));

  let room = vec3f(0.012, 0.014, 0.017) * (0.8 * dirt.a + 0.6);
  let window = mix(room, aTint * 0.16 * (0.4 * folds + 0.6), curtain) + vec3f(0.05, 0.05, 0.045) * dirt.g
    + vec3f(0.03, 0.026, 0.02) * (dirt.b + frameDirt);
  let lantern = aTint * 0.55 * (1.0 - 0.25 * dirt.b);
  let windowRough = 0.035 + 0.22 * dirt.r + 0.18 * dirt.g + 0.1 * dirt.b + 0.25 * frameDirt;

  let warm = vec3f(1.0, 0.56, 0.24);
  let center = 1.0 - smoothstep(0.1, 0.75, 1.4 * abs(uvm.x - 0.5) + abs(uvm.y - 0.62));
  let behindCurtain = (0.5 * aTint + 0.5 * warm) * (0.3 * folds + 0.45);
  let windowGlow = mix(warm * (0.6 * center + 0.5), behindCurtain, curtain)
    * (0.5 * cellHash(vec2f(seed, 3.1)) + 0.75) * 0.9 * (1.0 - 0.25 * dirt.r);
  let flicker = 0.9 + 0.12 * sin(9.0 * frame.time + 40.0 * seed) * sin(5.3 * frame.time + 13.0 * seed);
  let lanternGlow = vec3f(1.0, 0.64, 0.3) * 6.0 * flicker;

  var glass: VlmGlass;
  glass.color = select(window, lantern, isLantern);
  glass.rough = select(windowRough, 0.32 + 0.15 * dirt.r, isLantern);
  glass.emissive = select(windowGlow * lit, lanternGlow, isLantern) * smoothstep(0.0, 0.3, frame.night);
  return glass;
}
