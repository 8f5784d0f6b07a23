import { isEqual, mapValues, uniqBy } from 'es-toolkit';
import type { FormResponsesByStep } from '@/features/documentation/types';
import type {
  CompleteMissionCommand,
  UpdateFlyingMissionCommand,
  WireFormResponsesByStep,
  WireSortie,
} from '@/features/missionSync/types';
import { countPositions } from '@/features/missions/rules/merge/mergeSorties';
import {
  type DisplayableMission,
  type MissionDiscussion,
  MissionOutcome,
  MissionStatus,
  type ServerSortie,
} from '@/features/missions/types';
import { ApprovalStatus, type Person } from '@/features/planMission/types';
import { buildApproval, buildDeviceEntry, buildFormResponse, buildMission } from '../builders';

const CLOSED = [MissionStatus.CANCELLED, MissionStatus.FINALISED];

const running = () =>
  buildMission({ status: MissionStatus.FLYING, approvals: [buildApproval()], devices: [buildDeviceEntry()] });

/** Plays the platform for one mission: stores what the device uploads, and makes the edits of the office. */
export const createMissionServer = (mission: DisplayableMission = running()) => {
  const answers = new Map<string, string>();
  /** The notes that each flight came with, by its id. Photos and logs belong to that id. */
  const firstNotes = new Map<number, string | null | undefined>();
  /** The largest number of positions that each flight has had, by its notes. */
  const positions = new Map<string | null | undefined, number>();
  let lastId = 1000;
  let time = 0;
  const now = () => {
    time = Math.max(time + 1, Date.now());
    return new Date(time).toISOString();
  };
  const copy = () => structuredClone(mission);
  /**
   * Lets five minutes pass before an edit by the office, so that no device takes the edit for a post that was on its
   * way.
   */
  const waitForPosts = () => {
    time = Math.max(time, Date.now()) + 300_000;
    mission.modificationTime = now();
  };

  /** Stores one answer for each place and form; of two in one upload the later counts. */
  const storeAnswers = (place: string, responses: WireFormResponsesByStep) => {
    for (const { formId, values } of Object.values(responses).flat())
      answers.set(`${place} ${formId}`, String(values[1]));
  };

  /** Merges the answers of a flight, which are part of the mission's record. */
  const joinAnswers = (held: FormResponsesByStep = {}, sent: WireFormResponsesByStep): FormResponsesByStep => ({
    ...held,
    ...mapValues(sent, (given = [], step) => {
      const received = given.map((answer) => buildFormResponse({ ...answer, submittedTime: now() }));
      return uniqBy([...received.toReversed(), ...(held[step] ?? [])], ({ formId }) => formId);
    }),
  });

  const storeSortie = (sent: WireSortie): ServerSortie => {
    const held =
      mission.sorties.find(({ id }) => id === sent.id) ??
      mission.sorties.find(({ unsavedId }) => unsavedId && unsavedId === sent.unsavedId);
    const id = held?.id ?? ++lastId;
    storeAnswers(`flight ${id}`, sent.formResponses);
    if (!held) firstNotes.set(id, sent.notes);
    const { number, status, craftId, pilotId, batterySetId, equipmentIds, startTime, endTime, metaData } = sent;
    const { notes, flightIssueStatus, manualDuration, durationSource } = sent;
    positions.set(notes, Math.max(positions.get(notes) ?? 0, countPositions(sent)));
    const sortie = {
      id,
      unsavedId: held?.unsavedId ?? sent.unsavedId,
      modificationTime: held?.modificationTime ?? now(),
      ...{ number, status, craftId, pilotId, batterySetId, equipmentIds, startTime, endTime, metaData },
      ...{ notes, flightIssueStatus, manualDuration, durationSource },
      unlistedRpa: mission.unlistedRpas?.find((rpa) => rpa.id === sent.unlistedRpaId) ?? null,
      formResponses: joinAnswers(held?.formResponses, sent.formResponses),
    };
    return isEqual(sortie, held) ? sortie : { ...sortie, modificationTime: now() };
  };

  const store = (command: UpdateFlyingMissionCommand | CompleteMissionCommand, status: MissionStatus) => {
    mission.unlistedRpas = command.unlistedRpas;
    mission.sorties = command.sorties.map(storeSortie);
    storeAnswers('mission', command.formResponses);
    Object.assign(mission, {
      status,
      actualStartTime: command.actualStartTime ?? mission.actualStartTime,
      actualEndTime: command.actualEndTime ?? mission.actualEndTime,
      modificationTime: now(),
    });
    return copy();
  };

  return {
    mission,
    answers,
    firstNotes,
    positions,
    fetch: copy,
    putFlying: (command: UpdateFlyingMissionCommand) => {
      if ([...CLOSED, MissionStatus.COMPLETED].includes(mission.status)) return 'refused' as const;
      for (const approval of mission.approvals)
        if (command.approvalAcceptanceList.some(({ missionApprovalId }) => missionApprovalId === approval.id))
          approval.status = ApprovalStatus.ACCEPTED;
      return store(command, command.status);
    },
    putComplete: (command: CompleteMissionCommand) => {
      if (CLOSED.includes(mission.status)) return 'refused' as const;
      mission.serviceabilitySignoffs = command.serviceabilitySignoff.map(({ reason, ...signoff }) => ({
        ...signoff,
        maintenanceLogId: null,
        signoffTime: now(),
      }));
      const isIncomplete = command.outcome === MissionOutcome.INCOMPLETE;
      return store(command, isIncomplete ? MissionStatus.CANCELLED : MissionStatus.COMPLETED);
    },
    postMessage: (body: string, sender: Person): MissionDiscussion => {
      const time = now();
      const message = { missionId: mission.id, body, sender, issuedAt: time, updatedAt: time };
      mission.discussions?.push(message);
      return { ...message };
    },
    edit: (change: Partial<DisplayableMission>) => {
      Object.assign(mission, change, { modificationTime: now() });
    },
    correct: (sortie: ServerSortie, fields: Partial<ServerSortie>) => {
      waitForPosts();
      Object.assign(sortie, fields, { modificationTime: mission.modificationTime });
    },
    remove: (sortie: ServerSortie) => {
      waitForPosts();
      mission.sorties = mission.sorties.filter((other) => other !== sortie);
    },
  };
};

export type MissionServer = ReturnType<typeof createMissionServer>;
