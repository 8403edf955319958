fn cloudsShadowTap(i: vec2i) -> f32 {
  let last = vec2i(textureDimensions(cloudsShadowMap)) - 1;
  return textureLoad(cloudsShadowMap, clamp(i, vec2i(0), last), 0).r;
}

// A material's several lights ask for the same point.
var<private> cloudsShadowPoint = vec2f(3e38);
var<private> cloudsShadowValue = 1.0;

// Share of the sunlight that the clouds let through to a place; 1 is clear.
fn cloudsShadow(worldXZ: vec2f) -> f32 {
  if (all(worldXZ == cloudsShadowPoint)) {
    return cloudsShadowValue;
  }
  let u = (worldXZ - cloudsParams.shadowCenter) / cloudsParams.shadowSize + 0.5;
  let s = u * vec2f(textureDimensions(cloudsShadowMap)) - 0.5;
  let corner = floor(s);
  let i = vec2i(corner);
  let f = s - corner;
  let light = mix(
    mix(cloudsShadowTap(i), cloudsShadowTap(i + vec2i(1, 0)), f.x),
    mix(cloudsShadowTap(i + vec2i(0, 1)), cloudsShadowTap(i + vec2i(1, 1)), f.x),
    f.y,
  );
  let fromCenter = abs(u - 0.5);
  let inside = 1.0 - smoothstep(0.42, 0.5, max(fromCenter.x, fromCenter.y));
  cloudsShadowPoint = worldXZ;
  cloudsShadowValue = mix(1.0, light, cloudsParams.shadowStrength * inside);
  return cloudsShadowValue;
}
