import { partition } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { logException } from '@/core/logging';
import { getNetworkConnected } from '@/features/device/selectors';
import { fetchServerDocumentation } from '@/features/documentation/actions';
import { updateMissionDirty } from '@/features/missions/actions/sync';
import { isServerId } from '@/features/missions/rules/ids';
import { getDirtyMissions, getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionId, type MissionResult, MissionStatus } from '@/features/missions/types';
import { inTurn } from '../inTurn';
import { saveUnsentDraft } from './saveUnsentDraft';

const isUnsentDraft = (result: MissionResult | undefined): result is MissionResult =>
  Boolean(result?.dirty && result.status === MissionStatus.DRAFT && result.draftDetails);

function* syncDraft(missionId: MissionId) {
  const result = yield* select(getMissionResultById, missionId);
  if (!isUnsentDraft(result)) return;
  // A new draft without a name is not sent. It stays on the device until it is saved again.
  if (!isServerId(missionId) && (result.draftLocation?.name ?? result.draftDetails?.name) === null) {
    yield* put(updateMissionDirty(missionId, false));
    return;
  }
  const saved = yield* call(saveUnsentDraft, missionId);
  if (saved) yield* put(fetchServerDocumentation(saved.mission.id));
}

/** Sends all unsent drafts, the new ones first. If one fails, it stays unsent and the others go on. */
export function* doSyncDirtyDraftMissions() {
  const drafts = (yield* select(getDirtyMissions)).filter(isUnsentDraft);
  for (const { id } of partition(drafts, (draft) => !isServerId(draft.id)).flat()) {
    if (!(yield* select(getNetworkConnected))) return;
    try {
      yield* inTurn(id, syncDraft);
    } catch (failure) {
      const kind = isServerId(id) ? 'saved' : 'unsaved';
      yield* call(logException, failure, `SAGA:doSyncDirtyDraftMissions - Mission ${id} failed to sync ${kind} draft`);
    }
  }
}
