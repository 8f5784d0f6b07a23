import { isEqual } from 'es-toolkit';
import type { FormResponsesByStep } from '../../features/documentation/types';
import {
  type DisplayableMission,
  type MissionDiscussion,
  type MissionResult,
  MissionStatus,
  type ServerSortie,
  type Sortie,
} from '../../features/missions/types';
import { ApprovalStatus, type Person } from '../../features/planMission/types';
import { minute } from '../builders';

/** What an upload carries. */
export type Upload = Pick<MissionResult, 'status' | 'actualEndTime' | 'sorties' | 'formResponses'> & {
  acceptedApprovals: number[];
};

const CLOSED = [MissionStatus.CANCELLED, MissionStatus.FINALISED];

/** The platform's side of one mission: what it makes of the device's uploads, and the office that edits meanwhile. */
export const createMissionServer = (mission: DisplayableMission) => {
  const answers = new Map<string, string>();
  /** The notes that each flight came with: photos and logs hang on its id. */
  const firstNotes = new Map<number, string | null | undefined>();
  let ticks = 0;
  const now = () => minute(++ticks);
  const copy = () => structuredClone(mission);

  /** One answer for each place and form; of two in one upload the later counts. */
  const storeAnswers = (place: string, responses: FormResponsesByStep) => {
    for (const { formId, values } of Object.values(responses).flat())
      answers.set(`${place} ${formId}`, String(values[1]));
  };

  const storeSortie = (sent: Sortie): ServerSortie => {
    const held =
      mission.sorties.find(({ id }) => id === sent.id) ??
      mission.sorties.find(({ unsavedId }) => unsavedId && unsavedId === sent.unsavedId);
    const id = held?.id ?? 1000 + ++ticks;
    storeAnswers(`flight ${id}`, sent.formResponses);
    if (!held) firstNotes.set(id, sent.notes);
    const { number, status, craftId, pilotId, batterySetId, equipmentIds, notes } = sent;
    const sortie = {
      id,
      unsavedId: held?.unsavedId ?? sent.unsavedId,
      modificationTime: held?.modificationTime ?? now(),
      ...{ number, status, craftId, pilotId, batterySetId, equipmentIds, notes },
    };
    return isEqual(sortie, held) ? sortie : { ...sortie, modificationTime: now() };
  };

  const store = (upload: Upload, status: MissionStatus) => {
    mission.sorties = upload.sorties.map(storeSortie);
    storeAnswers('mission', upload.formResponses);
    Object.assign(mission, {
      status,
      actualEndTime: upload.actualEndTime ?? mission.actualEndTime,
      modificationTime: now(),
    });
    return copy();
  };

  return {
    mission,
    answers,
    firstNotes,
    fetch: copy,
    putFlying: (upload: Upload) => {
      if ([...CLOSED, MissionStatus.COMPLETED].includes(mission.status)) return 'refused' as const;
      for (const approval of mission.approvals)
        if (upload.acceptedApprovals.includes(approval.id)) approval.status = ApprovalStatus.ACCEPTED;
      return store(upload, upload.status);
    },
    putComplete: (upload: Upload) =>
      CLOSED.includes(mission.status) ? ('refused' as const) : store(upload, MissionStatus.COMPLETED),
    postMessage: (body: string, sender: Person): MissionDiscussion => {
      const time = now();
      const message = { missionId: mission.id, body, sender, issuedAt: time, updatedAt: time };
      mission.discussions?.push(message);
      return { ...message };
    },
    edit: (change: Partial<DisplayableMission>) => {
      Object.assign(mission, change, { modificationTime: now() });
    },
    correctPilot: (sortie: ServerSortie) => {
      const time = now();
      const pilotId = 100 + ticks;
      Object.assign(sortie, { pilotId, modificationTime: time });
      mission.modificationTime = time;
      return pilotId;
    },
  };
};

export type MissionServer = ReturnType<typeof createMissionServer>;
