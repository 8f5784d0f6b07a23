import type { UnlistedBatterySet, UnlistedEquipment, UnlistedPilot, UnlistedRpa } from '@/features/sortie/types';

export type FlightDuration = { hours: number; minutes: number; seconds: number };

/** The unsaved changes to one flight. A field that is null has not been changed. */
export type FlightRecordsAmendmentState = {
  manualDuration: FlightDuration | null;
  pilotId: number | null;
  rpaId: number | null;
  /** 0 stands for "Reconcile later". */
  batterySetId: number | null;
  flightNote: string | null;
  unlistedPilot: UnlistedPilot | null;
  unlistedRpa: UnlistedRpa | null;
  unlistedBatterySet: UnlistedBatterySet | null;
  equipmentIds?: number[] | null;
  unlistedEquipmentIds: string[];
  /** Unlisted equipment that was typed in during this edit, oldest first. */
  unlistedEquipments?: UnlistedEquipment[];
  /** The text in the full-screen note editor. */
  inputTextBuffer: string;
};

export const initialFlightRecordsAmendmentState: FlightRecordsAmendmentState = {
  manualDuration: null,
  pilotId: null,
  rpaId: null,
  batterySetId: null,
  flightNote: null,
  unlistedPilot: null,
  unlistedRpa: null,
  unlistedBatterySet: null,
  unlistedEquipmentIds: [],
  inputTextBuffer: '',
};
