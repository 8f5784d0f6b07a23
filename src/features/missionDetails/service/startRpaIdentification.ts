import type { Store } from '@reduxjs/toolkit';
import { logException } from '@/core/logging';
import { NFCFound, NFCSupported, verifyNFC } from '@/features/device/actions';
import { updateNextStep } from '@/features/missions/actions/run';
import { getCurrentMissionResult, getDevicePrimaryRole } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { needsBatterySet, RECONCILE_LATER } from '@/features/sortie/rules/choices';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { SortieStatus } from '@/features/sortie/types';
import { deviceInfo } from '@/platform/deviceInfo';
import { nfc } from '@/platform/nfc';
import type { RootState } from '@/store/rootState';
import { clearSortieResponses, updateSortieBatterySetId, updateSortieCraftId } from '../actions/flights';

const AFTER_SET_UP: (MissionSubStep | undefined)[] = [MissionSubStep.PRE_FLIGHT, MissionSubStep.START_FLIGHT];

/** Chooses the next flight's RPA. A finished set-up opens again, as another RPA needs its own batteries and checks. */
const chooseRpa = ({ dispatch, getState }: Store<RootState>, craftId: number) => {
  const result = getCurrentMissionResult(getState());
  const sortie = result?.sorties.at(-1);
  if (!result || sortie?.status !== SortieStatus.NOT_STARTED || sortie.craftId === craftId) return;
  if (!getDevicePrimaryRole(getState())) return;
  dispatch(updateSortieCraftId(result.id, craftId));
  if (!needsBatterySet(getFlightResources(getState()), craftId))
    dispatch(updateSortieBatterySetId(result.id, RECONCILE_LATER));
  if (!AFTER_SET_UP.includes(result.missionStep?.missionSubStep)) return;
  dispatch(clearSortieResponses(result.id));
  dispatch(updateNextStep(result.id, MissionMainStep.PRE_FLIGHT, MissionSubStep.PRE_FLIGHT_CONFIGURATION));
};

const checkTag = (store: Store<RootState>, tagId: string) => {
  store.dispatch(NFCFound(tagId));
  const crafts = getCurrentMission(store.getState())?.crafts;
  const craft = crafts?.find(({ nfcUid }) => nfcUid && nfcUid.toLowerCase() === tagId.toLowerCase());
  if (craft) chooseRpa(store, craft.id);
  store.dispatch(verifyNFC(Boolean(craft)));
};

const report = (context: string) => (failure: unknown) => logException(failure, context);

/** Holding the phone to an RPA's tag chooses it for the next flight. Returns a function that stops the reading. */
export const startRpaIdentification = (store: Store<RootState>) => {
  let state: 'starting' | 'reading' | 'stopped' = 'starting';

  const start = async () => {
    const isSupported = await nfc.isSupported();
    store.dispatch(NFCSupported(isSupported));
    if (!isSupported) return;
    await nfc.start();
    if (state === 'stopped') return;
    state = 'reading';
    nfc.setTagListener((tagId) => checkTag(store, tagId));
    if (deviceInfo.os !== 'ios') await nfc.registerTagEvent().catch(report('Nfc register tag event'));
  };
  start().catch(report('Nfc is not supported'));

  // Remove the listener at once, as the next mission's screen may be about to set its own.
  return () => {
    if (state === 'reading') {
      nfc.setTagListener(null);
      if (deviceInfo.os !== 'ios') nfc.unregisterTagEvent().catch(report('Nfc unregister tag event'));
    }
    state = 'stopped';
  };
};
