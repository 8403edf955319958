let placed = (v.model * vec4f(v.position, 1.0)).xyz;
let placedN = vegInstanceNormal(v.model, v.normal);
let lodRange = draw.params.yzw;
let plant = vegPlantDeform(placed, placedN, v.iPos, v.iDat, v.aVeg, v.aMat, v.aLobe, lodRange, frame.time);
v.useWorld = true;
v.worldPos = plant.pos;
v.worldNormal = plant.normal;
#if PASS_MAIN
if (vegMovesVisibly(v.iPos.xyz)) {
  let before = frame.time - frame.dt;
  v.prevWorldPos = vegPlantDeform(placed, placedN, v.iPos, v.iDat, v.aVeg, v.aMat, v.aLobe, lodRange, before).pos;
}
#endif
o.vTrunkY = plant.trunkY;
o.vTrunkT = plant.trunkT;
o.vMat = v.aMat;
o.vIDat = v.iDat;
o.vIPos = v.iPos.xyz;
