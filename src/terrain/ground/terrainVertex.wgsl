let snapped = terrainLodSnapped(v.nodeData, v.position.xz);
// Morphed for the main camera in every pass, so that shadows fall from the ground that is seen.
var placed = terrainLodMorph(v.nodeData, v.position.xz, mat.viewPos, terrainHeightAt(snapped));
// A node on a steep slope reaches beyond its level's range. There it morphs on with the coarser nodes next to
// it, or a crack would open between them.
for (var level = v.nodeData.w + 1.0; placed.morphK >= 1.0 && level < LOD_LEVELS; level += 1.0) {
  let coarser = vec4f(placed.worldXZ, 0.0, level);
  placed = terrainLodMorph(coarser, vec2f(0.0), mat.viewPos, terrainHeightAt(placed.worldXZ));
}
v.useWorld = true;
v.worldPos = vec3f(placed.worldXZ.x, terrainHeightAt(placed.worldXZ), placed.worldXZ.y);
v.worldNormal = vec3f(0.0, 1.0, 0.0);
