// All that is neither body nor fin of a bony fish.
fn paintOtherPart(f: FishSpot, p: ptr<function, FishPaint>) {
  if (f.part <= FISH_FINLET) {
    return;
  }
  (*p).metalness = 0.0;
  switch f.part {
    case FISH_EYE: {
      let r = length(vec2f(f.t, f.w));
      let eye = fishEyeCol(r, atan2(f.w, f.t), f.iris, f.cloudy);
      (*p).color = mix(eye, 0.6 * f.flank, smoothstep(0.93, 1.0, r));
      (*p).roughness = mix(0.04, 0.3, f.cloudy);
      (*p).specular = 1.0;
    }
    case FISH_MOUTH: {
      let lips = select(vec3f(0.5, 0.3, 0.3), vec3f(0.6, 0.08, 0.06), f.model == FISH_grunt);
      (*p).color = mix(lips, vec3f(0.03, 0.012, 0.012), smoothstep(0.05, 0.85, f.t));
      (*p).roughness = 0.35;
    }
    case FISH_FLESH: { paintFlesh(f, p); }
    case FISH_FILLET: { paintFillet(f, p); }
    case FISH_ICE: {
      (*p).color = vec3f(0.3, 0.4, 0.46) * mix(0.8, 1.15, fract(7.3 * f.t));
      (*p).roughness = mix(0.04, 0.2, fract(5.1 * f.w));
      (*p).translucency = 0.9;
      (*p).specular = 1.0;
    }
    case FISH_LEAF: { paintLeaf(f, p); }
    case FISH_SHELL: {
      let q = 12.0 * vec2f(f.t, f.w);
      let spot = (1.0 - smoothstep(0.18, 0.3, length(fract(q) - 0.5))) * step(0.6, cellHash(floor(q)));
      let shell = mix(vec3f(0.16, 0.045, 0.03), vec3f(0.32, 0.1, 0.04), f.noiseA);
      (*p).color = mix(shell, vec3f(0.7, 0.55, 0.22), 0.85 * spot);
      (*p).roughness = 0.35;
    }
    case FISH_DISC, FISH_WHIP: { (*p).color = rayColor(f); }
    case FISH_CARAPACE: {
      (*p).color = carapaceColor(f);
      (*p).roughness = 0.35;
    }
    default: {
      (*p).color = turtleSkinColor(f);
      (*p).roughness = 0.5;
    }
  }
}

// A cut across the fish: rings of muscle around the backbone.
fn paintFlesh(f: FishSpot, p: ptr<function, FishPaint>) {
  let r = length(vec2f(f.t, 1.2 * f.w));
  let rings = smoothstep(0.6, 0.95, sin(520.0 * r + 2.0 * atan2(f.w, abs(f.t))));
  let meat = select(vec3f(0.62, 0.36, 0.32), vec3f(0.3, 0.035, 0.035), f.model == FISH_tuna);
  let bone = 1.0 - smoothstep(0.006, 0.009, length(vec2f(f.t, f.w - 0.004)));
  let blood = 0.5 * (1.0 - smoothstep(0.01, 0.03, r)) * (1.0 - bone);
  let color = mix(meat * (1.0 - 0.12 * rings), vec3f(0.75, 0.68, 0.58), bone);
  (*p).color = mix(color, vec3f(0.3, 0.02, 0.02), blood);
  (*p).roughness = 0.3;
  (*p).translucency = 0.3;
}

// Salted and dried in the sun: brown along the backbone and where it is thin, and thin edges glow.
fn paintFillet(f: FishSpot, p: ptr<function, FishPaint>) {
  let edge = abs(f.t);
  let muscles = smoothstep(-0.2, 0.9, sin(160.0 * (f.w + 0.35 * edge) + 4.0 * f.noiseB));
  let chevrons = 0.28 * muscles * smoothstep(0.05, 0.3, edge) * (1.0 - smoothstep(0.5, 1.5, 160.0 * f.pixelW));
  let meat = mix(vec3f(0.36, 0.26, 0.13), vec3f(0.52, 0.42, 0.26), smoothstep(0.35, 1.0, edge));
  let bone = 1.0 - smoothstep(0.04, 0.16, edge + 0.03 * sin(260.0 * f.w));
  let crust = smoothstep(0.75, 1.0, edge + 0.5 * (f.noiseB - 0.5));
  let salt = 0.6 * step(0.94, cellHash(floor(900.0 * vec2f(f.t, f.w)))) * (1.0 - smoothstep(0.3, 1.0, 900.0 * f.pixelW));
  let color = mix(meat * (1.0 - chevrons), vec3f(0.17, 0.08, 0.035), max(0.8 * bone, 0.6 * crust));
  (*p).color = mix(color, vec3f(0.8, 0.8, 0.78), salt) * mix(0.75, 1.1, f.noiseA);
  (*p).roughness = 0.6;
  (*p).translucency = mix(0.25, 0.8, smoothstep(0.5, 1.0, edge));
}

fn paintLeaf(f: FishSpot, p: ptr<function, FishPaint>) {
  let across = abs(f.t);
  let veins = 0.12 * smoothstep(0.6, 0.95, sin(420.0 * f.w + 60.0 * across));
  var color = mix(vec3f(0.025, 0.08, 0.015), vec3f(0.05, 0.13, 0.025), f.noiseB) * (1.0 - veins);
  color = mix(color, vec3f(0.25, 0.3, 0.1), 1.0 - smoothstep(0.015, 0.03, across));
  (*p).color = mix(color, vec3f(0.25, 0.22, 0.08), 0.6 * smoothstep(0.9, 1.0, across));
  (*p).roughness = 0.28;
  (*p).translucency = 0.25;
}

fn rayColor(f: FishSpot) -> vec3f {
  if (f.part == FISH_WHIP) {
    return f.fin;
  }
  if (f.w <= 0.0) {
    return f.belly;
  }
  if (f.model != FISH_eagleRay) {
    let mottle = 0.7 + 0.25 * fishVnoise(60.0 * f.at.xz) + 0.2 * f.noiseB;
    return mix(f.back * mottle, f.edge, 0.4 * smoothstep(0.8, 1.0, f.t));
  }
  let q = 20.0 * f.at.xz;
  let cell = floor(q);
  let jitter = 0.4 * (vec2f(cellHash(cell + 1.7), cellHash(cell + 5.3)) - 0.5);
  let radius = 0.12 + 0.14 * cellHash(cell + 9.1);
  let away = abs(length(fract(q) - 0.5 - jitter) - radius);
  let ring = (1.0 - smoothstep(0.035, 0.075, away)) * step(0.45, cellHash(cell));
  return mix(f.back, vec3f(0.75, 0.78, 0.8), 0.85 * ring);
}

// Scutes in three rows, with a ring of small ones along the margin; streaks radiate from their centres.
fn carapaceColor(f: FishSpot) -> vec3f {
  let at = vec2f(f.t, f.w);
  let across = abs(at.x);
  let r = length(at);
  let y = at.y + 0.25 * across * across;
  let seams = select(vec4f(-0.42, -0.02, 0.36, 2.0), vec4f(-0.58, -0.22, 0.14, 0.5), across < 0.3);
  let away = abs(y - seams);
  let inner = min(min(min(away.x, away.y), min(away.z, away.w)), abs(across - 0.3));
  let rim = abs(r - 0.84);
  let marginal = 0.25 * abs(fract(atan2(at.y, at.x) * 12.0 / PI) - 0.5);
  let seam = min(select(inner, marginal, r > 0.84), rim);

  let center = vec2f(0.55 * sign(at.x), (floor(2.8 * y) + 0.5) / 2.8);
  let streak = 0.5 + 0.5 * sin(11.0 * atan2(y - center.y, at.x - center.x) + 6.0 * f.noiseB);
  let blotch = smoothstep(0.45, 0.8, fishVnoise(9.0 * at));
  let shell = mix(f.back, f.flank, 0.55 * streak + 0.45 * blotch);
  return mix(shell, vec3f(0.2, 0.14, 0.06), 0.4 * smoothstep(0.6, 0.9, f.noiseA))
    * mix(0.45, 1.0, smoothstep(0.003, 0.012, seam));
}

fn turtleSkinColor(f: FishSpot) -> vec3f {
  if (f.part == FISH_SKIN && f.w > 1.5) {
    return f.belly * mix(0.85, 1.05, f.noiseA);
  }
  let q = 55.0 * vec2f(f.at.x + f.at.y, f.at.z);
  let tile = vec2f(q.x + 0.5 * floor(q.y), q.y);
  let inside = abs(fract(tile) - 0.5);
  let margin = smoothstep(0.32, 0.47, max(inside.x, inside.y));
  return mix(f.fin * (0.8 + 0.35 * cellHash(floor(tile))), f.edge, 0.45 * margin);
}
