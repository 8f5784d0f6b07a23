import type { MissionId } from '../missions/types';

export type WebViewParams = {
  url?: string;
  title?: string;
  missionId?: MissionId;
};
