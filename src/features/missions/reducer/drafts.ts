import { isNil, mapValues, omitBy, pick, union } from 'es-toolkit';
import { getServerDocumentationSuccess, updateMultipleServerDocumentation } from '@/features/documentation/actions';
import { holdBackOvertaken } from '@/features/documentation/rules/overtaken';
import { joinAnswers, markSuperseded } from '@/features/documentation/rules/unsentAnswers';
import type { FormResponsesByStep, ServerDocumentation } from '@/features/documentation/types';
import { updateNoticeAcknowledgement } from '@/features/missionDetails/actions/notices';
import type { NoticeAcknowledgement } from '@/features/notices/types';
import {
  saveDraftToMissionResult,
  saveDraftToMissionResultWithoutSync,
  storePlanInMissionResult,
} from '@/features/planMission/actions/saving';
import {
  getUnsentPlanFields,
  keepUnsentEdits,
  listDifferences,
  markUnsent,
} from '@/features/planMission/rules/storedPlan';
import type { PlanField } from '@/features/planMission/types';
import { randomId } from '@/platform/randomId';
import { clearClonedMissions, cloneMission, cloneMissionFailed, cloneMissionSucceed } from '../actions/copies';
import { isServerId } from '../rules/ids';
import { afterEdit, holdBackEdits, isPlanningOver, toCutOffDraft } from '../rules/merge/submission';
import { isPastDraft } from '../rules/status';
import {
  type ClonedMissionResult,
  type MissionId,
  type MissionResult,
  type MissionResultsState,
  MissionStatus,
} from '../types';
import { changeEntries, removeEntries, sliceReducer, withFields } from './slice';

type SavedDraft = ReturnType<typeof saveDraftToMissionResultWithoutSync>['payload'];

const DRAFT_FIELDS = ['draftDetails', 'draftLocation', 'editedFields', 'jurisdiction', 'ruleset'] as const;

const KEPT_FIELDS = ['jurisdiction', 'ruleset', 'submittedElsewhere'] as const;

/** The server's copy of a draft does not replace edits that were saved while the request ran. */
export const keepUnsentPlan = (held: MissionResult, inserted: MissionResult): MissionResult =>
  held.dirty && held.status === MissionStatus.DRAFT && inserted.status === MissionStatus.DRAFT
    ? holdBackEdits(
        held,
        keepUnsentEdits({ ...inserted, ...omitBy(pick(held, KEPT_FIELDS), isNil), dirty: true }, held),
      )
    : inserted;

/**
 * Takes the new record of an offline mission, but keeps what the crew has entered. A draft that the server has
 * accepted in the meantime stays as it is.
 */
export const keepPlan = (held: MissionResult, blank: MissionResult): MissionResult =>
  isServerId(held.id) && !isServerId(blank.id)
    ? held
    : {
        ...blank,
        ...omitBy(pick(held, [...DRAFT_FIELDS, 'formResponses', 'noticeAcknowledgementList', 'discussions']), isNil),
        dirty: held.dirty || blank.dirty,
      };

const toSavedFields = (plan: SavedDraft, isUnsent: boolean) => {
  const { newMissionDetails: draftDetails, newMissionLocation: draftLocation, jurisdiction, ruleset } = plan;
  return { jurisdiction, ruleset, draftDetails, draftLocation, dirty: isUnsent };
};

/** Lists all fields as edited. Without the server's copy of the plan nothing shows what the crew has changed. */
const listAllFields = ({ newMissionDetails, newMissionLocation }: SavedDraft) => {
  const fields = Object.keys(newMissionDetails) as PlanField[];
  return newMissionLocation.dirty ? [...fields, 'location' as const] : fields;
};

const saveInto = (result: MissionResult, plan: SavedDraft): MissionResult => {
  const { id, dirty, draftDetails: stored } = result;
  if (!isServerId(id) && isPastDraft(result.status)) return result;
  if (isPlanningOver(result)) {
    const cutOffDraft = saveInto(toCutOffDraft(result), plan);
    return cutOffDraft.dirty ? withFields(result, { cutOffDraft }) : result;
  }
  const saved = toSavedFields(plan, true);
  if (!isServerId(id)) return withFields(result, saved);
  const changes = listDifferences(result, saved);
  const editedFields = union(getUnsentPlanFields(result), changes);
  // The form may have read the plan before the draft got its number, so the ids are set again.
  const ids = { missionId: id, unsavedMissionId: null, locationId: stored?.locationId };
  const next = { ...saved, draftDetails: { ...saved.draftDetails, ...ids }, dirty: dirty || editedFields.length > 0 };
  const requestedEnd = changes.length > 0 ? afterEdit(result) : result.requestedEnd;
  return withFields(result, { ...markUnsent(next, editedFields), requestedEnd, submittedElsewhere: undefined });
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
    ...(isServerId(id) && { editedFields: listAllFields(plan) }),
  };
  return { missionResults: [...missionResults, draft] };
};

/**
 * Merges the server's answers into the working copy. A draft takes them over and keeps its own unsent ones. A mission
 * that has begun keeps all its own answers, because a backup would take them along.
 */
const takeAnswers = (
  { status, dirty, formResponses }: MissionResult,
  ofServer: FormResponsesByStep,
  heldThen: FormResponsesByStep | undefined,
): FormResponsesByStep => {
  const marked = markSuperseded(formResponses, heldThen);
  if (status !== MissionStatus.DRAFT) return holdBackOvertaken(marked, ofServer);
  const own = mapValues(marked, (list) =>
    list?.filter(({ needsSync, isSuperseded }) => (needsSync ? dirty : !isSuperseded)),
  );
  return joinAnswers(own, ofServer);
};

const takeDocumentation = (
  { missionResults }: MissionResultsState,
  documentation: Record<number, ServerDocumentation>,
  heldThen: Record<number, FormResponsesByStep | undefined>,
): Partial<MissionResultsState> => ({
  missionResults: changeEntries(
    missionResults,
    ({ id }) => isServerId(id) && id in documentation,
    (result) => {
      const id = Number(result.id);
      const ofServer = documentation[id]?.missionDocumentation?.formResponses;
      return ofServer ? withFields(result, { formResponses: takeAnswers(result, ofServer, heldThen[id]) }) : result;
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
  on([updateMultipleServerDocumentation], (state, { multipleServerDocumentation, heldThen }) =>
    takeDocumentation(state, multipleServerDocumentation, heldThen),
  );
  on([getServerDocumentationSuccess], (state, { missionId, serverDocumentation, heldThen }) =>
    takeDocumentation(state, { [missionId]: serverDocumentation }, { [missionId]: heldThen }),
  );
  on([updateNoticeAcknowledgement], updateNoticeAcknowledgementList);

  on([cloneMission], ({ missionResults, clonedMissionResults }, { missionId }) => ({
    clonedMissionResults: [...clonedMissionResults, cloneMissionResult(missionResults, missionId)],
  }));
  // In the next two cases `missionId` is the id of the clone.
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
