struct SeaDetailSample {
  // Factor of the short waves' roughness, 0.5 to 1.5 before slicks and windrows.
  rough: f32,
  gust: f32,
  slick: f32,
  streak: f32,
}

fn seaDetailLoad(uv: vec2f) -> vec4f {
  return textureSampleLevel(seaDetailNoise, smpLinearRepeat, uv, 0.0);
}

fn seaDetailSample(xz: vec2f) -> SeaDetailSample {
  let wind = frame.windDir;
  let speed = frame.windSpeed;
  let drifted = xz - seaDetailParams.offset;
  let small = seaDetailLoad(drifted / 230.0 + vec2f(0.0009 * frame.time, 0.37)).g;
  let gusts = 0.62 * seaDetailLoad(drifted / 620.0).r + 0.38 * small;
  let gust = sat((gusts - 0.5) * 2.4 * seaDetailParams.gustAmount + 0.5);

  // Bands run with the wind; the small gusts bend them sideways.
  let along = dot(xz, wind);
  let across = dot(xz, vec2f(-wind.y, wind.x)) + (small - 0.5) * 26.0;

  let calm = seaDetailLoad(vec2f(along / 1100.0, across / 70.0)).b;
  let slick = smoothstep(0.64, 0.76, calm) * (1.0 - 0.8 * gust) * (1.0 - smoothstep(4.0, 13.0, speed))
    * seaDetailParams.slickAmount;

  let lanes = seaDetailLoad(vec2f(along / 380.0, across / 11.0) + vec2f(0.13, 0.71)).a;
  let breakUp = seaDetailLoad(vec2f(along / 140.0, across / 40.0) + vec2f(0.51, 0.29)).r;
  let streak = smoothstep(0.68, 0.82, lanes) * smoothstep(0.4, 0.62, breakUp) * smoothstep(6.0, 12.0, speed)
    * seaDetailParams.streakAmount;

  let rough = (0.5 + gust) * (1.0 - 0.8 * slick)
    * (1.0 - 0.45 * streak / max(seaDetailParams.streakAmount, 0.001));
  return SeaDetailSample(rough, gust, slick, streak);
}
