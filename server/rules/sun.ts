const DAY = 86_400_000;
const RADIANS = Math.PI / 180;
/** Noon of 1 January 2000, UTC. */
const EPOCH = Date.UTC(2000, 0, 1, 12);

/** Sunrise, sunset and civil twilight around the noon nearest to `time`, to the minute. */
export const sunTimes = (time: Date, [longitude, latitude]: [number, number]) => {
  const cycle = Math.round((time.getTime() - EPOCH) / DAY + longitude / 360);
  const meanNoon = cycle - longitude / 360;
  const anomaly = (357.5291 + 0.98560028 * meanNoon) * RADIANS;
  const centre = 1.9148 * Math.sin(anomaly) + 0.02 * Math.sin(2 * anomaly) + 0.0003 * Math.sin(3 * anomaly);
  const sunLongitude = anomaly + (centre + 180 + 102.9372) * RADIANS;
  const noon = meanNoon + 0.0053 * Math.sin(anomaly) - 0.0069 * Math.sin(2 * sunLongitude);
  const declination = Math.asin(Math.sin(sunLongitude) * Math.sin(23.4397 * RADIANS));

  const at = (altitude: number, side: 1 | -1): string => {
    const hourAngle = Math.acos(
      (Math.sin(altitude * RADIANS) - Math.sin(latitude * RADIANS) * Math.sin(declination)) /
        (Math.cos(latitude * RADIANS) * Math.cos(declination)),
    );
    const moment = EPOCH + (noon + (side * hourAngle) / (2 * Math.PI)) * DAY;
    return new Date(Math.round(moment / 60_000) * 60_000).toISOString();
  };
  return {
    sunrise: at(-0.833, -1),
    sunset: at(-0.833, 1),
    civilTwilightStart: at(-6, -1),
    civilTwilightEnd: at(-6, 1),
  };
};
