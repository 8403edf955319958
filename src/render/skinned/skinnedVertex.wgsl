var skin = mat4x4f();
var prevSkin = mat4x4f();
for (var i = 0u; i < 4u; i++) {
  skin += skinJoints[v.skinIndex[i]] * v.skinWeight[i];
  // The previous pose follows the current one.
  prevSkin += skinJoints[v.skinIndex[i] + JOINT_COUNT] * v.skinWeight[i];
}
let skinned = v.model * skin;
v.useWorld = true;
v.worldPos = (skinned * vec4f(v.position, 1.0)).xyz;
v.worldNormal = cofactor3(skinned) * v.normal;
v.prevWorldPos = (v.prevModel * prevSkin * vec4f(v.position, 1.0)).xyz;
