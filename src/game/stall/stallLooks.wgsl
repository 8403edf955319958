// What looks away from sun or moon gets none of it. The shadow map can't tell a board's two faces apart, and its
// relief would catch light from behind.
var<private> skFacing: f32 = 1.0;

fn materialSunModulation(P: vec3f, N: vec3f) -> vec3f {
  return vec3f(skFacing);
}

// Distances to the nearest and to the second nearest of points that are strewn over a grid, and the nearest itself.
fn skCells(p: vec2f) -> vec4f {
  let cell = floor(p);
  var nearest = vec4f(8.0);
  for (var y = -1.0; y < 1.5; y += 1.0) {
    for (var x = -1.0; x < 1.5; x += 1.0) {
      let corner = cell + vec2f(x, y);
      let point = corner + vec2f(cellHash3(vec3f(corner, 1.7)), cellHash3(vec3f(corner, 9.3)));
      let d = distance(p, point);
      if (d < nearest.x) {
        nearest = vec4f(d, nearest.x, point);
      } else {
        nearest.y = min(nearest.y, d);
      }
    }
  }
  return nearest;
}

fn skLanternGlass(s: ptr<function, Surface>, texel: vec3f, P: vec3f, pane: vec2f) {
  let lum = dot(texel, vec3f(0.3, 0.55, 0.15));
  // The texture's bright texels are the frame round the glass.
  let glass = 1.0 - smoothstep(0.16, 0.32, lum);
  let soot = mix(1.0, 0.35, smoothstep(0.05, 0.22, lum));
  let flicker = 0.9 + 0.12 * sin(9.0 * frame.time + 40.0 * P.x) * sin(5.3 * frame.time + 13.0 * P.z);
  let q = (pane - vec2f(0.0, 0.19)) / vec2f(0.05, 0.075);
  let glow = 0.35 * vec3f(1.0, 0.5, 0.18) + 3.0 * exp(-dot(q, q)) * vec3f(1.0, 0.72, 0.4);
  (*s).emissive = glow * flicker * smoothstep(0.0, 0.3, frame.night) * glass * soot;
  (*s).albedo = mix((*s).albedo, 1.6 * (*s).albedo + 0.02, glass);
  (*s).roughness = mix((*s).roughness, 0.12, glass);
  (*s).metalness = 0.0;
}

// The sky bleaches what looks up.
fn skWeatheredBoard(s: ptr<function, Surface>, N: vec3f) {
  let up = smoothstep(0.3, 0.95, N.y);
  let grey = 1.25 * dot((*s).albedo, vec3f(0.3, 0.55, 0.15));
  (*s).albedo = mix((*s).albedo, vec3f(grey), 0.28 * up + 0.12);
  (*s).roughness = min((*s).roughness + 0.06, 1.0);
}

// Chips of about a centimetre, no two of one size. Returns by how much each leans.
fn skIce(s: ptr<function, Surface>, P: vec3f, pixel: f32) -> vec3f {
  let chips = 125.0;
  let p = chips * P.xz + 30.0 * P.y + 1.6 * vec2f(gpNoise(45.0 * P), gpNoise(45.0 * P + 17.0));
  let cells = skCells(p);
  let fine = gpFine(chips * pixel);
  let chunk = mix(0.8, smoothstep(0.0, 0.35, cells.y - cells.x), fine);
  let frost = gpFbm(90.0 * P);
  let lean = vec2f(cellHash3(vec3f(cells.zw, 4.1)), cellHash3(vec3f(cells.zw, 7.3))) - 0.5;
  (*s).albedo = mix(vec3f(0.42, 0.51, 0.55), vec3f(0.75, 0.81, 0.83), 0.75 * chunk + 0.25 * frost);
  (*s).roughness = mix(0.03, 0.28, frost * chunk);
  (*s).translucency = chunk * vec3f(0.07, 0.09, 0.1);
  (*s).clearcoat = 1.0;
  (*s).clearcoatRoughness = 0.02;
  // Round toward its edges, where it dips under its neighbours.
  let round = 0.5 * (p - cells.zw) * (1.0 - chunk);
  return fine * vec3f(lean.x + round.x, 0.0, lean.y + round.y);
}

// Lettering on a dark ground; the timber below shows where both have chipped off. Returns how far they have.
fn skSign(s: ptr<function, Surface>, timber: vec3f, art: vec2f, paint: vec4f) -> f32 {
  let wear = gpFbm(vec3f(art * vec2f(90.0, 45.0), 3.1));
  let sum = timber.r + timber.g + timber.b;
  let chips = smoothstep(0.68, 0.76, wear + 0.35 * (0.3 - 0.33 * sum));
  let ground = mix(vec3f(0.03, 0.062, 0.068) * mix(0.8, 1.15, wear), (*s).albedo, chips);
  let letters = paint.a * (1.0 - 0.8 * chips) * mix(0.78, 1.0, gpNoise(vec3f(400.0 * art, 0.0)));
  (*s).albedo = mix(ground, 0.82 * paint.rgb, letters);
  (*s).roughness = mix((*s).roughness, 0.62, 0.8 * (1.0 - chips));
  return chips;
}

fn skChalk(s: ptr<function, Surface>, art: vec2f, ink: f32) {
  let dust = gpFbm(vec3f(art * vec2f(18.0, 9.0), 0.0));
  let chalk = ink * mix(0.55, 1.0, gpNoise(vec3f(900.0 * art, 1.0)));
  (*s).albedo = mix(vec3f(0.028, 0.034, 0.031) + 0.035 * dust, vec3f(0.72, 0.72, 0.68), chalk);
  (*s).roughness = 0.9;
}

fn skDial(s: ptr<function, Surface>, art: vec2f, paint: vec4f) {
  let crazing = gpNoise(vec3f(900.0 * art, 2.0));
  (*s).albedo = mix(vec3f(0.72, 0.68, 0.58), paint.rgb, paint.a) * mix(0.92, 1.0, crazing);
  (*s).roughness = 0.22;
  (*s).clearcoat = 1.0;
  (*s).clearcoatRoughness = 0.06;
}

fn skPlain(s: ptr<function, Surface>, P: vec3f, finish: vec2f) {
  let stains = gpFbm(14.0 * P);
  (*s).albedo *= mix(0.78, 1.04, stains);
  (*s).roughness = clamp(finish.x + 0.2 * (stains - 0.5), 0.05, 1.0);
  (*s).metalness = finish.y;
  if (finish.y > 0.5) {
    let rust = smoothstep(0.6, 0.8, gpFbm(40.0 * P + 3.0));
    (*s).albedo = mix((*s).albedo, vec3f(0.2, 0.09, 0.04), 0.8 * rust);
    (*s).metalness *= 1.0 - rust;
    (*s).roughness = mix((*s).roughness, 0.9, rust);
  }
}

// How many of a rope's three twisted strands lie before a place on it. uv: metres along it, and the share of the way
// round it.
fn skStrands(uv: vec2f) -> f32 {
  return 3.0 * uv.y + 22.0 * uv.x;
}

// `pixel` counts the strands that a pixel covers.
fn skRope(s: ptr<function, Surface>, P: vec3f, uv: vec2f, pixel: f32) -> f32 {
  let fine = gpFine(pixel);
  let strand = 0.5 + 0.5 * fine * sin(TWO_PI * skStrands(uv));
  let fibre = gpNoise(vec3f(900.0 * uv.x, 40.0 * uv.y, 0.0));
  (*s).albedo *= mix(0.55, 1.05, strand) * mix(0.85, 1.05, fibre) * mix(0.8, 1.0, gpFbm(6.0 * P));
  (*s).roughness = 0.95;
  return 0.0025 * strand + 0.0003 * fine * fibre;
}

// Paint that the sun has faded and the quay has chipped.
fn skFloat(s: ptr<function, Surface>, P: vec3f) -> f32 {
  let fade = gpFbm(9.0 * P);
  let chip = smoothstep(0.66, 0.74, gpFbm(55.0 * P + 2.0));
  let streak = gpFbm(P * vec3f(30.0, 3.0, 30.0));
  let color = (*s).albedo;
  let chalky = mix(color, vec3f(0.363 * (color.r + color.g + color.b) + 0.08), 0.3 + 0.2 * fade);
  (*s).albedo = mix(chalky, vec3f(0.78, 0.76, 0.7), chip) * mix(0.62, 1.0, smoothstep(0.35, 0.7, streak));
  (*s).roughness = mix(0.55, 0.85, fade);
  return 0.0006 * fade - 0.0015 * chip;
}
