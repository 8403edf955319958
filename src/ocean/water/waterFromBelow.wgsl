// The underside of the surface: the sky through Snell's window, and outside it the water mirrored.

fn waterFromBelow(w: WaterPixel) -> vec3f {
  let up = vec3f(0.0, 1.0, 0.0);
  let F = fresnelDielectric(max(dot(w.N, w.V), 1e-4), 1.0 / WATER_IOR);

  let T = refract(-w.V, w.N, WATER_IOR);
  let sky = normalize(select(up, T, dot(T, T) > 0.5));
  // The sun's disk alone would blow the window out.
  var through = min(skyRadianceWithClouds(sky, true), vec3f(60.0));
  let sceneZ = -viewDepth(_waterSceneDepthAt(w.uv));
  if (w.posV.z - sceneZ > 0.0 && -sceneZ < 0.9 * frame.far) {
    through = textureSampleLevel(waterSceneColor, smpLinearClamp, w.uv, 0.0).rgb;
  }

  // The mirrored water body, as an endless ray through the lit medium.
  let absorb = frame.waterAbsorption;
  let scatter = frame.waterScattering;
  let extinct = absorb + scatter;
  let back = scatter * mat.backscatter;
  let albedo = 1.32 * back / (absorb + back);
  let R = reflect(-w.V, w.N);
  let L = frame.sunDir;
  let Ls = -refract(-L, up, 1.0 / WATER_IOR);
  let phase = 0.7 * waterPhaseHG(dot(R, Ls), 0.86) + 0.3 / (4.0 * PI);
  let down = min(R.y, 0.0);
  let kSun = extinct * (1.0 - down / max(Ls.y, 0.15));
  let kSky = extinct * (1.0 - down / 0.8);
  let sun = w.sunLight * waterSunShare();
  let mirrored = sun * (scatter * phase + albedo * extinct * INV_PI) / kSun
    + frame.skyIrradiance * PI * (scatter / (4.0 * PI) + albedo * extinct * INV_PI) / kSky;

  let foam = 0.25 * (frame.skyIrradiance + 0.5 * w.sunLight);
  return mix(through * (1.0 - F) + mirrored * F, foam, 0.7 * sat(w.foam));
}
