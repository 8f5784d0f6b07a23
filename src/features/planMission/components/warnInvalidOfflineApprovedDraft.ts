import { alerts } from '@/platform/alerts';

export const warnInvalidOfflineApprovedDraft = () =>
  alerts.show('The Planned Mission Requires Approval', 'Please submit the mission when the internet is available.', [
    { text: 'OK' },
  ]);
