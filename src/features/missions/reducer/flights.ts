import { isEmptyObject } from 'es-toolkit';
import { recordReducer } from '@/core/recordReducer';
import * as actions from '@/features/missionDetails/actions/flights';
import { MissionMainStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { completeInsuranceSetup } from '@/features/sortie/actions';
import { choicesOf } from '@/features/sortie/rules/choices';
import { updateCurrentSortie } from '@/features/sortie/rules/updateCurrentSortie';
import { DeviceLogType, DurationSource, type SortieDetails, SortieStatus } from '@/features/sortie/types';
import { randomId } from '@/platform/randomId';
import { hasTakenOff } from '../rules/flights/flightStatus';
import { skipSorties } from '../rules/flights/skippedSorties';
import { asNew } from '../rules/flights/sortieTwins';
import { updateUnlistedDetails, updateUnlistedEquipment } from '../rules/flights/unlisted';
import { NO_BACKUP_MARK } from '../rules/merge/backupMark';
import { noteAnswerAfterEnd } from '../rules/missionData';
import { at, FLIGHT_FORMS, FLIGHT_RECORDS } from '../rules/missionStep';
import type { MissionResult, Sortie } from '../types';

/** The highest number plus one, not the count: skipped flights and the server's numbering may leave gaps. */
const nextNumber = (sorties: Sortie[]) => Math.max(0, ...sorties.map(({ number }) => number)) + 1;

const newFlight = (deviceIdentifier: string) => ({
  formResponses: {},
  dirty: true,
  unsavedId: randomId(),
  metaData: [{ deviceIdentifier, deviceLogType: DeviceLogType.ORVANE, sortieUserTimePlaces: [] }],
});

export const reduceFlights = recordReducer<MissionResult>((on) => {
  on([actions.newSortie], (result, { craftId, pilotId, batterySetId, deviceUniqueId }) => {
    result.dirty = true;
    result.sorties.push({
      ...newFlight(deviceUniqueId),
      craftId,
      pilotId,
      batterySetId,
      number: nextNumber(result.sorties),
      status: SortieStatus.NOT_STARTED,
      equipmentIds: [],
      unlistedEquipmentIds: [],
    });
    result.missionStep = at(MissionMainStep.PRE_FLIGHT, MissionSubStep.PRE_FLIGHT_CONFIGURATION);
  });
  on([actions.skipSortie], (result, { sortie }) => {
    Object.assign(result, skipSorties(result, sortie));
    result.dirty = true;
    result.missionStep = FLIGHT_RECORDS;
  });
  // A new flight replaces this one, because the next merge would bring cleared answers back from the server.
  on([actions.clearSortieResponses], (result) => {
    result.dirty = true;
    const flight = result.sorties.at(-1);
    if (!flight || hasTakenOff(flight) || isEmptyObject(flight.formResponses)) return;
    Object.assign(result, skipSorties(result, flight));
    result.sorties.push(asNew({ ...flight, formResponses: {} }));
  });

  const addUnlisted = (result: MissionResult, entries: SortieDetails) => {
    result.dirty = true;
    result.unlistedPersonnel = updateUnlistedDetails(result.unlistedPersonnel, entries.unlistedPilot);
    result.unlistedRpas = updateUnlistedDetails(result.unlistedRpas, entries.unlistedRpa);
    result.unlistedBatterySets = updateUnlistedDetails(result.unlistedBatterySets, entries.unlistedBatterySet);
    result.unlistedEquipment = updateUnlistedEquipment(result.unlistedEquipment, entries.unlistedEquipment);
  };
  on([actions.addMissingSortie], (result, { number, deviceUniqueId, details }) => {
    addUnlisted(result, details);
    result.sorties.push({
      ...newFlight(deviceUniqueId),
      craftId: details.craftId ?? null,
      pilotId: details.pilotId ?? null,
      batterySetId: details.batterySetId ?? null,
      equipmentIds: details.equipmentIds ?? [],
      unlistedPilotId: details.unlistedPilot?.id || null,
      unlistedRpaId: details.unlistedRpa?.id || null,
      unlistedBatterySetId: details.unlistedBatterySet?.id || null,
      unlistedEquipmentIds: details.unlistedEquipmentIds ?? [],
      // A merge may have given this number to another flight since the form was opened.
      number: result.sorties.some((sortie) => sortie.number === number) ? nextNumber(result.sorties) : number,
      manualDuration: details.duration,
      durationSource: DurationSource.MANUAL,
      notes: details.notes ?? null,
      status: SortieStatus.COMPLETED,
      takeOff: 'unsent',
    });
  });

  // The actions below change the current flight, or the one that an amendment names.
  const update = (result: MissionResult, action: Parameters<typeof updateCurrentSortie>[1]) => {
    result.dirty = true;
    result.sorties = updateCurrentSortie(result.sorties, action);
  };
  on(
    [
      actions.updateSortiePilotId,
      actions.updateSortieCraftId,
      actions.updateSortieBatterySetId,
      actions.updateSortieEquipmentId,
      actions.updateSortieUnlistedEquipmentId,
      actions.updateSortiePolicyId,
      actions.updateRegularSortieTimePlace,
      actions.updateFlightIssues,
      completeInsuranceSetup,
    ],
    (result, _, action) => update(result, action),
  );
  on([actions.completeFlightDocumentation], (result, { step }, action) => {
    update(result, action);
    Object.assign(result, noteAnswerAfterEnd(result));
    if (step === WorkflowStep.WFS_POST_FLIGHT) result.isReportBegun = true;
  });
  on([actions.updateSortieBasicConfiguration], (result, { checklistQuantity }, action) => {
    update(result, action);
    result.confirmedRpa = choicesOf(result.sorties.at(-1) ?? {}).craft;
    result.missionStep = at(
      MissionMainStep.PRE_FLIGHT,
      checklistQuantity ? MissionSubStep.PRE_FLIGHT : MissionSubStep.START_FLIGHT,
    );
  });
  on([actions.startSortie], (result, _, action) => {
    update(result, action);
    result.missionStep = at(MissionMainStep.IN_FLIGHT, MissionSubStep.END_FLIGHT);
  });
  // A landing removes the mark for backup. The next merge decides again whether a backup is needed.
  const land = (result: MissionResult, action: Parameters<typeof update>[1]) => {
    update(result, action);
    Object.assign(result, NO_BACKUP_MARK);
    // The crew may have landed a flight that another device had left in the air. No step leads back to the flight that
    // it was preparing before, so that one is removed.
    if (result.localPrimaryDeviceInfo?.endTime !== null) return;
    for (const flight of result.sorties.filter((one) => !hasTakenOff(one)))
      Object.assign(result, skipSorties(result, flight));
  };
  on([actions.endSortie], (result, _, action) => {
    land(result, action);
    result.missionStep = FLIGHT_FORMS;
  });
  on([actions.abortSortie], (result, _, action) => {
    land(result, action);
    result.missionStep = FLIGHT_RECORDS;
  });
  on([actions.updateSortieDetails], (result, { details }, action) => {
    addUnlisted(result, details);
    update(result, action);
  });
  on([actions.updateSortieUnlistedPilot], (result, { unlistedPilot }, action) => {
    addUnlisted(result, { unlistedPilot });
    update(result, action);
  });
  on([actions.updateSortieUnlistedRPA], (result, { unlistedRPA }, action) => {
    addUnlisted(result, { unlistedRpa: unlistedRPA });
    update(result, action);
  });
  on([actions.updateSortieUnlistedBatterySet], (result, { unlistedBatterySet }, action) => {
    addUnlisted(result, { unlistedBatterySet });
    update(result, action);
  });
  on([actions.updateSortieUnlistedEquipment], (result, { unlistedEquipment }) =>
    addUnlisted(result, { unlistedEquipment }),
  );
});
