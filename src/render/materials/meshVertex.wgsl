/** What a vertex snippet left unset: anything above 1e29. */
const NOT_SET = vec3f(1e30);

/** The normal matrix of `m` up to a positive scale. */
fn cofactor3(m: mat4x4f) -> mat3x3f {
  let a = m[0].xyz;
  let b = m[1].xyz;
  let c = m[2].xyz;
  return mat3x3f(cross(b, c), cross(c, a), cross(a, b));
}

@vertex fn vs(in: VertexIn) -> VertexOut {
  var v = vertexData(in);
  var o: VSOut;
  materialVertex(&v, &o);

  var worldPos = v.worldPos;
  var normal = v.worldNormal;
  var prevWorldPos = v.prevWorldPos;
  if (v.useWorld) {
    if (prevWorldPos.x > 1e29) { prevWorldPos = worldPos; }
  } else {
    worldPos = (v.model * vec4f(v.position, 1.0)).xyz + v.worldOffset;
    normal = cofactor3(v.model) * v.normal;
    let prevOffset = select(v.prevWorldOffset, v.worldOffset, v.prevWorldOffset.x > 1e29);
    prevWorldPos = (v.prevModel * vec4f(v.position, 1.0)).xyz + prevOffset;
  }
  o.worldPos = worldPos;
  o.normal = normal;
  o.uv = v.uv;
  o.color = v.color;
  o.clip = frame.viewProj * vec4f(worldPos, 1.0);
#if PASS_MAIN
  o.curClip = frame.viewProjNoJitter * vec4f(worldPos, 1.0);
  o.prevClip = frame.prevViewProjNoJitter * vec4f(prevWorldPos, 1.0);
#endif
#if CLIP_DISTANCES
  return vsClip(o, frame.seaLevel + REFRACTION_CLIP_MARGIN - worldPos.y);
#else
  return o;
#endif
}
