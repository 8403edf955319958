// Tone-maps every sample before the average, so that a glint doesn't fray the fish's outline.
fn fragment(in: FSIn) -> vec4f {
  let side = i32(portrait.ss);
  let corner = vec2i(in.pos.xy) * side;
  var color = vec3f(0.0);
  var coverage = 0.0;
  for (var y = 0; y < side; y++) {
    for (var x = 0; x < side; x++) {
      let texel = textureLoad(portraitLight, corner + vec2i(x, y), 0);
      let c = sat(texel.a);
      color += c * acesFilmicToneMapping(max(texel.rgb, vec3f(0.0)) / max(c, 0.0001), portrait.exposure);
      coverage += c;
    }
  }
  let straight = linearToSrgb(color / max(coverage, 0.0001));
  let alpha = coverage / f32(side * side);
  return vec4f(straight * alpha, alpha);
}
