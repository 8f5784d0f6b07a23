import { call, put, select } from 'typed-redux-saga';
import { getDeviceLocation } from '@/features/device/selectors';
import { getDummyFlightLogging } from '@/features/missionDetails/selectors';
import { stopDummyFlightLogging, updateDummyFlightLogging } from '@/features/missions/actions/run';
import { getCurrentMissionBatterySets } from '@/features/missions/selectors/currentMission';
import { getCurrentMissionResult } from '@/features/missions/selectors/currentResult';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { dummyFlightLogTitles } from '@/features/missionWorkflow/rules/constants';
import { findCurrentRpaInfo, getCurrentBatterySetSerialNumbers } from '@/features/sortie/rules/formatters';
import type { RootState } from '@/store/rootState';
import { toDummyLine } from '../../rules/dummyLine';
import { DUMMY_LOG_FOLDER } from '../../service/folders';
import { saveFlightLogDataToLocal } from '../../service/logFiles';
import { hasDummyLogs } from '../getDjiLogFileDirectories';

const getFlight = (state: RootState) => {
  const position = getDeviceLocation(state).coordinates;
  const mission = getCurrentMission(state);
  const result = getCurrentMissionResult(state);
  const sortie = result?.sorties.at(-1);
  if (!mission || !result || !sortie) return { position, batterySerialNumber: 'Unknown' };
  return {
    position,
    rpa: findCurrentRpaInfo(result, mission, sortie),
    batterySerialNumber: getCurrentBatterySetSerialNumbers(result, getCurrentMissionBatterySets(state), sortie),
  };
};

/** Adds one line to the test flight log that is being recorded. */
export function* doStartingDummyFlightLogging() {
  const logging = yield* select(getDummyFlightLogging);
  if (!logging || !(yield* call(hasDummyLogs))) return;
  const { missionId, unsavedMissionId, count, dummyLogfileName } = logging;
  if ((missionId ?? unsavedMissionId) !== (yield* select(getCurrentMissionId))) {
    yield* put(stopDummyFlightLogging());
    return;
  }
  const line = count === 0 ? dummyFlightLogTitles : toDummyLine(count, yield* select(getFlight));
  yield* call(saveFlightLogDataToLocal, line, DUMMY_LOG_FOLDER + dummyLogfileName);
  yield* put(updateDummyFlightLogging());
}
