import { MathUtils, Vector3 } from 'three';

/** Where the island lies on its globe, and the season. Noon leans toward +z, over the open bay. */
const LATITUDE = MathUtils.degToRad(35);
const DECLINATION = MathUtils.degToRad(8);
const HOUR_ANGLE = MathUtils.degToRad(15);

/** Direction toward the sun: it rises at +x, stands highest at 12 and sets at −x. */
export function sunDirectionForHour(hour: number): Vector3 {
  const angle = (hour - 12) * HOUR_ANGLE;
  const east = -Math.cos(DECLINATION) * Math.sin(angle);
  const across = Math.cos(DECLINATION) * Math.cos(angle);
  const along = Math.sin(DECLINATION);
  return new Vector3(
    east,
    Math.sin(LATITUDE) * along + Math.cos(LATITUDE) * across,
    Math.sin(LATITUDE) * across - Math.cos(LATITUDE) * along,
  );
}
