let rest = v.position;
v.position = clothSway(rest, v.vdata.x, v.vdata.y, frame.time);
v.prevWorldOffset = clothSway(rest, v.vdata.x, v.vdata.y, frame.time - frame.dt) - v.position;
