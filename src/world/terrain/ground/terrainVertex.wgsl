let snapped = terrainLodSnapped(v.nodeData, v.position.xz);
// Morphed for the main camera in every pass, so that shadows fall from the ground that is seen.
let morphed = terrainLodMorph(v.nodeData, v.position.xz, mat.viewPos, terrainHeightAt(snapped));
v.useWorld = true;
v.worldPos = vec3f(morphed.worldXZ.x, terrainHeightAt(morphed.worldXZ), morphed.worldXZ.y);
v.worldNormal = vec3f(0.0, 1.0, 0.0);
