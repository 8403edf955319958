// The flag of the People's Republic of China, three wide by two high. All lengths are shares of its height.

// 1 inside a five-pointed star, one of whose tips points along `tip`; `blur` is the width of its edge.
fn boatStar(f: vec2f, center: vec2f, radius: f32, tip: vec2f, blur: f32) -> f32 {
  let d = f - center;
  let angle = atan2(tip.x * d.y - tip.y * d.x, dot(tip, d));
  // Folded into the half of a ray: its edge runs from the tip at an angle of 18 degrees.
  let folded = abs(fract(angle / TWO_PI * 5.0 + 0.5) - 0.5) * TWO_PI / 5.0;
  let reach = length(d) * (cos(folded) * 0.309017 + sin(folded) * 0.951057);
  return boatInvstep(-blur, blur, reach - 0.309017 * radius);
}

fn boatEnsignColor(uv: vec2f, blur: f32) -> vec3f {
  let f = vec2f(1.5 * uv.x, uv.y);
  let large = vec2f(0.25, 0.75);
  var stars = boatStar(f, large, 0.15, vec2f(0.0, 1.0), blur);
  let small = array(vec2f(0.5, 0.9), vec2f(0.6, 0.8), vec2f(0.6, 0.65), vec2f(0.5, 0.55));
  for (var i = 0; i < 4; i++) {
    stars = max(stars, boatStar(f, small[i], 0.05, normalize(large - small[i]), blur));
  }
  return mix(BOAT_flagRed, BOAT_flagYellow, stars);
}
