import { sessionPart } from '@/core/session';
import type { MissionId, MissionStatus } from '@/features/missions/types';

/** The status with which each mission's progress has last left the device, whether or not a reply came. */
export const sentStatuses = sessionPart(() => new Map<MissionId, MissionStatus>());
