// What the tables share that follow light through the air.

struct AirRay {
  length: f32,
  meetsGround: bool,
}

fn airRay(start: vec3f, dir: vec3f) -> AirRay {
  let ground = atmosphereRaySphereNearest(start, dir, ATMO_RG);
  if (ground > 0.0) {
    return AirRay(ground, true);
  }
  return AirRay(atmosphereRaySphereNearest(start, dir, ATMO_RT), false);
}

// Share of the sunlight that reaches p; none does in the planet's shadow.
fn sunlightAt(p: vec3f, sun: vec3f) -> vec3f {
  if (atmosphereRaySphereNearest(p, sun, ATMO_RG) > 0.0) {
    return vec3f(0.0);
  }
  let r = length(p);
  return atmosphereSampleTransmittance(r, dot(p, sun) / r);
}

// Light that a step sends along the ray when its source is the same all along the step.
fn stepLight(source: vec3f, extinction: vec3f, stepTransmittance: vec3f) -> vec3f {
  return (source - source * stepTransmittance) / max(extinction, vec3f(1e-6));
}
