let base = in.vs.vIPos4.xyz;
let yaw = in.vs.vIDat.x;
let stretch = abs(in.vs.vIDat.y);
let seed = in.vs.vIDat.w;
let isShrub = in.vs.vIDat.y < 0.0;
let group = impostorGroup(isShrub);
let scale = in.vs.vImp.w;
let size = vec3f(scale, scale * stretch, scale);
let center = base + vec3f(0.0, group.centerY * size.y, 0.0) + in.vs.vImp.xyz;
let ray = CrownRay(
  impostorLocal(frame.cameraPos - center, yaw, size),
  impostorLocal(in.P - frame.cameraPos, yaw, size),
  impostorLocal(dpdx(in.P), yaw, size),
  impostorLocal(dpdy(in.P), yaw, size),
);
let d = length(vegParams.camPos - base);
let variant = group.firstVariant + vegVariantOf(seed, isShrub);
let texel = impostorTexel(ray, variant, group.radius, d >= BLEND_DISTANCE);
let leaf = texel.a.y / max(texel.a.w, 0.001);
let grain = leaf * impostorLeaves(texel.place + 10.0 * seed, ray);

// The pixels that the near crown has given up.
let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, isShrub);
let isNear = lodFadeThreshold(in.pixel) >= vegHandOver(near, d);
if (isNear || texel.a.w <= impostorThreshold(ray, group.radius) * (1.0 - 0.7 * grain)) { discard; }

let bright = texel.a.x / texel.a.w;
let cr = texel.a.z / texel.a.w;
let exposure = texel.b.w / texel.a.w;
let outward = impostorWorldNormal(texel.b.xyz / texel.a.w * 2.0 - 1.0, yaw, stretch);
// Of tufts on a crown's far side one sees the shaded inside.
let crownN = outward - 2.0 * in.V * min(dot(outward, in.V), 0.0);
let shadow = vegCrownShadow(exposure) * (1.0 + 0.8 * grain);
// Under its crown a trunk stands in the shade until the sun is low.
let isUnder = smoothstep(0.3, 0.5, -texel.place.y / group.hv);
let lit = isUnder * (1.0 - leaf) * (1.0 - smoothstep(0.35, 0.8, frame.sunDir.y));
s.albedo = mix(vegImpostorColor(seed, cr, leaf, bright, isShrub) * shadow, vegBarkColor(0.7, bright), lit);
s.ao = vegCrownShade(exposure);
s.normal = normalize(crownN + 0.3 * in.V);
s.roughness = 0.85;
s.metalness = 0.0;
s.specularIntensity = 0.1;
// The low sun shines through its frayed edges and through single tufts, whichever way they are turned.
let thin = (1.0 - smoothstep(0.45, 0.95, texel.a.w)) * sat(-dot(in.V, frame.sunDir));
let through = vegTranslucency(s.albedo, mix(crownN, -frame.sunDir, thin), in.P);
s.translucency = through * mix(CROWN_THROUGH, 1.0, thin);
// The sky above shines through the whole crown.
s.emissive = s.albedo * LEAF_THROUGH * s.ao * hookEnvDiffuse(VEG_UP);
