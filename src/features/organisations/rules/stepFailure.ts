import { type NormalizedError, normalizeError, Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';

/** Returns the error of a failed sync step. Data that the user may not see (403) does not count as a failure. */
export const resolveStepFailure = (step: string, orgId: number, failure: unknown): NormalizedError | undefined => {
  const error = normalizeError(failure);
  if (error.status !== 403) {
    logException(failure, `SAGA:${step}`);
    return error;
  }
  logMessage(`${step}: 403 for org ${orgId} — insufficient permissions, skipping`, Severity.Warning);
  return undefined;
};
