import { FlightLogFrame } from '../components/FlightLogFrame';
import { HistoricalFlightContent } from '../components/historical/HistoricalFlightContent';

/** Looks for the flight logs of a past period that the server lacks, and uploads them. */
export const HistoricalFlightView = () => (
  <FlightLogFrame title="Historical Flights">
    <HistoricalFlightContent />
  </FlightLogFrame>
);
