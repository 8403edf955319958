// Salt dries in spots, most of it low on the pane.
let spots = boatLstep(0.45, 0.85, mx_noise_float3(vec3f(38.0 * in.uv, 3.3)));
let haze = sat(0.5 * mx_noise_float3(vec3f(4.0 * in.uv, 9.1)) + 0.5);
let salt = sat((0.6 * spots + 0.25 * haze) * (0.8 * boatInvstep(0.0, 0.18, in.uv.y) + 0.35));
s.albedo = mat.color;
s.alpha = 0.16 + 0.22 * salt;
s.roughness = 0.03 + 0.35 * salt;
