import type { ServiceabilitySignoff, ServiceabilitySignoffMobileCommand } from '@/features/maintenance/types';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';

type Subject = Pick<ServiceabilitySignoff, 'rpaId' | 'unlistedRpaId'>;

/** A listed RPA has an `rpaId`, an unlisted one an `unlistedRpaId`. The server may leave out the other id. */
export const isSameRpa = (a: Subject, b: Subject) =>
  (a.rpaId || null) === (b.rpaId || null) && (a.unlistedRpaId || null) === (b.unlistedRpaId || null);

/** Converts the sign-offs to the server's form, with the chosen issues and the typed reason in one text. */
export const getServiceabilitySignoffMobileCommand = (
  signoffs: ServiceabilitySignoff[],
): ServiceabilitySignoffMobileCommand[] =>
  signoffs.map(({ rpaId, unlistedRpaId, serviceability, reason, unserviceablePresetIssuesIndex }) => {
    const issues = PRESET_UNSERVICEABLE_ISSUES.filter((_, i) => unserviceablePresetIssuesIndex?.[i]);
    return {
      rpaId,
      unlistedRpaId,
      serviceability,
      reason: issues.map((issue) => `${issue}.\t`).join('') + (reason ?? ''),
    };
  });
