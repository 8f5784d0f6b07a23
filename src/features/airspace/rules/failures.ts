import { CustomErrorName, StatusCode } from '@/core/constants/errorNames';
import { AerowyndError, ApiError } from '@/core/errors';

export const isJurisdictionOutOfScope = (failure: unknown): boolean =>
  failure === StatusCode.NO_RESULT || (failure instanceof ApiError && failure.status === StatusCode.NO_RESULT);

export const isCancelled = (failure: unknown): boolean =>
  failure instanceof AerowyndError && failure.message === CustomErrorName.CANCELLED;
