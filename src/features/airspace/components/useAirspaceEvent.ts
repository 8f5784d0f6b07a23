import { use } from 'react';
import { MixpanelContext } from '@/components/MixpanelProvider';
import { genericEventLogging } from '@/core/analytics';
import type { EventProperties } from '@/platform/analytics/types';

/** Returns a function that logs each press under the same analytics event. */
export const useAirspaceEvent = (eventName: string) => {
  const { mixpanel } = use(MixpanelContext);
  return (action: string, properties?: EventProperties) => {
    genericEventLogging(mixpanel, eventName, { action, ...properties });
  };
};
