import { isEqual, mapValues, sortBy } from 'es-toolkit';
import { pick } from 'es-toolkit/compat';
import { hasUnsentAnswers, withNeedsSync } from '@/features/documentation/rules/unsentAnswers';
import type { FormResponse, FormResponsesByStep } from '@/features/documentation/types';
import type { DisplayableMission, MissionResult, Sortie } from '../../types';
import { keepCurrentLast } from '../flights/currentFlight';
import { toFlightContent, withoutSentEdits } from '../flights/flightEdits';
import { isSameRpa } from '../flights/serviceabilitySignoff';
import { findTwin, withAnswersAgain, withServerId } from '../flights/sortieTwins';
import { isOlder, sameInstant } from '../instants';
import { formResponseKey } from '../missionData';
import { hasMissionEnded } from '../status';
import { findByNumber } from './flightGuesses';
import { withoutSyncFailure } from './syncFailure';

/** Finds the newest answer to the same form. Each step lists the newest answers first. */
const findNewest = (responses: FormResponse[] | undefined, like: FormResponse) =>
  responses?.find((response) => formResponseKey(response) === formResponseKey(like));

/**
 * Removes the marks of the answers that have arrived. Of several answers to one form the server keeps the newest. If
 * that is also the newest here, the earlier ones lose their marks too: sent later, they would replace it.
 */
const settleAnswers = (answers: FormResponsesByStep, sent: FormResponsesByStep | undefined): FormResponsesByStep =>
  mapValues(answers, (responses, step) =>
    responses?.map((response) => {
      const kept = findNewest(sent?.[step], response);
      const newest = findNewest(responses, response);
      const isSame = isEqual(pick(kept, ['completed', 'values']), pick(newest, ['completed', 'values']));
      return kept?.needsSync && isSame ? withNeedsSync(response, false) : response;
    }),
  );

/** The fields of the working copy that a post sends, apart from the answers. */
const content = (result: MissionResult) => ({
  status: result.status,
  outcome: result.outcome,
  actualStartTime: result.actualStartTime,
  actualEndTime: result.actualEndTime,
  sorties: result.sorties.map(toFlightContent),
  acceptances: result.approvalConditions
    ?.filter(({ approvalConditionsAccepted }) => approvalConditionsAccepted)
    .map(({ acceptApproval }) => acceptApproval),
  acknowledgements: result.noticeAcknowledgementList,
  signoffs: result.serviceabilitySignoff,
  unlisted: [result.unlistedPersonnel, result.unlistedRpas, result.unlistedBatterySets, result.unlistedEquipment],
});

/**
 * Updates the working copy after a successful upload. `sent` is the copy from which the request was built: a mark is
 * removed only for what was sent and has not changed since.
 */
export const applyUploadReply = <R extends MissionResult>(
  local: R,
  reply: DisplayableMission,
  sent: MissionResult = local,
): R => {
  const findReplied = (flight: Pick<Sortie, 'id' | 'unsavedId'>, held: Sortie[]) =>
    findTwin(reply.sorties, flight) ?? findByNumber(reply.sorties, held, findTwin(sent.sorties, flight)?.number);
  const isLateReply = isOlder(reply, local);
  const sorties = local.sorties.map((sortie): Sortie => {
    // A later fetch has not found this flight: another device's post has removed it, so it is sent again.
    if (isLateReply && !sortie.id) return sortie;
    const before = findTwin(sent.sorties, sortie);
    const settled = { ...sortie, formResponses: settleAnswers(sortie.formResponses, before?.formResponses) };
    const replied = findReplied(sortie, local.sorties);
    if (!replied) return settled;
    const { modificationTime } = replied;
    const accepted = before ? withoutSentEdits(settled, before) : settled;
    const next = withServerId(
      sortie.dirty ? { ...accepted, modificationTime, ...(before?.takeOff && { takeOff: 'sent' }) } : settled,
      replied.id,
    );
    // A new id means that another post had removed the flight, with its earlier answers. Send them again.
    return before?.id && before.id !== replied.id ? withAnswersAgain(next) : next;
  });
  const formResponses = settleAnswers(local.formResponses, sent.formResponses);
  const hasChanged =
    [formResponses, ...sorties.map((sortie) => sortie.formResponses)].some(hasUnsentAnswers) ||
    sorties.some(({ id, dirty }) => dirty && !id) ||
    !isEqual(content(local), content(sent));

  const dirty = local.dirty && hasChanged;
  // The crew's own post may change the ready time, which must not look like a change by the office.
  const isReadyTimeKnown = local.knownPlan && !isLateReply && !local.forBackup;
  return {
    ...(dirty ? local : withoutSyncFailure(local)),
    syncing: false,
    dirty,
    backToFly: sent.backToFly ? undefined : local.backToFly,
    modificationTime: isLateReply ? local.modificationTime : reply.modificationTime,
    ...(sameInstant(sent.actualEndTime, local.correctedEnd) && { correctedEnd: undefined }),
    ...(hasMissionEnded(reply.status) && { knownEndTime: reply.actualEndTime }),
    ...(isReadyTimeKnown && { knownPlan: { ...local.knownPlan, readyTime: reply.readyTime } }),
    formResponses,
    serviceabilitySignoff: local.serviceabilitySignoff?.map((held) => {
      const arrived = reply.serviceabilitySignoffs.find(
        (other) => isSameRpa(held, other) && other.serviceability === held.serviceability,
      );
      return arrived ? { ...held, signoffTime: arrived.signoffTime } : held;
    }),
    sorties: keepCurrentLast(sortBy(sorties, ['number']), sorties, local.missionStep),
    skippedSorties: local.skippedSorties?.flatMap((skipped) => {
      const replied = findReplied(skipped, sorties);
      return replied ? { ...skipped, id: replied.id } : [];
    }),
  };
};
