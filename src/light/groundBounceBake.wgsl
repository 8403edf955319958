// The light that the ground throws up, and the height from which it comes.

fn landAlbedo(height: f32, slope: f32, rock: f32, sand: f32) -> vec3f {
  let rockW = sat(smoothstep(0.35, 0.6, 0.7 * rock + 0.5 * smoothstep(0.3, 0.62, slope)));
  let sandW = smoothstep(0.3, 0.72, sand) * (1.0 - rockW);
  let jungleW = sat(smoothstep(9.0, 24.0, height) + smoothstep(0.18, 0.36, slope));
  // Sand that the sea reaches is darker.
  let beach = DRY_SAND * mix(0.6, 1.0, smoothstep(0.2, 1.2, height));
  return mix(mix(mix(LOW_VEGETATION, JUNGLE, jungleW), beach, sandW), vec3f(0.08, 0.075, 0.065), rockW);
}

fn seaAlbedo(depth: f32, seagrass: f32) -> vec3f {
  let seabed = mix(SEABED_SAND, SEABED_GRASS, smoothstep(0.3, 0.7, seagrass));
  let lost = exp(-(frame.waterAbsorption + frame.waterScattering) * depth * 2.4);
  // Half of what comes back up is thrown down again by the surface.
  return seabed * lost * 0.45 + vec3f(0.01, 0.025, 0.03);
}

@compute @workgroup_size(WG_X, WG_Y)
fn main(@builtin(global_invocation_id) id: vec3u) {
  let xz = (vec2f(id.xy) + 0.5) / RES * terrainParams.size + terrainParams.origin;
  let height = terrainHeightAt(xz);
  let ground = terrainNormalRockLevel(xz, 1.0);
  let splat = terrainSplatLevel(xz, 1.0);
  let n = vec3f(ground.x, sqrt(sat(1.0 - dot(ground.xy, ground.xy))), ground.y);
  let wet = 1.0 - smoothstep(-0.1, 0.05, height - frame.seaLevel);
  let albedo = mix(
    landAlbedo(height, 1.0 - n.y, ground.z, splat.x),
    seaAlbedo(max(frame.seaLevel - height, 0.0), splat.z),
    wet,
  );
  let top = max(height, frame.seaLevel);
  let L = groundBounceParams.sun;
  let lit = terrainSunShadowAt(vec3f(xz.x, top, xz.y)) * smoothstep(-0.02, 0.05, L.y);
  let irradiance = max(dot(mix(n, vec3f(0.0, 1.0, 0.0), wet), L), 0.0) * lit;
  let bounced = max(albedo * irradiance - SKY_TERM * max(L.y, 0.0), vec3f(0.0));
  textureStore(gbRawOut, id.xy, vec4f(bounced, top));
}
