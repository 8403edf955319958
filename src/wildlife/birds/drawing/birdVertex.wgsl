let shape = birdVertexOf(u32(round(bird.kneeR.w)), v.vertex);
let posed = poseBird(bird, shape);
o.vBirdRest = select(shape.spread.xyz, shape.folded.xyz, u32(shape.spread.w) == BIRD_LEG);
o.vBirdRestN = shape.spreadNormal.xyz;
// 0 at both edges of a wing, between its upper and its lower face.
let about = shape.foldedNormal.w;
o.vBirdWay = vec4f(shape.folded.w, abs(about), bird.head.w, select(sign(about), 0.0, about == 1.0));
o.vBirdKind = vec3u(u32(shape.spread.w), u32(round(bird.kneeR.w)), bitcast<u32>(bird.footR.w));
v.useWorld = true;
v.worldPos = bird.place.xyz + rotateQ(bird.turn, posed.at * bird.place.w);
v.worldNormal = rotateQ(bird.turn, posed.normal);
v.prevWorldPos = bird.lastPlace.xyz + rotateQ(bird.lastTurn, posed.lastAt * bird.lastPlace.w);
