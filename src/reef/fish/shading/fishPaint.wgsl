struct FishPaint {
  color: vec3f,
  roughness: f32,
  metalness: f32,
  // Share of the colour that shines through.
  translucency: f32,
  specular: f32,
}

fn paintFish(f: FishSpot, V: vec3f, N: vec3f) -> FishPaint {
  // A dark back and a pale belly hide a fish from above and from below.
  let back = smoothstep(0.2, 0.75, f.w);
  let belly = 1.0 - smoothstep(-0.7, -0.1, f.w);
  let silver = 1.0 - 0.75 * back;
  var p: FishPaint;
  p.color = mix(mix(f.flank, f.back, back), f.belly, belly);
  p.metalness = f.metal * silver * f.isBody;
  p.roughness = f.rough;
  p.specular = 0.5;
  if (f.part == FISH_BODY) {
    paintScales(f, &p);
  } else if (f.part < FISH_FINLET) {
    paintFin(f, &p);
  }
  if (f.part <= FISH_FINLET) {
    paintMarkings(f, back, belly, &p);
  }
  if (f.part == FISH_BODY) {
    paintHead(f, &p);
  } else {
    paintOtherPart(f, &p);
  }
  if (f.part <= FISH_FINLET) {
    // The sun bleaches fins more than skin.
    let bleached = f.dried * select(0.85, 0.55, f.part == FISH_BODY);
    p.color = mix(p.color, vec3f(luminance(p.color)), bleached) * mix(1.0, 0.85, f.dried);
  }
  p.metalness *= 1.0 - f.dried;
  p.roughness *= mix(1.0, 0.55, f.wet);

  // Silvery skin plays in colours at grazing angles.
  let facing = abs(dot(N, V));
  let play = f.irid * f.isBody * silver * (1.0 - facing);
  let hue = mix(vec3f(0.55, 0.95, 0.8), vec3f(0.95, 0.6, 1.0), facing);
  p.color = mix(p.color, 1.25 * p.color * hue, 0.6 * play);
  return p;
}

fn paintScales(f: FishSpot, p: ptr<function, FishPaint>) {
  let shade = smoothstep(0.3, 0.9, f.scale) * f.scales;
  let pocket = smoothstep(0.88, 0.97, f.scale) * (1.0 - smoothstep(0.97, 1.0, f.scale)) * f.scales;
  let tone = f.scaleTone * 0.1 * f.scales;
  (*p).color *= 0.96 + 0.07 * shade - pocket * mix(0.14, 0.06, f.metal) + tone;
  (*p).color *= (0.93 + 0.14 * f.noiseA) * (0.9 + 0.2 * f.noiseB);
  (*p).roughness *= mix(0.8, 1.25, f.noiseB);
  // Skin and tail fin run into each other.
  (*p).color = mix((*p).color, f.fin, 0.6 * smoothstep(0.68, 0.82, f.u));
}

fn paintFin(f: FishSpot, p: ptr<function, FishPaint>) {
  let width = select(0.06, 0.1, f.part == FISH_DORSAL1);
  // Rays that a pixel can't tell apart fade away.
  let ray = (1.0 - smoothstep(width, width + 0.04 + 1.2 * f.pixelW, fishRayDistance(f.w)))
    * (1.0 - smoothstep(0.2, 0.6, f.pixelW));
  var skin = f.flank;
  if (f.part <= FISH_DORSAL2) {
    skin = f.back;
  } else if (f.part == FISH_ANAL) {
    skin = f.belly;
  }
  let fin = mix(mix(skin, f.fin, 0.4), f.fin, smoothstep(0.0, 0.3, f.t));
  (*p).color = mix(fin, f.edge, smoothstep(0.4, 1.0, f.t)) * mix(0.9, 1.06, ray);
  (*p).color *= 0.8 + 0.2 * smoothstep(0.0, 0.15, f.t);
  (*p).translucency = mix(0.8, 0.55, ray) * (0.6 + 0.4 * smoothstep(0.0, 0.3, f.t));
  if (f.part == FISH_PECTORAL || f.part == FISH_PELVIC) {
    (*p).color *= mix(0.85, 1.1, smoothstep(0.2, 1.0, f.t));
    (*p).translucency *= 0.45;
  }
  (*p).roughness = 0.4;
}

// Lateral line, gill cover, lips and the eye, which a dome covers where the fish is near.
fn paintHead(f: FishSpot, p: ptr<function, FishPaint>) {
  let y = f.at.y;
  let z = f.at.z;
  let lineHeight = f.lateral + f.arch * (1.0 - smoothstep(0.12, 0.55, f.u));
  let line = fishBand(f.w, lineHeight, 0.5 * f.pixelW + 0.012, f.pixelW + 0.008)
    * smoothstep(0.18, 0.25, f.u) * (1.0 - smoothstep(0.8, 0.9, f.u));
  var shade = 1.0 - 0.3 * line;

  let gill = z - fishOpercleEdge(f.gill, f.w);
  let covered = fishOpercleMask(f.w);
  shade *= 1.0 - 0.45 * fishBand(gill, 0.0, 0.0015, 0.0025) * covered;
  shade *= 1.0 - 0.2 * fishBand(gill, 0.04, 0.001, 0.002) * covered * (1.0 - smoothstep(0.2, 0.6, f.w));
  let red = (1.0 - smoothstep(-0.0015, 0.0, gill)) * smoothstep(-0.007, -0.003, gill)
    * covered * (1.0 - smoothstep(-0.5, 0.0, f.w)) * f.blood;
  (*p).color = mix((*p).color * shade, vec3f(0.3, 0.03, 0.035), 0.8 * red);

  let toSnout = sat((z - f.corner.x) / (0.5 - f.corner.x));
  let lip = fishBand(y, mix(f.corner.y, f.mouthTip, toSnout), 0.0015, 0.002) * step(f.corner.x - 0.004, z);
  let jawEnd = f.corner.x + 0.006 - 0.35 * (y - f.corner.y);
  let jaw = fishBand(z, jawEnd, 0.001, 0.0015) * smoothstep(f.corner.y - 0.002, f.corner.y + 0.002, y)
    * (1.0 - smoothstep(f.corner.y + 0.025, f.corner.y + 0.04, y));
  let fromEye = (f.at.zy - f.eye.xy) / f.eye.z;
  let nostril = 1.0 - smoothstep(0.1, 0.2, length(fromEye - vec2f(1.7, 0.25)));
  (*p).color *= (1.0 - 0.55 * lip) * (1.0 - 0.3 * jaw) * (1.0 - 0.6 * nostril);

  let r = length(fromEye);
  let eye = 1.0 - smoothstep(0.95, 1.1, r);
  (*p).color = mix((*p).color, fishEyeCol(r, atan2(fromEye.y, fromEye.x), f.iris, f.cloudy), eye);
  (*p).metalness *= 1.0 - eye;
}
