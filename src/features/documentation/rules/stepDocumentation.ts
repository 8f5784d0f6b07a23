import { mapValues } from 'es-toolkit';
import type { StoredAttachment } from '@/features/attachments/types';
import { completeFlightDocumentation } from '@/features/missionDetails/actions/flights';
import { completePlanningDocumentation, storeMission } from '@/features/missions/actions/run';
import { toOpened } from '@/features/missions/rules/flights/sortieTwins';
import { type DisplayableMission, type MissionResult, MissionStatus, type Sortie } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { toPresentKeys } from '@/features/planMission/rules/presubmit';
import type {
  DocumentationCompletedAction,
  DocumentationTitle,
  FormResponsesByForm,
  FormResponsesByStep,
  MissionDocumentationProgress,
  PrefilledFormRecord,
  RelatedEntity,
  RequiredDocumentation,
  RequiredDocumentationEntry,
  ServerDocumentation,
  StepDocumentation,
} from '../types';
import { isFlightTitle, isFormCompleted, toFlightId, toFormIdentity } from './prefilledForms';
import { addProgress, checkFormProgress, isComplete, NO_PROGRESS, toProgress } from './progress';
import { computeRequiredMissionDocumentation } from './requiredDocumentation';
import { combineFormResponses, filterResponses, initFormResponse } from './responses';

type Photos = Pick<StoredAttachment, 'requirementId'>[];
type Maybe<T> = T | null | undefined;

export const applyResponsesToEntityRequiredDocumentation = (
  entry: RequiredDocumentationEntry,
  responses: FormResponsesByForm,
  photos: Photos,
  step: WorkflowStep,
): RequiredDocumentationEntry => {
  const { relatedEntityType, relatedEntityId, name } = entry;
  const related = { relatedEntityType, relatedEntityId };
  const previousFormResponses = filterResponses(responses, related);
  return {
    ...entry,
    previousFormResponses,
    formResponses: mapValues(previousFormResponses, (list) =>
      list.map((response) => {
        const { requiringEntityType, requiringEntityId, values, submittedTime } = response;
        const copy = initFormResponse(response, values, related, { requiringEntityType, requiringEntityId, name });
        // Keep the time: if a draft has answers from several approvals, the latest one counts.
        return { ...copy, submittedTime };
      }),
    ),
    forms: entry.forms.map((form) => ({
      ...form,
      ...checkFormProgress(form.entity, previousFormResponses[form.entity.formId], step, form.required),
    })),
    attachments: entry.attachments.map((requirement) => {
      const { id, minimumInstances } = requirement.entity;
      const taken = photos.filter(({ requirementId }) => requirementId === id);
      const progress = { progress: taken.length, total: minimumInstances ?? 0 };
      return { ...requirement, progress, completed: isComplete(progress) };
    }),
  };
};

/** The steps of a flight count `photos`, the steps of the mission count `ofMission`. */
export const applyResponsesToRequiredDocumentation = (
  documentation: RequiredDocumentation,
  responses: FormResponsesByForm,
  photos: Photos,
  ofMission = photos,
): RequiredDocumentation =>
  mapValues(documentation, (entries, step) => {
    const counted = isFlightTitle(TITLES[step]) ? photos : ofMission;
    return entries?.map((entry) => applyResponsesToEntityRequiredDocumentation(entry, responses, counted, step));
  });

export const computeCurrentMissionDocumentation = (
  mission: Maybe<DisplayableMission>,
  record: Maybe<Partial<ServerDocumentation>>,
  ofMission: Maybe<MissionResult['formResponses']>,
  ofFlight: Maybe<Sortie['formResponses']>,
  photos: Photos,
  photosOfMission?: Photos,
): RequiredDocumentation => {
  if (!mission || !record) return {};
  const ofServer = record.missionDocumentation?.formResponses;
  const toShown = (answers: Maybe<FormResponsesByStep>) =>
    answers && mission.status === MissionStatus.DRAFT ? toPresentKeys(answers, mission.approvals ?? []) : answers;
  const responses = combineFormResponses(toShown(ofMission), toShown(ofServer), ofFlight);
  const required = computeRequiredMissionDocumentation(mission, record);
  return applyResponsesToRequiredDocumentation(required, responses, photos, photosOfMission);
};

const TITLES: Record<WorkflowStep, DocumentationTitle> = {
  [WorkflowStep.WFS_PRE_SUBMIT]: 'Pre-submit',
  [WorkflowStep.WFS_PRE_DEPARTURE]: 'Pre-departure',
  [WorkflowStep.WFS_PRE_MISSION]: 'Pre-mission',
  [WorkflowStep.WFS_PRE_FLIGHT]: 'Pre-flight',
  [WorkflowStep.WFS_FLYING]: 'Flying',
  [WorkflowStep.WFS_POST_FLIGHT]: 'Post-flight',
  [WorkflowStep.WFS_POST_MISSION]: 'Post-mission',
};

/** Whether an entry applies to a flight with this RPA. Entries for other RPAs do not. */
export const isForFlightWith = (craftId: Maybe<number>) => (entry: RelatedEntity) =>
  entry.relatedEntityType !== 'Craft' || entry.relatedEntityId === craftId;

/** The parts of a working copy from which the progress is calculated. */
export type CountedResult = Pick<MissionResult, 'status' | 'outcome'> & {
  sorties: Pick<Sortie, 'id' | 'unsavedId' | 'startTime' | 'craftId'>[];
};

export const calculateCurrentMissionDocumentationProgress = (
  result: Maybe<CountedResult>,
  mission: Maybe<DisplayableMission>,
  documentation: RequiredDocumentation,
  records: PrefilledFormRecord[],
  hasCamera: boolean,
): MissionDocumentationProgress | null => {
  if (!mission) return null;
  const missionId = mission.id;
  const { status, outcome } = result ?? { status: mission.status };
  const flight = result?.sorties.at(-1);

  const toStep = (step: WorkflowStep, action: DocumentationCompletedAction): StepDocumentation => {
    const entries = documentation[step];
    const documentationTitle = TITLES[step];
    const occasion = { missionId, documentationTitle, flightId: toFlightId(flight) };
    const count = (entry: RequiredDocumentationEntry) =>
      toProgress([
        ...entry.forms.map((form) => isFormCompleted(form, records, toFormIdentity(occasion, form.entity, entry))),
        ...(hasCamera ? entry.attachments.map(({ completed }) => Boolean(completed)) : []),
      ]);
    const counted = isFlightTitle(documentationTitle) ? entries?.filter(isForFlightWith(flight?.craftId)) : entries;
    return {
      step,
      documentation: entries ?? [],
      calculatedProgress: (counted ?? []).map(count).reduce(addProgress, NO_PROGRESS),
      onDocumentationCompletedAction: entries ? action : null,
      documentationTitle: entries ? documentationTitle : '',
    };
  };
  const ofMission = (step: WorkflowStep) => toStep(step, storeMission(missionId, status, outcome, step, []));
  const ofFlight = (step: WorkflowStep) =>
    toStep(step, completeFlightDocumentation(step, missionId, [], flight && toOpened(flight)));
  const planning = WorkflowStep.WFS_PRE_SUBMIT;

  return {
    preSubmitDocumentation: toStep(
      planning,
      completePlanningDocumentation(missionId, status, outcome, planning, [], false),
    ),
    preDepartureDocumentation: ofMission(WorkflowStep.WFS_PRE_DEPARTURE),
    preMissionDocumentation: ofMission(WorkflowStep.WFS_PRE_MISSION),
    preFlightDocumentation: ofFlight(WorkflowStep.WFS_PRE_FLIGHT),
    flyingDocumentation: ofFlight(WorkflowStep.WFS_FLYING),
    postSortieDocumentation: ofFlight(WorkflowStep.WFS_POST_FLIGHT),
    postMissionDocumentation: ofMission(WorkflowStep.WFS_POST_MISSION),
    missionApprovalDocumentation: ofMission(planning),
  };
};
