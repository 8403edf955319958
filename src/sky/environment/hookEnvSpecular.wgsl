fn hookEnvSpecular(R: vec3f, roughness: f32) -> vec3f {
  let sky = textureSampleLevel(envSpecularCube, smpLinearClamp, R, roughness * envParams.levels);
  return sky.rgb * frame.envIntensity;
}
