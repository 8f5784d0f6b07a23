import { ResourceStatus, Serviceability } from '../types';

const LABELS: Record<string, string> = {
  [ResourceStatus.SERVICEABLE]: 'Serviceable',
  [ResourceStatus.UNDER_MAINTENANCE]: 'Maintenance',
};

/** Callers also compare these labels. */
const labelOf = (status: unknown) => LABELS[String(status)] ?? 'Unserviceable';
export const getCraftServiceabilityStatus = labelOf;
export const getBatterySetServiceabilityStatus = labelOf;

type Verdict = { rpaId?: number | string | null; serviceability?: string | null };
/** Whether the crew signed the RPA off as unserviceable. */
export const isUnserviceableCraft = (
  serviceabilityList: readonly Verdict[] | null | undefined,
  rpaId: number | string | null | undefined,
): boolean =>
  rpaId != null &&
  Boolean(
    serviceabilityList?.some(
      (verdict) => verdict.rpaId === rpaId && verdict.serviceability === Serviceability.UNSERVICEABLE,
    ),
  );
