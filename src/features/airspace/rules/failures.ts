import { StatusCode } from '@/core/constants/errorNames';
import { ApiError } from '@/core/errors';

export const isJurisdictionOutOfScope = (failure: unknown): boolean =>
  failure === StatusCode.NO_RESULT || (failure instanceof ApiError && failure.status === StatusCode.NO_RESULT);
