import { appColors } from '@/core/palette';
import { LocationFeatureType as Kind } from '../types';

const colours = appColors.map;

type ByKind<Style> = { [kind in Kind]?: Style };

const each = <Style>(kinds: Kind[], style: Style): ByKind<Style> =>
  Object.fromEntries(kinds.map((kind) => [kind, style]));

const FLIGHT = [Kind.FLIGHT_AREA, Kind.OFFSET_FLIGHT_AREA, Kind.CIRCLE_FLIGHT_AREA];
const DANGER = [Kind.DANGER, Kind.OFFSET_DANGER_AREA, Kind.CIRCLE_DANGER_AREA];
const NO_FLY = [Kind.NO_FLY, Kind.OFFSET_NO_FLY_AREA, Kind.CIRCLE_NO_FLY_AREA];
const INTEREST = [Kind.AREA_OF_INTEREST, Kind.CIRCLE_AREA_OF_INTEREST];

/** The patterns are those of `MapImages`. */
export const FillStyles: ByKind<{ fillColor?: string; fillPattern?: string; fillOpacity: number }> = {
  ...each(FLIGHT, { fillColor: colours.flightAreaFillColor, fillOpacity: colours.flightAreaFillOpacity }),
  ...each(DANGER, { fillPattern: 'dangerArea', fillOpacity: colours.dangerAreaFillOpacity }),
  ...each(NO_FLY, { fillPattern: 'noFly', fillOpacity: colours.noFlyAreaFillOpacity }),
  ...each(INTEREST, { fillColor: colours.areaOfInterestFillColor, fillOpacity: colours.areaOfInterestOpacity }),
};

export const LineStyles: ByKind<{ lineColor: string }> = {
  ...each(FLIGHT, { lineColor: colours.flightAreaLineColor }),
  ...each(DANGER, { lineColor: colours.dangerAreaLineColor }),
  ...each(NO_FLY, { lineColor: colours.noFlyAreaLineColor }),
  ...each(INTEREST, { lineColor: colours.areaOfInterestLineColor }),
  [Kind.GENERAL_LINE]: { lineColor: colours.generalLineColor },
  [Kind.FLIGHT_PATH_LINE]: { lineColor: colours.flightPathLineColor },
};

/** The label of flight areas along their outline; other areas get none. */
export const FLIGHT_AREA_LABEL = {
  textField: ['case', ['==', ['get', 'type'], Kind.FLIGHT_AREA], 'Flight Area', ''],
  textAnchor: 'center',
  symbolPlacement: 'line',
};
