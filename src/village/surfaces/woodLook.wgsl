struct WoodLook {
  albedo: vec3f,
  roughness: f32,
  ao: f32,
  slope: vec2f,
}

fn woodLook(w: WoodPart, P: vec3f, N: vec3f) -> WoodLook {
  let fw = abs(vlmDUVdx) + abs(vlmDUVdy);
  let px = max(fw.x, fw.y);
  let siding = woodSiding(w.kind, w.uv, fw);
  let b = woodBoard(w, siding.board, px);

  var slope = vlmSlopeOf(b.relief.rg);
  if (b.near > 0.0) {
    let fine = vec2f(3.0, 4.0) * b.at + vec2f(0.37, 0.61);
    slope += 0.5 * b.near * vlmSlopeOf(woodTap(vlgWoodN, fine, vec2f(1.5, 4.0), b.isUpright).rg);
  }
  var nail = vec2f(0.0);
  if (b.isDeck) {
    nail = woodNails(w.uv, px);
  }

  var c = woodColor(w, b) * (1.0 - 0.4 * nail.y);
  var roughness = b.relief.b + 0.03 * b.weather;
  var ao = b.relief.a;
  var covered = 0.0;
  // A cut end is never painted.
  if (b.isPainted && w.cut == 0u) {
    let film = woodPaint(w, b);
    covered = film.covered;
    c = mix(c, film.color, covered);
    roughness = mix(roughness, film.roughness, covered);
    ao = mix(ao, film.ao, covered);
    slope = mix(slope, film.slope, covered) + film.edgeSlope;
  }
  c = mix(c, vec3f(0.04, 0.032, 0.028), nail.x);

  // Soil, salt, and mildew on paint.
  let soil = select(b.streaks, b.dirt, b.isPainted);
  c *= 1.0 - soil.r * mix(0.22, 0.5, b.weather) * select(0.35, 0.75, b.isPainted);
  c = mix(c, vec3f(0.62, 0.61, 0.57), soil.g * select(0.16, 0.28, b.isPainted) * (0.5 * covered + 0.5));
  c *= 1.0 - select(0.0, 0.3 * b.dirt.b, b.isPainted);
  if (woodIsWall(w.kind)) {
    c = woodSplash(c, w.uv.y, b.dirt, b.broad);
  }
  c *= siding.shade * mix(1.0, ao, 0.5);

  let worn = woodWeather(w, b, c, P, N);
  slope *= select(1.0, 0.4, w.cut > 0u) * (1.0 - 0.45 * worn.path) * (1.0 - 0.7 * worn.dropping);
  roughness += 0.06 * b.dirt.r + 0.08 * b.dirt.g - 0.3 * nail.x - 0.1 * worn.path + 0.05 * worn.streak
    - 0.2 * worn.core;
  let tidal = vlmTidal(P, worn.color, roughness);
  return WoodLook(tidal.col, tidal.rough, ao, select(slope, slope.yx, b.isUpright) + siding.slope);
}
