if (boatIsPattern(v.aux.z, 2.0) > 0.0) {
  v.position = boatEnsignPosition(v.position, v.aux.w, mat.flagPivot, mat.flagDir, mat.flagWind);
} else if (boatIsPattern(v.aux.z, 3.0) > 0.0) {
  v.position += boatWhipSway(v.position, v.aux.w);
}
