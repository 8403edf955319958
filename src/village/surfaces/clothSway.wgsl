// Cloth, nets and flags in the wind. Their meshes stand in world coordinates.

// Weight is 0 where the cloth hangs from its line.
fn clothSway(P: vec3f, seed: f32, weight: f32, time: f32) -> vec3f {
  let phase = 1.7 * time + 0.6 * P.x + 0.45 * P.z + 20.0 * seed;
  let gust = 0.6 * sin(phase) + 0.3 * sin(2.3 * phase + 1.7) + 0.55;
  let flutter = 0.25 * sin(7.0 * time + 9.0 * P.y + 50.0 * seed);
  let reach = (gust + flutter) * frame.windSpeed * 0.011 * weight;
  return P + vec3f(frame.windDir.x, 0.3 * flutter, frame.windDir.y) * reach;
}

struct FlagWind {
  along: vec3f,
  across: vec3f,
  strength: f32,
  phase: f32,
}

fn flagWind(seed: f32, fromPole: f32, time: f32) -> FlagWind {
  let along = normalize(vec3f(frame.windDir.x, 0.0, frame.windDir.y));
  let strength = smoothstep(0.5, 9.0, frame.windSpeed);
  return FlagWind(along, vec3f(-along.z, 0.0, along.x), strength, 7.5 * time - 5.0 * fromPole + 30.0 * seed);
}

// Streams downwind from its pole, and droops in calm air.
fn flagPosition(y: f32, data: vec4f, time: f32) -> vec3f {
  let fromPole = data.y;
  let wind = flagWind(data.x, fromPole, time);
  let wave = 0.09 * fromPole * sin(wind.phase) * (0.7 * wind.strength + 0.3);
  let droop = 0.55 * fromPole * (1.0 - wind.strength);
  let pole = vec3f(data.z - FLAG_OFFSET, y - droop, data.w);
  return pole + wind.along * fromPole * (1.0 - 0.4 * droop) + wind.across * wave;
}

fn flagNormal(data: vec4f, seed: f32, time: f32) -> vec3f {
  let wind = flagWind(seed, data.y, time);
  let lean = 0.45 * (data.y + 0.2) * cos(wind.phase) * (0.7 * wind.strength + 0.3);
  return normalize(wind.across - wind.along * lean);
}
