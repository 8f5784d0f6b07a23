export enum DistanceUnit {
  METRE = 'METRE',
  MILE = 'MILE',
  NAUTICAL_MILE = 'NAUTICAL_MILE',
}

export enum HeightUnit {
  METRE = 'METRE',
  FEET = 'FEET',
}

export enum SpeedUnit {
  METRES_PER_SECOND = 'METRES_PER_SECOND',
  KILOMETRES_PER_HOUR = 'KILOMETRES_PER_HOUR',
  MILES_PER_HOUR = 'MILES_PER_HOUR',
  KNOTS = 'KNOTS',
  FEET_PER_SECOND = 'FEET_PER_SECOND',
}

export enum TemperatureUnit {
  CELSIUS = 'CELSIUS',
  FAHRENHEIT = 'FAHRENHEIT',
}

export enum WeightUnit {
  GRAM = 'GRAM',
  POUND = 'POUND',
}
