var rest = v.position;
#if WHALE_TEX
let relief = whaleRelief(textureSampleLevel(whaleHeightTex, smpLinearClamp, v.uv, 0.0));
rest += v.normal * mix(WHALE_RELIEF_LOW, WHALE_RELIEF_HIGH, relief);
#endif
let posed = whalePose(rest, v.normal, v.rig, 0u);
v.useWorld = true;
v.worldPos = posed.position;
v.worldNormal = posed.normal;
#if !PASS_DEPTH
v.prevWorldPos = whalePose(rest, v.normal, v.rig, 1u).position;
#endif
