import { type NormalizedError, normalizeError, Severity } from '@/core/errors';
import { logException, logMessage } from '@/core/logging';

/** What a failed step of an organisation's sync comes to: data that the user may not see is not missed. */
export const resolveStepFailure = (step: string, orgId: number, failure: unknown): NormalizedError | undefined => {
  const error = normalizeError(failure);
  if (error.status !== 403) {
    logException(failure, `SAGA:${step}`);
    return error;
  }
  logMessage(`${step}: 403 for org ${orgId} — insufficient permissions, skipping`, Severity.Warning);
  return undefined;
};
