@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let size = textureDimensions(outCube).x;
  if (any(id.xy >= vec2u(size))) {
    return;
  }
  let color = skyRadianceWithClouds(envCubeDir(envFace.index, id.xy, size), false);
  textureStore(outCube, id.xy, envFace.index, vec4f(color, 1.0));
}
