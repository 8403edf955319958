if (boatIsPattern(v.aux.z, 2.0) > 0.0) {
  v.position = boatEnsignPosition(v.position, v.aux.w, mat.flagPivot, mat.flagDir, mat.flagWind);
} else if (boatIsPattern(v.aux.z, 3.0) > 0.0) {
  v.position += boatWhipSway(v.position, v.aux.w);
}
// Ropes and antennas keep about a pixel's width, or they would break into dashes.
if (boatIsPattern(v.aux.z, 1.0) + boatIsPattern(v.aux.z, 3.0) > 0.0 && frame.proj[3][3] < 0.5) {
  let away = distance((v.model * vec4f(v.position, 1.0)).xyz, frame.cameraPos);
  v.position += v.normal * min(0.7 * away * frame.invResolution.y / frame.proj[1][1], 0.03);
} else if (boatIsPattern(v.aux.z, 0.0) > 0.0 && v.aux.w > 0.0 && frame.proj[3][3] < 0.5) {
  // Rails tell their radius, and are thickened only from where it is less than that.
  let away = distance((v.model * vec4f(v.position, 1.0)).xyz, frame.cameraPos);
  let halfPixel = away * frame.invResolution.y / frame.proj[1][1];
  v.position += v.normal * clamp(halfPixel - v.aux.w, 0.0, 0.03);
}
