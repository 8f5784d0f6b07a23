import { isNil, omitBy, pick } from 'es-toolkit';
import { updateMultipleServerDocumentation } from '@/features/documentation/actions';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import type { NoticeAcknowledgement } from '@/features/notices/types';
import {
  saveDraftToMissionResult,
  saveDraftToMissionResultWithoutSync,
  storePlanInMissionResult,
} from '@/features/planMission/actions/saving';
import { isSamePlan } from '@/features/planMission/rules/storedPlan';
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

const PLAN_FIELDS = ['draftDetails', 'draftLocation', 'jurisdiction', 'ruleset'] as const;

/** The server's copy of a draft does not replace edits that were saved while the request ran. */
export const keepUnsentPlan = (held: MissionResult, inserted: MissionResult): MissionResult =>
  held.dirty && held.status === MissionStatus.DRAFT && inserted.status === MissionStatus.DRAFT
    ? { ...inserted, ...omitBy(pick(held, PLAN_FIELDS), isNil), dirty: true }
    : inserted;

/** Another workflow starts the answers anew, and nothing else. A draft that has been posted meanwhile stays. */
export const keepPlan = (held: MissionResult, blank: MissionResult): MissionResult =>
  isServerId(held.id) && !isServerId(blank.id)
    ? held
    : {
        ...blank,
        ...omitBy(pick(held, [...PLAN_FIELDS, 'noticeAcknowledgementList', 'discussions']), isNil),
        dirty: held.dirty || blank.dirty,
      };

const toSavedFields = (plan: SavedDraft, isChanged: boolean) => {
  const { newMissionDetails, newMissionLocation: draftLocation, jurisdiction, ruleset } = plan;
  const draftDetails = { ...newMissionDetails, dirty: newMissionDetails.dirty || isChanged };
  return { jurisdiction, ruleset, draftDetails, draftLocation, dirty: draftDetails.dirty || draftLocation.dirty };
};

const saveInto = (result: MissionResult, plan: SavedDraft): MissionResult => {
  const { id, dirty, draftDetails: stored } = result;
  const isPosted = isServerId(plan.newMissionDetails.missionId);
  const isChanged =
    !isPosted || !isSamePlan(result, { draftDetails: plan.newMissionDetails, draftLocation: plan.newMissionLocation });
  const saved = toSavedFields(plan, isChanged || Boolean(dirty && stored?.dirty));
  // The plan was read before the id arrived.
  const ids = isServerId(id) && !isPosted && { missionId: id, unsavedMissionId: null, locationId: stored?.locationId };
  return withFields(result, { ...saved, draftDetails: { ...saved.draftDetails, ...ids }, dirty: dirty || saved.dirty });
};

const saveDraft = (
  { missionResults, clonedMissionResults }: MissionResultsState,
  plan: SavedDraft,
): Partial<MissionResultsState> => {
  const { missionId, unsavedMissionId } = plan.newMissionDetails;
  const isMeant = (result: MissionResult) =>
    Boolean(
      (missionId && result.id === missionId) || (unsavedMissionId && result.unsavedMissionId === unsavedMissionId),
    );
  const id = missionId ?? unsavedMissionId;
  if (missionResults.some(isMeant) || !id)
    return { missionResults: changeEntries(missionResults, isMeant, (result) => saveInto(result, plan)) };
  // A clone is not sent before the user has saved it.
  const isClone = clonedMissionResults.some((clone) => clone.id === id);
  const draft: MissionResult = {
    id,
    unsavedMissionId,
    status: MissionStatus.DRAFT,
    sorties: [],
    formResponses: {},
    syncing: false,
    unlistedPersonnel: [],
    unlistedRpas: [],
    unlistedBatterySets: [],
    unlistedEquipment: [],
    serviceabilitySignoff: [],
    ...toSavedFields(plan, !isClone),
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
  on([saveDraftToMissionResultWithoutSync, storePlanInMissionResult], saveDraft);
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
