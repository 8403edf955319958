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

// The pixels that the near crown has given up.
let near = select(vegParams.canopyNear.x, vegParams.canopyNear.y, isShrub);
let isNear = lodFadeThreshold(in.pixel) >= vegHandOver(near, d);
if (isNear || texel.a.w <= impostorThreshold(ray, group.radius)) { discard; }

let bright = texel.a.x / texel.a.w;
let leaf = texel.a.y / texel.a.w;
let cr = texel.a.z / texel.a.w;
let exposure = texel.b.w / texel.a.w;
let crownN = impostorWorldNormal(texel.b.xyz / texel.a.w * 2.0 - 1.0, yaw, stretch);
// Near crowns throw shadows on themselves; these are darker from the start, most so inside.
s.albedo = vegImpostorColor(seed, cr, leaf, bright, isShrub) * mix(0.35, 0.85, exposure);
s.ao = vegCrownShade(exposure);
s.normal = normalize(crownN + 0.3 * in.V);
s.roughness = 0.85;
s.metalness = 0.0;
s.specularIntensity = 0.1;
s.translucency = vegTranslucency(s.albedo, crownN, in.P);
// The sky above shines through the whole crown.
s.emissive = s.albedo * LEAF_THROUGH * s.ao * hookEnvDiffuse(VEG_UP);
