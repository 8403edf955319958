// What the surface of a natural thing is made of, before sand and water reach it.
struct NatureLook {
  albedo: vec3f,
  rough: f32,
  // Relief in metres.
  hd: f32,
}

// Three samples of the detail texture, each laid out as the kind needs it.
struct NatureDetail {
  A: vec4f,
  B: vec4f,
  C: vec4f,
}

fn natureCoconut(d: NatureDetail, param: f32) -> NatureLook {
  let age = min(param, 1.0);
  let inner = select(0.0, 1.0, param >= 1.5);
  var color = mix(NATURE_huskGreen, NATURE_huskBrown, smoothstep(0.18, 0.55, age));
  color = mix(color, NATURE_huskGrey, smoothstep(0.7, 0.95, age));
  color = mix(color, NATURE_huskInside, inner);
  let fibre = 0.7 * d.A.a + 0.3 * d.C.b;
  color *= 1.0 + (fibre - 0.5) * mix(0.9, 1.4, inner);
  color *= 1.0 - 0.38 * 0.7 * smoothstep(0.55, 0.78, d.B.g);
  let rough = mix(0.62, 0.86, max(smoothstep(0.2, 0.6, age), inner)) + 0.08 * fibre;
  return NatureLook(color, rough, (0.004 * fibre + 0.0015 * d.C.b) * (1.0 + inner));
}

// Lines of equal height in a stretched noise wind like washed-up seagrass: how far is the nearest?
fn natureStrand(d: NatureDetail) -> f32 {
  return min(abs(d.A.a - 0.5), abs(d.B.a - 0.5));
}

// Sargassum and seagrass: golden and wet when fresh, nearly black with pale tips when dry.
fn natureWeed(d: NatureDetail, dry: f32) -> NatureLook {
  var color = mix(NATURE_weedGold, NATURE_weedOlive, smoothstep(0.35, 0.7, d.C.a));
  color = mix(color, NATURE_weedBrown, 0.6 * smoothstep(0.5, 0.7, d.A.a + 0.6 * (d.C.a - 0.5)));
  color = mix(color, NATURE_weedBlack, smoothstep(0.25, 0.75, dry));
  let tips = smoothstep(0.62, 0.78, d.C.a + 0.2 * d.A.g) * smoothstep(0.5, 1.0, dry);
  color = mix(color, NATURE_weedTips, 0.55 * tips);
  let leaf = 1.0 - smoothstep(0.0, 0.07, natureStrand(d));
  color *= 0.45 + 0.8 * leaf;
  let bladder = smoothstep(0.72, 0.82, d.B.b) * (1.0 - dry);
  color = mix(color, NATURE_weedBladder, 0.6 * bladder);
  let rough = mix(0.55, 0.88, smoothstep(0.2, 0.7, dry)) - 0.12 * bladder;
  return NatureLook(color, rough, 0.012 * leaf + 0.004 * d.B.b + 0.004 * bladder + 0.01 * d.C.a);
}

fn natureShell(d: NatureDetail, uv: vec2f, seed: f32, param: f32) -> NatureLook {
  let isTurban = param >= 1.0;
  let hue = fract(param);
  var base = mix(NATURE_shellWhite, NATURE_shellCream, smoothstep(0.3, 0.5, hue));
  base = mix(base, NATURE_shellPink, smoothstep(0.62, 0.72, hue));
  base = mix(base, NATURE_shellOrange, smoothstep(0.85, 0.95, hue));
  let ribs = 0.5 + 0.5 * sin(19.0 * uv.y);
  let growth = 0.5 + 0.5 * sin(38.0 * uv.x + 6.0 * d.A.a);
  let spiral = 0.5 + 0.5 * sin(22.0 * uv.x + uv.y + 4.0 * d.A.a);
  let cupBand = select(0.0, 0.35 * smoothstep(0.6, 0.9, growth), debrisHashS(seed, 8.8) >= 0.4);
  let band = select(cupBand, 0.75 * smoothstep(0.45, 0.75, spiral), isTurban);
  var color = mix(base, select(NATURE_bandBrown, NATURE_bandGrey, debrisHashS(seed, 4.4) >= 0.5), band);
  color *= (0.92 + 0.12 * ribs) * (1.0 + 0.2 * (d.B.a - 0.5));
  return NatureLook(color, 0.42 + 0.2 * d.A.b, select(0.0012 * ribs, 0.0015 * spiral, isTurban));
}

fn natureCoral(T: vec4f, param: f32) -> NatureLook {
  let head = select(0.0, 1.0, param >= 2.0);
  let bleach = select(fract(param), 1.0, param >= 0.999);
  let pit = smoothstep(0.55, 0.82, T.b);
  let groove = (1.0 - smoothstep(0.2, 0.34, T.r)) * head;
  var color = mix(NATURE_coralGrey, NATURE_coralWhite, bleach);
  color = mix(color, NATURE_coralAlgae, 0.6 * smoothstep(0.6, 0.75, T.a) * (1.0 - bleach));
  color *= (1.0 - 0.35 * pit) * (1.0 - 0.4 * groove);
  return NatureLook(color, 0.88, 0.002 * T.a - 0.0012 * pit - 0.004 * groove);
}

// Silver-grey, with warmer patches, dark lines of the grain and cracks.
fn natureDriftwood(d: NatureDetail) -> NatureLook {
  let lines = 1.0 - smoothstep(0.0, 0.06, abs(fract(3.0 * d.A.a + d.C.a) - 0.5));
  let crack = (1.0 - smoothstep(0.0, 0.03, abs(d.B.a - 0.5))) * smoothstep(0.35, 0.65, d.A.r);
  var color = mix(NATURE_woodGrey, NATURE_woodSilver, smoothstep(0.3, 0.7, d.C.a + 0.5 * (d.A.a - 0.5)));
  color = mix(color, NATURE_woodWarm, 0.45 * smoothstep(0.6, 0.8, d.C.g));
  color *= (1.0 + 0.5 * (d.B.a - 0.5)) * (1.0 - 0.45 * lines) * (1.0 - 0.75 * crack);
  let relief = 0.004 * d.A.a + 0.0015 * d.B.a - 0.0015 * lines - 0.004 * crack;
  return NatureLook(color, 0.8 + 0.12 * crack, relief);
}

fn natureFrond(d: NatureDetail, dry: f32) -> NatureLook {
  var color = mix(NATURE_frondOlive, NATURE_frondStraw, smoothstep(0.1, 0.45, dry));
  color = mix(color, NATURE_frondBrown, smoothstep(0.45, 0.8, dry) * (0.4 + 0.6 * d.B.g));
  color = mix(color, NATURE_frondGrey, smoothstep(0.8, 1.0, dry) * d.C.a);
  let veins = 0.6 * d.A.a + 0.4 * d.C.a;
  return NatureLook(color * (1.0 + 0.7 * (veins - 0.5)), 0.66 + 0.2 * dry, 0.0015 * veins);
}
