/** Degrees, minutes and seconds; empty without a value. */
export const DDToDMS = (value: number | null | undefined, isLongitude: boolean): string => {
  if (!Number.isFinite(value)) return '';
  const degrees = Number(value);
  const hemisphere = isLongitude ? (degrees < 0 ? 'W' : 'E') : degrees < 0 ? 'S' : 'N';
  const hundredths = Math.round(Math.abs(degrees) * 360000);
  const minutes = Math.floor((hundredths % 360000) / 6000);
  return `${Math.floor(hundredths / 360000)}°${minutes}'${(hundredths % 6000) / 100}"${hemisphere}`;
};
