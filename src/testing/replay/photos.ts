import type { UnknownAction } from '@reduxjs/toolkit';
import { addAttachment } from '@/features/attachments/actions';
import { isUnsentFile } from '@/features/attachments/rules/isUnsentFile';
import { toRename } from '@/features/attachments/rules/requests';
import { getAttachmentList, getHasUnsentAttachments } from '@/features/attachments/selectors';
import type { Attachment } from '@/features/attachments/types';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import { files } from '@/platform/files';
import type { RootState } from '@/store/rootState';
import { minute } from '../builders';
import { refusal, type ServerCall } from '../fakeServer';
import { nameOf } from './crew';
import type { Diary } from './diary';
import type { Random } from './random';

const MISSION = '/mobileapi/user/missions/*';

export type Device = {
  dispatch: (action: UnknownAction) => void;
  state: () => RootState;
  diary: Diary;
  missionOf: (id: number) => DisplayableMission | undefined;
  /** The first id of the photos from this device, where the server gets some from other devices too. */
  firstPhotoId?: number;
};
type Subject = Pick<MissionResult, 'id' | 'sorties'>;
type Arrival = { photo: string; attachment: Attachment; mission: DisplayableMission; flightId?: number };

/**
 * Plays a crew that takes and renames photos, and the server, which stores a repeated upload again. The photos are
 * told apart by the content of their files.
 */
export const createPhotos = ({ chance, pick }: Random, device: Device) => {
  const arrivals: Arrival[] = [];
  /** The flight of each photo that was taken for one. */
  const flights = new Map<string, string>();
  /** The name of the plan, for each photo that was taken for one. */
  const plans = new Map<string, string>();
  const deletedPlans = new Set<string | undefined>();
  /** The name that each photo must have at the end: the last one that the device has not lost. */
  const names = new Map<string, string>();
  const faults = new Set<string>();
  const requests: ServerCall[] = [];
  let count = 0;

  const records = () => getAttachmentList(device.state());

  const receive = (call: ServerCall) => {
    const [missionId, flightId] = call.parts;
    const target = device.missionOf(Number(missionId));
    const flight = target?.sorties.find(({ id }) => String(id) === flightId);
    if (call.parts.some((id) => !/^\d+$/.test(id))) faults.add('a text id was sent');
    if (!target || (flightId && !flight)) return refusal(404);
    const id = (device.firstPhotoId ?? 9000) + arrivals.length;
    const attachment = {
      ...{ id, attachmentVersionId: id, name: call.query.get('name') ?? '', uploadTime: minute(0) },
      ...{ purpose: null, contentType: 'image/jpeg', requirementId: null },
    };
    if (flight) target.flightAttachments[flight.id] = [...(target.flightAttachments[flight.id] ?? []), attachment];
    else target.attachments.push(attachment);
    arrivals.push({ photo: String(call.body), attachment, mission: target, flightId: flight?.id });
    requests.push(call);
    return attachment;
  };
  const rename = ({ parts, body }: ServerCall) => {
    const attachment = arrivals.find((one) => String(one.attachment.id) === parts[1])?.attachment;
    return attachment ? Object.assign(attachment, body) : refusal(404);
  };

  const photograph = async ({ id, sorties }: Subject, plan?: string) => {
    const photo = `photo-${++count}`;
    const flight = chance(0.7) ? sorties.at(-1) : undefined;
    const uri = `${files.cacheFolder}/${photo}.jpg`;
    await files.writeText(uri, photo);
    if (flight) flights.set(photo, nameOf(flight.notes));
    const owner = flight
      ? { entityType: 'Sortie' as const, entityId: flight.id ?? null, entityUnsavedId: flight.unsavedId ?? null }
      : { entityType: 'Mission' as const, entityId: id, entityUnsavedId: null };
    if (plan) plans.set(photo, plan);
    const rest = {
      description: plan ? String(id) : null,
      purpose: null,
      requirementId: null,
      contentType: 'image/jpeg',
    };
    device.dispatch(addAttachment({ uri, unsavedId: photo, name: photo, missionId: flight && id, ...owner, ...rest }));
    names.set(photo, photo);
    device.diary.note(photo, 'taken');
  };

  return {
    routes: {
      [`POST ${MISSION}/attachments`]: receive,
      [`POST ${MISSION}/flights/*/attachments`]: receive,
      [`PUT ${MISSION}/attachments/*/details`]: rename,
    },

    act: async (result: Subject, plan?: string) => {
      const own = records().filter(({ unsavedId }) => unsavedId);
      if (own.length === 0 || chance(0.6)) return photograph(result, plan);
      const record = pick(own);
      const name = `name ${++count}`;
      device.dispatch(toRename(record, name));
      names.set(String(record.unsavedId), name);
    },

    /** Notes that a plan was deleted. Its photos may disappear with it. */
    deletePlan: (plan: string) => deletedPlans.add(plan),

    /** Call it when the app has been started again: a photo or a new name may have come too late to be written. */
    restart: () => {
      for (const photo of names.keys()) if (device.diary.allows(photo, undefined)) names.delete(photo);
      for (const { unsavedId, name } of records()) if (unsavedId) names.set(unsavedId, name);
    },

    /** Returns the faults. If `copy` still waits for its backup, the photos of its new flights wait too. */
    judge: (copy?: Subject) => {
      const expect = (isRight: unknown, fault: string) => isRight || faults.add(fault);
      const ids = records().flatMap(({ id }) => id ?? []);
      expect(new Set(ids).size === ids.length, 'one attachment listed twice');
      expect(copy || !getHasUnsentAttachments(device.state()), 'a photo or its name never finished');
      for (const [photo, name] of names) {
        const record = records().find(({ unsavedId }) => unsavedId === photo);
        const copies = arrivals.filter((one) => one.photo === photo);
        const plan = plans.get(photo);
        if (deletedPlans.has(plan)) continue;
        if (copy && record && isUnsentFile(record)) continue;
        // The device removes its records together with a mission that the office has finalised.
        const kept = record ? copies.find(({ attachment }) => attachment.id === record.id) : copies.at(-1);
        expect(Boolean(kept), 'photo lost');
        if (!kept) continue;
        expect(kept.attachment.name === name, 'name lost');
        expect(!plan || kept.mission.name === plan, 'photo at another plan');
        const place = [kept.mission.id, kept.flightId ?? []].flat();
        const answered = requests.filter(
          ({ body, end, parts }) => body === photo && end === 200 && parts.join() === place.join(),
        );
        expect(answered.length <= 1, 'photo sent again after its reply');
        const flight = flights.get(photo);
        const fact = device.diary.facts.get(flight ?? '');
        const isGone =
          [fact?.written, ...(fact?.open ?? [])].includes('skipped') ||
          !kept.mission.sorties.some(({ notes }) => nameOf(notes) === flight);
        // A copy for a backup lacks another crew's flight that is still under way.
        const owner = [...(copy?.sorties ?? []), ...kept.mission.sorties].find(({ id }) => id && id === kept.flightId);
        expect(owner ? nameOf(owner.notes) === flight : !flight || isGone, 'photo at another flight');
      }
      return [...faults];
    },
  };
};

export type Photos = ReturnType<typeof createPhotos>;
