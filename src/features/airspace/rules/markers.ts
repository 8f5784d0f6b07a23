import { FlightStatus } from '../types';

export const MARKER_AIRSPACE: number = require('@/assets/imgs/airspace/Marker-Airspace.png');
export const MARKER_AIRSPACE_ADVISE: number = require('@/assets/imgs/airspace/Marker-Airspace-Advise.png');
export const MARKER_AIRSPACE_BLOCK: number = require('@/assets/imgs/airspace/Marker-Airspace-Block.png');
export const MARKER_AIRSPACE_PASS: number = require('@/assets/imgs/airspace/Marker-Airspace-Pass.png');

const MARKERS: { [status in FlightStatus]?: number } = {
  [FlightStatus.CANNOT_FLY]: MARKER_AIRSPACE_BLOCK,
  [FlightStatus.CAN_FLY_CONDITIONS]: MARKER_AIRSPACE_ADVISE,
  [FlightStatus.CAN_FLY]: MARKER_AIRSPACE_PASS,
};

/** The image for the checkpoint. Neutral while a check runs, because the status is still the previous one. */
export const getCheckpointMarker = (flightStatus?: FlightStatus | null, isLoading = false) =>
  (!isLoading && flightStatus && MARKERS[flightStatus]) || MARKER_AIRSPACE;
