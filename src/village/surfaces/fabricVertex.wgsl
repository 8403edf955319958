let isFlag = v.vdata.z >= 0.5 * FLAG_OFFSET;
let before = frame.time - frame.dt;
if (isFlag) {
  let y = v.position.y;
  v.position = flagPosition(y, v.vdata, frame.time);
  v.prevWorldOffset = flagPosition(y, v.vdata, before) - v.position;
} else {
  let rest = v.position;
  v.position = clothSway(rest, v.vdata.x, v.vdata.y, frame.time);
  v.prevWorldOffset = clothSway(rest, v.vdata.x, v.vdata.y, before) - v.position;
}
