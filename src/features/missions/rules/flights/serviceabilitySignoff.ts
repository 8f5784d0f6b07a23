import type { ServiceabilitySignoff, ServiceabilitySignoffMobileCommand } from '@/features/maintenance/types';
import { PRESET_UNSERVICEABLE_ISSUES } from '@/features/missionWorkflow/rules/constants';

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
