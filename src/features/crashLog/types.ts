import type { MissionId } from '@/features/missions/types';

export type CrashReport = {
  /** The error boundary that caught the failure. */
  boundary: 'app' | 'card' | 'screen';
  message: string;
  stack?: string;
  componentStack?: string;
  route?: string;
  organisationId?: number;
  missionId?: MissionId;
  occurredAt: string;
  client: string;
};

export const MAX_CRASHES = 10;
export const MAX_STACK_LENGTH = 4000;

export type CrashLogState = {
  /** Newest first. */
  crashes: CrashReport[];
  /** The user to whom the crashes belong; absent until the first sign-in. */
  userId?: number;
};

export const initialCrashLogState: CrashLogState = { crashes: [] };
