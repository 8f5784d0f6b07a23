import type { MissionId } from '@/features/missions/types';

export type WebViewParams = {
  url?: string;
  title?: string;
  missionId?: MissionId;
};
