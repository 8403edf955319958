let placed = (v.model * vec4f(v.position, 1.0)).xyz;
let plant = vegPlantDeform(
  placed,
  vegInstanceNormal(v.model, v.normal),
  v.iPos,
  v.iDat,
  v.aVeg,
  v.aMat,
  v.aLobe,
  draw.params.yzw,
);
v.useWorld = true;
v.worldPos = plant.pos;
v.worldNormal = plant.normal;
o.vTrunkY = plant.trunkY;
o.vTrunkT = plant.trunkT;
o.vMat = v.aMat;
o.vIDat = v.iDat;
o.vIPos = v.iPos.xyz;
