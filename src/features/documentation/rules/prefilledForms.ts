import type { MissionId, Sortie } from '@/features/missions/types';
import type {
  DocumentationTitle,
  FlightId,
  FormDefinition,
  FormResponse,
  PrefilledFormIdentity,
  PrefilledFormRecord,
  RelatedEntity,
  RequiredForm,
} from '../types';
import { isComplete, NO_PROGRESS } from './progress';
import { hasSameRelatedEntity } from './responses';

const FLIGHT_TITLES: string[] = ['Pre-flight', 'Flying', 'Post-flight'] satisfies DocumentationTitle[];

export const isFlightTitle = (title: string) => FLIGHT_TITLES.includes(title);

/**
 * A step of a mission. `flightId` is always that of the current flight, even if the step belongs to the whole mission.
 */
export type Occasion = { missionId: MissionId; documentationTitle: DocumentationTitle; flightId?: FlightId };

/**
 * Prefers the id that the device has given the flight: the server's number may later belong to another crew's flight.
 */
export const toFlightId = (flight?: Pick<Sortie, 'id' | 'unsavedId'>): FlightId | undefined =>
  flight?.unsavedId ?? flight?.id ?? undefined;

export const toFormIdentity = (
  { missionId, documentationTitle, flightId }: Occasion,
  { formId, localId }: Pick<FormDefinition, 'formId' | 'localId'>,
  { relatedEntityType, relatedEntityId }: RelatedEntity,
): PrefilledFormIdentity => ({
  missionId,
  documentationTitle,
  flightId: isFlightTitle(documentationTitle) ? flightId : undefined,
  formId,
  localId,
  relatedEntityType,
  relatedEntityId,
});

const IDENTITY = ['missionId', 'formId', 'documentationTitle', 'flightId', 'localId'] as const;

export const getPrefilledFormAcknowledgeStatus = (records: PrefilledFormRecord[], form: PrefilledFormIdentity) => {
  const index = records.findIndex(
    (record) => IDENTITY.every((field) => record[field] === form[field]) && hasSameRelatedEntity(record, form),
  );
  return { recorded: index >= 0, acknowledged: Boolean(records[index]?.acknowledged), index };
};

/**
 * Whether the form lets the crew go on to the next step. A required prefilled form is done once it is acknowledged.
 */
export const isFormCompleted = (
  { required, prefill, progress = NO_PROGRESS }: RequiredForm,
  records: PrefilledFormRecord[],
  form: PrefilledFormIdentity,
): boolean =>
  required && prefill ? getPrefilledFormAcknowledgeStatus(records, form).acknowledged : isComplete(progress);

/** Whether the answers of a prefilled form still have to be accepted one by one. */
export const isAcknowledgementForm = (records: PrefilledFormRecord[], form: PrefilledFormIdentity): boolean => {
  const { acknowledged, index } = getPrefilledFormAcknowledgeStatus(records, form);
  return !acknowledged && !records[index]?.dummyPrefilled;
};

/**
 * The record of a prefilled form that is opened without any answers. There is nothing to acknowledge, so it is filled
 * in like any other form.
 */
export const earlyCheckPrefillFormValues = (
  form: PrefilledFormIdentity,
  { values }: FormResponse,
): PrefilledFormRecord | undefined => {
  const lists = Object.values(values);
  if (lists.some((list) => list.length > 0)) return undefined;
  return { ...form, acknowledged: false, dummyPrefilled: lists.length > 0 };
};
