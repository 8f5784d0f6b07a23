import type { FeatureFlag } from '@/core/constants/featureFlags';
import type { MissionDocumentationProgress } from '@/features/documentation/types';
import { findSpecificOrgFeatureFlag } from '@/features/missions/rules/lookups';
import type { DisplayableMission, MissionResult } from '@/features/missions/types';
import type { FlightResources } from '@/features/sortie/rules/choices';
import type { Gates } from './gates';

/** All data of the open mission that its steps depend on. */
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

/** The current flight; an empty record before the first one. */
export const flightOf = ({ result }: MissionRun): Partial<MissionResult['sorties'][number]> =>
  result.sorties.at(-1) ?? {};
