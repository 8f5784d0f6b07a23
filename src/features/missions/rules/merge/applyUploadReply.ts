import { isEqual, omit, sortBy } from 'es-toolkit';
import { isEmpty } from 'es-toolkit/compat';
import { hasUnsentAnswers, withNeedsSync } from '@/features/documentation/rules/sync';
import type { FormResponse, FormResponsesByStep } from '@/features/documentation/types';
import type { DisplayableMission, MissionResult, Sortie } from '../../types';
import { keepCurrentLast } from '../flights/currentFlight';
import { isSameRpa } from '../flights/serviceabilitySignoff';
import { findTwin, toSendAgain, withServerId } from '../flights/sortieTwins';
import { isOlder } from '../instants';
import { formResponseKey } from '../missionData';
import { withoutSyncFailure } from './syncFailure';

const isSameAnswer = (a: FormResponse | undefined, b: FormResponse | undefined) =>
  Boolean(a && b && a.completed === b.completed && isEqual(a.values, b.values));

/** A step holds the newest answer of a form first. */
const findNewest = (responses: FormResponse[] | undefined, like: FormResponse) =>
  responses?.find((response) => formResponseKey(response) === formResponseKey(like));

/**
 * Of the answers sent for a form the server keeps the newest, and only that one is settled. Once it is the newest here as
 * well, so are the earlier ones: sent again on their own, they would replace it.
 */
const settleAnswers = (answers: FormResponsesByStep, sent: FormResponsesByStep | undefined): FormResponsesByStep =>
  Object.fromEntries(
    Object.entries(answers).map(([step, responses]) => [
      step,
      responses?.map((response) => {
        if (!response.needsSync) return response;
        const kept = findNewest(sent?.[step as keyof FormResponsesByStep], response);
        const isSettled = isSameAnswer(kept, response) || isSameAnswer(kept, findNewest(responses, response));
        return isSettled ? withNeedsSync(response, false) : response;
      }),
    ]),
  );

const sortieContent = (sortie: Sortie) =>
  omit(sortie, ['id', 'unsavedId', 'modificationTime', 'dirty', 'takeOff', 'movedFrom', 'formResponses']);

/** What a post carries, apart from the answers. */
const content = (result: MissionResult) => ({
  status: result.status,
  outcome: result.outcome,
  actualStartTime: result.actualStartTime,
  actualEndTime: result.actualEndTime,
  sorties: result.sorties.map(sortieContent),
  acceptances: result.approvalConditions
    ?.filter(({ approvalConditionsAccepted }) => approvalConditionsAccepted)
    .map(({ acceptApproval }) => acceptApproval),
  acknowledgements: result.noticeAcknowledgementList,
  signoffs: result.serviceabilitySignoff,
  unlisted: [result.unlistedPersonnel, result.unlistedRpas, result.unlistedBatterySets, result.unlistedEquipment],
});

/**
 * What the reply to an upload does to the working copy. `sent` is the copy as it was when the body was built: a mark is
 * cleared only for what was sent and has not changed since.
 */
export const applyUploadReply = <R extends MissionResult>(
  local: R,
  reply: DisplayableMission,
  sent: MissionResult = local,
): R => {
  const claimed = new Set(local.sorties.map(({ id }) => id));
  const findReplied = (sortie: Sortie, before: Sortie | undefined) =>
    findTwin(reply.sorties, sortie) ??
    reply.sorties.find(({ id, unsavedId, number }) => !unsavedId && !claimed.has(id) && number === before?.number);

  const sorties = local.sorties.map((sortie): Sortie => {
    const before = findTwin(sent.sorties, sortie);
    const formResponses = settleAnswers(sortie.formResponses, before?.formResponses);
    const settled = { ...sortie, formResponses };
    const replied = findReplied(sortie, before);
    // One that another post had taken back meanwhile stands there anew, without the answers that were sent before.
    const hasMoved = before?.id && before.id !== replied?.id;
    if (!replied || !(sortie.dirty || hasMoved)) return settled;
    const isSent = before && !hasUnsentAnswers(formResponses) && isEqual(sortieContent(sortie), sortieContent(before));
    const next: Sortie = {
      ...withServerId(settled, replied.id),
      modificationTime: replied.modificationTime,
      dirty: sortie.dirty && !isSent,
      ...(before?.takeOff && { takeOff: 'sent' }),
    };
    return hasMoved && !isEmpty(formResponses) ? toSendAgain(next) : next;
  });
  const formResponses = settleAnswers(local.formResponses, sent.formResponses);
  const hasChanged =
    [formResponses, ...sorties.map((sortie) => sortie.formResponses)].some(hasUnsentAnswers) ||
    !isEqual(content(local), content(sent));

  const dirty = local.dirty && hasChanged;
  return {
    ...(dirty ? local : withoutSyncFailure(local)),
    syncing: false,
    dirty,
    backToFly: sent.backToFly ? undefined : local.backToFly,
    modificationTime: isOlder(reply, local) ? local.modificationTime : reply.modificationTime,
    formResponses,
    serviceabilitySignoff: local.serviceabilitySignoff?.map((own) => {
      const arrived = reply.serviceabilitySignoffs.find(
        (other) => isSameRpa(own, other) && other.serviceability === own.serviceability,
      );
      return arrived ? { ...own, signoffTime: arrived.signoffTime } : own;
    }),
    sorties: keepCurrentLast(sortBy(sorties, ['number']), sorties, local.missionStep),
    skippedSorties: local.skippedSorties?.filter((skipped) => findTwin(reply.sorties, skipped)),
  };
};
