// A rope thinner than a pixel would break into dashes. Shadow maps have no perspective and need none of it.
let ropeRadius = v.vdata.w - 2.0;
if (ropeRadius > 0.0 && frame.proj[3][3] < 0.5) {
  let away = distance((v.model * vec4f(v.position, 1.0)).xyz, frame.cameraPos);
  let halfPixel = away * frame.invResolution.y / frame.proj[1][1];
  v.position += v.normal * clamp(halfPixel - ropeRadius, 0.0, 0.05);
}
