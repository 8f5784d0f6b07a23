import { updateMultipleServerDocumentation } from '@/features/documentation/actions';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import type { NoticeAcknowledgement } from '@/features/notices/types';
import {
  deleteDraftByMissionId,
  deleteDraftByUnsavedMissionId,
  saveDraftToMissionResult,
  saveDraftToMissionResultWithoutSync,
} from '@/features/planMission/actions/saving';
import { randomId } from '@/platform/randomId';
import { clearClonedMissions, cloneMission, cloneMissionFailed, cloneMissionSucceed } from '../actions/copies';
import { isServerId } from '../rules/ids';
import {
  type ClonedMissionResult,
  type MissionId,
  type MissionResult,
  type MissionResultsState,
  MissionStatus,
} from '../types';
import { changeEntries, removeEntries, sliceReducer, withFields } from './slice';

type SavedDraft = ReturnType<typeof saveDraftToMissionResultWithoutSync>['payload'];

const saveDraft = (
  { missionResults }: MissionResultsState,
  { newMissionDetails: draftDetails, newMissionLocation: draftLocation, jurisdiction, ruleset }: SavedDraft,
): Partial<MissionResultsState> => {
  const { missionId, unsavedMissionId } = draftDetails;
  const isMeant = (result: MissionResult) =>
    Boolean(
      (missionId && result.id === missionId) || (unsavedMissionId && result.unsavedMissionId === unsavedMissionId),
    );
  const dirty = draftLocation.dirty || draftDetails.dirty;
  const saved = { jurisdiction, ruleset, draftDetails, draftLocation };
  const id = missionId ?? unsavedMissionId;
  if (missionResults.some(isMeant) || !id) {
    return {
      missionResults: changeEntries(missionResults, isMeant, (result) =>
        withFields(result, { ...saved, dirty: result.dirty || dirty }),
      ),
    };
  }
  const draft: MissionResult = {
    id,
    unsavedMissionId,
    status: MissionStatus.DRAFT,
    sorties: [],
    formResponses: {},
    syncing: false,
    dirty,
    unlistedPersonnel: [],
    unlistedRpas: [],
    unlistedBatterySets: [],
    unlistedEquipment: [],
    serviceabilitySignoff: [],
    ...saved,
  };
  return { missionResults: [...missionResults, draft] };
};

/** Server drafts take the answers that the server holds, unless the device has answers of its own to send. */
const fillDrafts = (
  { missionResults }: MissionResultsState,
  { multipleServerDocumentation }: ReturnType<typeof updateMultipleServerDocumentation>['payload'],
): Partial<MissionResultsState> => ({
  missionResults: changeEntries(
    missionResults,
    ({ status, dirty, formResponses }) =>
      status === MissionStatus.DRAFT && !(dirty && Object.keys(formResponses).length > 0),
    (result) => {
      const formResponses =
        isServerId(result.id) && multipleServerDocumentation[result.id]?.missionDocumentation?.formResponses;
      return formResponses ? withFields(result, { formResponses }) : result;
    },
  ),
});

const updateNoticeAcknowledgementList = (
  { missionResults, instantMissionResult }: MissionResultsState,
  acknowledgement: NoticeAcknowledgement,
): Partial<MissionResultsState> => {
  const { missionId, noticeId } = acknowledgement;
  if (!missionResults.some(({ id }) => id === missionId)) {
    if (isServerId(missionId)) return {};
    const holder: MissionResult = {
      id: missionId,
      unsavedMissionId: missionId,
      status: MissionStatus.DRAFT, // saving the plan later fills this record
      noticeAcknowledgementList: [acknowledgement],
      sorties: [],
      formResponses: {},
      syncing: false,
      dirty: false,
    };
    return { missionResults: [...missionResults, holder] };
  }
  const results = changeEntries(
    missionResults,
    ({ id }) => id === missionId,
    (result) => {
      const list = result.noticeAcknowledgementList ?? [];
      const isMeant = (entry: (typeof list)[number]) => (entry.noticeId ?? entry.id) === noticeId;
      return withFields(result, {
        noticeAcknowledgementList: list.some(isMeant)
          ? list.map((entry) => (isMeant(entry) ? { ...entry, ...acknowledgement } : entry))
          : [...list, acknowledgement],
      });
    },
  );
  return {
    missionResults: results,
    instantMissionResult:
      instantMissionResult?.id === missionId
        ? withFields(instantMissionResult, {
            noticeAcknowledgementList: results.find(({ id }) => id === missionId)?.noticeAcknowledgementList,
          })
        : instantMissionResult,
  };
};

const cloneMissionResult = (results: MissionResult[], missionId: MissionId): ClonedMissionResult => ({
  ...results.find(({ id }) => id === missionId),
  id: randomId(),
  clonedFromMissionId: missionId,
  isCloningMission: true,
  error: '',
});

const clearClonedMissionResults = (clones: ClonedMissionResult[], ids: MissionId[] = []) =>
  ids.length
    ? removeEntries(clones, ({ id, clonedFromMissionId }) => ids.includes(id) || ids.includes(clonedFromMissionId))
    : [];

/** Missions that are being planned or cloned. */
export const reduceDrafts = sliceReducer<MissionResultsState>((on) => {
  on([saveDraftToMissionResult], saveDraft);
  on([saveDraftToMissionResultWithoutSync], saveDraft);
  on([deleteDraftByUnsavedMissionId], ({ missionResults }, { unsavedMissionId }) => ({
    missionResults: removeEntries(
      missionResults,
      (result) => Boolean(unsavedMissionId) && result.unsavedMissionId === unsavedMissionId,
    ),
  }));
  on([deleteDraftByMissionId], ({ missionResults }, { missionId }) => ({
    missionResults: removeEntries(missionResults, ({ id }) => id === missionId),
  }));
  on([updateMultipleServerDocumentation], fillDrafts);
  on([updateNoticeAcknowledgement], updateNoticeAcknowledgementList);

  on([cloneMission], ({ missionResults, clonedMissionResults }, { missionId }) => ({
    clonedMissionResults: [...clonedMissionResults, cloneMissionResult(missionResults, missionId)],
  }));
  // From here on `missionId` is the clone's.
  on([cloneMissionSucceed], ({ clonedMissionResults }, { missionId }) => ({
    clonedMissionResults: changeEntries(
      clonedMissionResults,
      ({ id }) => id === missionId,
      (clone) => withFields(clone, { isCloningMission: false, error: '' }),
    ),
  }));
  on([cloneMissionFailed], ({ clonedMissionResults }, { missionId, error }) => ({
    clonedMissionResults: changeEntries(
      clonedMissionResults,
      ({ id }) => id === missionId,
      (clone) => withFields(clone, { isCloningMission: false, error }),
    ),
  }));
  on([clearClonedMissions], ({ clonedMissionResults }, { ids }) => ({
    clonedMissionResults: clearClonedMissionResults(clonedMissionResults, ids),
  }));
});
