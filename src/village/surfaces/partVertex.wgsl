o.vTint = v.tint;
o.vData = v.vdata;
o.vSeed = bitcast<u32>(v.vdata.x);
