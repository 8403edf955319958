// Wings are thinner than a shadow map can tell: so a bird looks for shade a little on its way to the sun.
var<private> birdPixel: vec2f = vec2f(0.0);
var<private> birdClearance: f32 = 0.0;

#if !PASS_DEPTH
fn materialSunModulation(P: vec3f, N: vec3f) -> vec3f {
  return vec3f(sunShadow(P + birdClearance * frame.sunDir, vec3f(0.0), birdPixel));
}
#endif
