import { isEqual } from 'es-toolkit';
import { type DisplayableMission, type MissionDiscussion, MissionMessageType, type MissionResult } from '../../types';
import { isLater, sameInstant } from '../instants';

const { UPLOADING, REQUIRES_UPLOADING } = MissionMessageType;

// Messages from the server have no id and no status. Those from here have a status until they are accepted.

const areAlike = (a: MissionDiscussion, b: MissionDiscussion) => a.sender?.id === b.sender?.id && a.body === b.body;

/**
 * Merges the server's list into the mission's messages. No upload carries an id. So a message without a reply counts
 * as sent if the list has a new one with the same sender and text.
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
  // A new message may be the one that is being uploaded. Leave it out until that upload has ended.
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
  // If a known message is later than everything in the server's list, that list was made before it. The message stays.
  const later = known.filter(({ issuedAt }) => server.every((message) => isLater(issuedAt, message.issuedAt)));
  const merged = order === 'serverFirst' ? [...listed, ...later, ...waiting] : [...waiting, ...listed, ...later];
  return held && isEqual(merged, held) ? held : merged;
};

/** Merges the messages of a mission that has come from the server. */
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

/** Updates the message that was uploaded. Once accepted, it has no status, like all messages from the server. */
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

/** The messages to send again after a merge with the server's list. Of two with the same text one waits. */
export const messagesToSendAgain = (messages: MissionDiscussion[] | null | undefined): MissionDiscussion[] =>
  (messages ?? []).filter(
    (message) =>
      message.status === REQUIRES_UPLOADING &&
      !messages?.some((other) => other.status === UPLOADING && areAlike(other, message)),
  );

/** Marks interrupted uploads as waiting, so that they are sent again. */
export const interruptUploads = <M extends MissionDiscussion[] | null | undefined>(messages: M): M =>
  messages?.some(({ status }) => status === UPLOADING)
    ? (messages.map((message) =>
        message.status === UPLOADING ? { ...message, status: REQUIRES_UPLOADING } : message,
      ) as M)
    : messages;
