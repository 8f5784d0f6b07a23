import {
  BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION,
  BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION,
} from '@/core/constants/missions';
import { ApiError, InvalidOperation } from '@/core/errors';

const MESSAGES = new Map<unknown, string>([
  [403, BACK_UP_MODAL_MESSAGE_NO_ACCESS_TO_MISSION],
  [409, BACK_UP_MODAL_MESSAGE_UNABLE_TO_UPDATE_MISSION],
]);

/**
 * The status in the reply's body, which only the platform writes. The HTTP status may come from a proxy on the way.
 */
export const getRefusal = (failure: unknown): unknown =>
  failure instanceof ApiError ? (failure.data as { status?: unknown } | null | undefined)?.status : undefined;

/** Whether the reply comes from a gateway that has given up waiting for the platform. */
const isFromGateway = (failure: ApiError) =>
  [502, 503, 504].includes(Number(failure.status)) && getRefusal(failure) === undefined;

/**
 * Whether the server has answered the request. After any other failure nobody knows whether the request has arrived.
 */
export const isAnswered = (failure: unknown): boolean =>
  failure instanceof InvalidOperation ||
  (failure instanceof ApiError && failure.type === 'response' && !isFromGateway(failure));

/** The question about a backup, if the failure means that the server takes no more posts of the mission. */
export const getBackupMessage = (failure: unknown) => MESSAGES.get(getRefusal(failure));
