import { put, select } from 'typed-redux-saga';
import { genericEventLogging } from '@/core/analytics';
import { MISSION_DETAILS_PROCESS } from '@/core/constants/analyticsEvents';
import { type reportMissionStepsAnalytics, updateMissionStepsAnalytics } from '../actions/screen';
import { getMissionStepAnalytics } from '../selectors';

/** Reports how long a step took: the time between its own report and this one. */
export function* doUploadMissionStepTime({ payload, meta }: ReturnType<typeof reportMissionStepsAnalytics>) {
  const { missionId, step, endTime } = payload;
  const previous = yield* select(getMissionStepAnalytics);
  if (previous && missionId !== undefined && previous.missionId === missionId) {
    const duration = Math.floor((Date.parse(endTime) - Date.parse(previous.endTime)) / 1000);
    genericEventLogging(meta.mixpanel, MISSION_DETAILS_PROCESS, { missionId, step: previous.step, duration });
  }
  yield* put(updateMissionStepsAnalytics(missionId, step, endTime, meta.mixpanel));
}
