import type { FeatureFlag } from '@/core/constants/featureFlags';
import type { MissionDocumentationProgress } from '@/features/documentation/types';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import type { FlightResources } from '@/features/sortie/rules/choices';
import type { Gates } from './gates';

/** All that the steps of the open mission are decided by. */
export type MissionRun = {
  mission: DisplayableMission;
  result: MissionResult;
  documentation: MissionDocumentationProgress;
  gates: Gates;
  resources: FlightResources;
  featureFlags: readonly string[] | undefined;
  deviceUniqueId: string;
  userId?: number;
  isServiceabilitySignoffDone: boolean;
};

export const hasFlag = ({ featureFlags }: MissionRun, flag: FeatureFlag) =>
  findSpecificOrgFeatureFlag(featureFlags, flag);

/** The current flight; before the first one it has no fields. */
export const flightOf = ({ result }: MissionRun): Partial<MissionResult['sorties'][number]> =>
  result.sorties.at(-1) ?? {};
