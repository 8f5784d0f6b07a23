import { isPlainObject } from 'es-toolkit';

/**
 * Whether a body is the kind of reply that was asked for. The login page of a Wi-Fi network may answer in the
 * platform's place, with a status of success. So that the app does not take its work for sent then, every call whose
 * success clears a mark gives `send` such a check.
 */
export type ReplyCheck = (body: unknown) => boolean;

/** A record whose named fields pass their checks: `isRecordWith({ issuedAt: isString })`. */
export const isRecordWith =
  (fields: Record<string, ReplyCheck>): ReplyCheck =>
  (body) =>
    isPlainObject(body) && Object.entries(fields).every(([name, isValid]) => isValid(body[name]));

/** Accepts a list of records, even if some of its entries are something else. */
export const isRecordList: ReplyCheck = (body) => Array.isArray(body) && (!body.length || body.some(isPlainObject));

/** Accepts an empty body too, for a caller that deals with it. */
export const orEmpty =
  (isReply: ReplyCheck): ReplyCheck =>
  (body) =>
    !body || isReply(body);

export const isMission = isRecordWith({ id: Number.isInteger, sorties: Array.isArray });
