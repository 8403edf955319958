vlmDPdx = dpdx(in.P);
vlmDPdy = dpdy(in.P);
vlmDUVdx = dpdx(in.uv);
vlmDUVdy = dpdy(in.uv);
let data = in.vs.vData;
let tint = in.vs.vTint;
// Interpolated, it would differ from pixel to pixel in its last digits, and so would what is drawn from it.
let seed = bitcast<f32>(in.vs.vSeed);
