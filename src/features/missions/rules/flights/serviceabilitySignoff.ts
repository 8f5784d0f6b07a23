import type { ServiceabilitySignoff, ServiceabilitySignoffMobileCommand } from '@/features/maintenance/types';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';

type Subject = Pick<ServiceabilitySignoff, 'rpaId' | 'unlistedRpaId'>;

/** A listed RPA has the one id, an unlisted one the other. The server may leave out the one that is missing. */
export const isSameRpa = (a: Subject, b: Subject) =>
  (a.rpaId || null) === (b.rpaId || null) && (a.unlistedRpaId || null) === (b.unlistedRpaId || null);

/** As the server takes them: the chosen issues and the typed reason in one text. */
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
