import { DistanceUnit, HeightUnit, SpeedUnit, TemperatureUnit, WeightUnit } from './constants/units';
import { NOT_AVAILABLE } from './orgDates';

type Unit = string | null | undefined;

const labels =
  <U extends string>(table: Record<U, string>, fallback: string) =>
  (unit: Unit): string =>
    table[unit as U] ?? fallback;

export const getDistanceUnitLabel = labels(
  { [DistanceUnit.MILE]: 'mi', [DistanceUnit.NAUTICAL_MILE]: 'NM', [DistanceUnit.METRE]: 'm' },
  'm',
);

/** Heights are in feet by default, as is usual in aviation. */
export const getHeightUnitLabel = labels({ [HeightUnit.METRE]: 'm', [HeightUnit.FEET]: 'ft' }, 'ft');

/** @public */
export const getSpeedUnitLabel = labels(
  {
    [SpeedUnit.KILOMETRES_PER_HOUR]: 'km/h',
    [SpeedUnit.MILES_PER_HOUR]: 'mph',
    [SpeedUnit.KNOTS]: 'kn',
    [SpeedUnit.FEET_PER_SECOND]: 'fps',
    [SpeedUnit.METRES_PER_SECOND]: 'm/s',
  },
  'm/s',
);

/** @public */
export const getTemperatureUnitLabel = labels(
  { [TemperatureUnit.FAHRENHEIT]: '°F', [TemperatureUnit.CELSIUS]: '°C' },
  '°C',
);

/** @public */
export const getWeightUnitLabel = labels({ [WeightUnit.POUND]: 'lb', [WeightUnit.GRAM]: 'g' }, 'g');

// Values are shown as they are stored. The organisation's unit is only the label behind them.
export const formatOrgDistance = (value: unknown, distanceUnit?: Unit): string =>
  Number.isFinite(value) ? `${value} ${getDistanceUnitLabel(distanceUnit)}` : NOT_AVAILABLE;

export const formatOrgHeight = (value: unknown, heightUnit?: Unit): string =>
  Number.isFinite(value) ? `${value} ${getHeightUnitLabel(heightUnit)} AGL` : NOT_AVAILABLE;

const METRES_PER_FOOT = 0.3048;

/** Airspace checks take whole feet. Rounded up, so that no check ends below the flight. */
export const heightToFeet = (height: number, heightUnit: Unit): number =>
  heightUnit === HeightUnit.METRE ? Math.ceil(height / METRES_PER_FOOT) : height;

/** Rounded down, so that no flight is planned above what was checked. */
export const heightFromFeet = (feet: number, heightUnit: Unit): number =>
  heightUnit === HeightUnit.METRE ? Math.floor(feet * METRES_PER_FOOT) : feet;
