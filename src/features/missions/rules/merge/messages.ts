import { isEqual } from 'es-toolkit';
import { type DisplayableMission, type MissionDiscussion, MissionMessageType, type MissionResult } from '../../types';
import { isLater, sameInstant } from '../instants';

const { UPLOADING, REQUIRES_UPLOADING } = MissionMessageType;

// The server's messages have no id and no status. The device's have a status until they are answered.

const areAlike = (a: MissionDiscussion, b: MissionDiscussion) => a.sender?.id === b.sender?.id && a.body === b.body;

/**
 * Merges the server's list into the mission's messages. No upload carries an id: whether the first try of a message
 * arrived shows only by one alike in the list that was not there before.
 */
export const mergeDiscussions = (
  server: MissionDiscussion[],
  held: MissionDiscussion[] | null | undefined,
  order: 'serverFirst' | 'localFirst',
): MissionDiscussion[] => {
  const messages = held ?? [];
  const uploading = messages.filter(({ status }) => status === UPLOADING);
  const known = messages.filter(({ status }) => !status);
  const isNew = (message: MissionDiscussion) =>
    !known.some((other) => sameInstant(other.issuedAt, message.issuedAt) && areAlike(other, message));
  // Whose a new message is shows only when the upload of one alike has ended.
  const listed = server.filter((message) => !isNew(message) || !uploading.some((other) => areAlike(other, message)));
  const unclaimed = listed.filter(isNew);
  const hasArrived = (message: MissionDiscussion) => {
    const index = unclaimed.findIndex((other) => areAlike(other, message));
    if (index >= 0) unclaimed.splice(index, 1);
    return index >= 0;
  };
  for (const message of messages) if (message.status === MissionMessageType.UPLOADED) hasArrived(message);
  const waiting = messages.filter(
    (message) => message.status === UPLOADING || (message.status === REQUIRES_UPLOADING && !hasArrived(message)),
  );
  // Messages later than the whole list are missing because the list is older than they are.
  const later = known.filter(({ issuedAt }) => server.every((message) => isLater(issuedAt, message.issuedAt)));
  const merged = order === 'serverFirst' ? [...listed, ...later, ...waiting] : [...waiting, ...listed, ...later];
  return held && isEqual(merged, held) ? held : merged;
};

/** For a server mission that arrives whole. */
export const syncMissionResultDiscussions = <R extends MissionResult>(
  { discussions: server }: Pick<DisplayableMission, 'discussions'>,
  result: R,
): R => {
  if (!server) return result;
  const discussions = mergeDiscussions(server, result.discussions, 'serverFirst');
  return discussions === result.discussions ? result : { ...result, discussions };
};

type MessageUpload = {
  discussionsStatus: MissionMessageType;
  responseMessage: string;
  issuedAt?: string;
  answer?: MissionDiscussion;
};

/** What an upload does to its message. An answered one is from then on like any other of the server's. */
export const markUploadedMessage = (
  messages: MissionDiscussion[],
  { discussionsStatus: status, responseMessage, issuedAt, answer }: MessageUpload,
): MissionDiscussion[] =>
  messages.map((message) => {
    const isMeant = issuedAt ? message.status && message.issuedAt === issuedAt : message.body === responseMessage;
    if (!isMeant) return message;
    return answer
      ? { ...message, status: undefined, issuedAt: answer.issuedAt, updatedAt: answer.updatedAt }
      : { ...message, status };
  });

/** Those to send again, once the server's list has been merged. While one alike is on its way the others wait. */
export const messagesToSendAgain = (messages: MissionDiscussion[] | null | undefined): MissionDiscussion[] =>
  (messages ?? []).filter(
    (message) =>
      message.status === REQUIRES_UPLOADING &&
      !messages?.some((other) => other.status === UPLOADING && areAlike(other, message)),
  );

/** An upload whose end nobody awaits any more has to be made again. */
export const interruptUploads = <M extends MissionDiscussion[] | null | undefined>(messages: M): M =>
  messages?.some(({ status }) => status === UPLOADING)
    ? (messages.map((message) =>
        message.status === UPLOADING ? { ...message, status: REQUIRES_UPLOADING } : message,
      ) as M)
    : messages;
