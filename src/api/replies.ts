import { isPlainObject } from 'es-toolkit';

/**
 * Whether a body is of the kind that was asked for. What stands between the device and the platform, such as a Wi-Fi
 * portal, may answer in its place and with a status of success: every call whose success clears a mark gives `send` one.
 */
export type ReplyCheck = (body: unknown) => boolean;

/** A record whose named fields pass their checks: `isRecordWith({ issuedAt: isString })`. */
export const isRecordWith =
  (fields: Record<string, ReplyCheck>): ReplyCheck =>
  (body) =>
    isPlainObject(body) && Object.entries(fields).every(([name, isValid]) => isValid(body[name]));

/** A stray entry among the records does not spoil it. */
export const isRecordList: ReplyCheck = (body) => Array.isArray(body) && (!body.length || body.some(isPlainObject));

/** For a caller that deals with an empty body itself. */
export const orEmpty =
  (isReply: ReplyCheck): ReplyCheck =>
  (body) =>
    !body || isReply(body);

export const isMission = isRecordWith({ id: Number.isInteger, sorties: Array.isArray });
