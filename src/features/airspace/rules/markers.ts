import MARKER_AIRSPACE from '@/assets/imgs/airspace/Marker-Airspace.png';
import MARKER_AIRSPACE_ADVISE from '@/assets/imgs/airspace/Marker-Airspace-Advise.png';
import MARKER_AIRSPACE_BLOCK from '@/assets/imgs/airspace/Marker-Airspace-Block.png';
import MARKER_AIRSPACE_PASS from '@/assets/imgs/airspace/Marker-Airspace-Pass.png';
import { FlightStatus } from '../types';

export { MARKER_AIRSPACE, MARKER_AIRSPACE_ADVISE, MARKER_AIRSPACE_BLOCK, MARKER_AIRSPACE_PASS };

const MARKERS: { [status in FlightStatus]?: typeof MARKER_AIRSPACE } = {
  [FlightStatus.CANNOT_FLY]: MARKER_AIRSPACE_BLOCK,
  [FlightStatus.CAN_FLY_CONDITIONS]: MARKER_AIRSPACE_ADVISE,
  [FlightStatus.CAN_FLY]: MARKER_AIRSPACE_PASS,
};

/** The picture of the checkpoint. While a check runs, the status is still that of the check before. */
export const getCheckpointMarker = (flightStatus?: FlightStatus | null, isLoading = false) =>
  (!isLoading && flightStatus && MARKERS[flightStatus]) || MARKER_AIRSPACE;
