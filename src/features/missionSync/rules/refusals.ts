import {
  BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION,
} from '@/core/constants/missions';
import { ApiError, InvalidOperation } from '@/core/errors';

const MESSAGES = new Map<unknown, string>([
  [403, BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION],
  [409, BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION],
]);

/** The platform's own word in the body counts: something between it and the device may refuse a call as well. */
export const getRefusal = (failure: unknown): unknown =>
  failure instanceof ApiError ? (failure.data as { status?: unknown } | null | undefined)?.status : undefined;

/** Not the platform's: a gateway answers so when it has waited long enough. */
const isFromGateway = (failure: ApiError) =>
  [502, 503, 504].includes(Number(failure.status)) && getRefusal(failure) === undefined;

/** Of any other failure nobody knows whether the request has arrived. */
export const isAnswered = (failure: unknown): boolean =>
  failure instanceof InvalidOperation ||
  (failure instanceof ApiError && failure.type === 'response' && !isFromGateway(failure));

/** What the user is asked when the server takes no more posts of a mission. */
export const getBackupMessage = (failure: unknown) => MESSAGES.get(getRefusal(failure));
