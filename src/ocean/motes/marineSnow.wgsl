// Specks of life and dust that drift in the water. They fill a box around the eye, and return on its far side when
// the eye leaves them behind.

struct SnowSpeck {
  P: vec3f,
  // Without the swell's.
  velocity: vec3f,
  // 0 where the speck has faded out.
  fade: f32,
  // Metres of water above.
  depth: f32,
  // Metres across.
  size: f32,
  torch: vec3f,
}

// The swell carries the water to and fro, less with depth.
fn snowSway(p: vec3f, depth: f32) -> vec3f {
  var sway = vec3f(0.0);
  for (var c = 0; c < min(2, OCEAN_CASCADES); c++) {
    let tile = ocean.sizes[c].x;
    let wave = textureSampleLevel(oceanDisplacement, smpLinearRepeat, p.xz / tile, c, 3.0).xyz;
    sway += wave * exp(-TWO_PI * depth / tile);
  }
  return 0.8 * sway * vec3f(1.0, 0.5, 1.0);
}

fn snowTorch(p: vec3f) -> vec3f {
  if (localLights.flashOn < 0.5) {
    return vec3f(0.0);
  }
  let fromLamp = p - localLights.flashPos;
  let r2 = max(dot(fromLamp, fromLamp), 1e-4);
  let r = sqrt(r2);
  let cone = localLights.flashCone;
  let spot = localLightsSpotProfile(dot(fromLamp / r, localLights.flashDir), cone.x, cone.y);
  let through = exp(-(frame.waterAbsorption + frame.waterScattering) * r);
  return 0.35 * localLights.flashCol * through * spot * flashlightFalloff(r2);
}

fn snowSpeck(instance: u32) -> SnowSpeck {
  let h = hash33(vec3f(f32(instance), 1.0, 0.0));
  let own = hash33(vec3f(f32(instance), 2.0, 0.0));
  // A slow current, a slow descent, and a little of each speck's own.
  var speck: SnowSpeck;
  speck.velocity = vec3f(0.05, -0.012, 0.03) + 0.02 * (own - 0.5);
  let place = h + (speck.velocity * frame.time - frame.cameraPos) / SNOW_BOX;
  let beside = (fract(place) - 0.5) * SNOW_BOX;
  speck.P = frame.cameraPos + beside;
  speck.depth = max(frame.seaLevel - speck.P.y, 0.0);
  speck.P += snowSway(speck.P, speck.depth);
  let ahead = -(frame.view * vec4f(speck.P, 1.0)).z;
  speck.fade = (1.0 - smoothstep(0.3 * SNOW_BOX, 0.5 * SNOW_BOX, length(beside))) * smoothstep(0.08, 0.3, ahead);
  if (speck.fade > 0.0) {
    speck.fade *= smoothstep(0.0, 0.04, waterQueryHeightAtXZ(speck.P.xz) - speck.P.y);
  }
  // Here and there a flake.
  speck.size = mix(0.002, 0.006, own.x * own.x) + select(0.0, 0.004, own.y > 0.98);
  speck.torch = snowTorch(speck.P);
  return speck;
}

// Round, with a bright middle. By day they are faint, or they would look like stars. uv runs from -1 to 1.
fn snowColor(uv: vec2f, depth: f32, torch: vec3f) -> vec3f {
  let through = exp(-(frame.waterAbsorption + frame.waterScattering) * depth);
  let daylight = (0.03 * frame.sunColor + 0.4 * frame.skyIrradiance) * through;
  return (daylight + torch) * vec3f(0.6, 1.0, 1.0) * mix(1.3, 0.8, length(uv));
}
