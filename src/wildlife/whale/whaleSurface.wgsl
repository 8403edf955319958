let above = smoothstep(-0.1, 0.2, in.P.y - mat.whaleWater);
// Water runs off a back that has just come up, and shines.
let film = above * mat.whaleWet;
s.specularIntensity = mix(0.45, 1.0, above);
#if WHALE_TEX
let skin = textureSample(whaleAlbedoTex, smpAnisoClamp, in.uv);
s.albedo = skin.rgb;
s.roughness = mix(skin.a, 0.48 * skin.a, film);
let height = whaleRelief(textureSample(whaleHeightTex, smpAnisoClamp, in.uv));
let right = whaleRelief(textureSample(whaleHeightTex, smpAnisoClamp, in.uv + dpdx(in.uv)));
let down = whaleRelief(textureSample(whaleHeightTex, smpAnisoClamp, in.uv + dpdy(in.uv)));
let range = WHALE_RELIEF_HIGH - WHALE_RELIEF_LOW;
s.normal = perturbNormalByHeight(in.P, in.N, range * (right - height), range * (down - height), 1.6);
#else
s.albedo = vec3f(0.03, 0.033, 0.038);
s.roughness = mix(0.62, 0.3, film);
#endif
