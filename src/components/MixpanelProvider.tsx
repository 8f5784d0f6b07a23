import { createContext, type ReactNode, useEffect, useState } from 'react';
import { useSelector } from 'react-redux';
import { isProdRelease } from '@/core/analytics';
import { getAllowProductData } from '@/features/settings/selectors';
import { analytics } from '@/platform/analytics';
import type { AnalyticsClient } from '@/platform/analytics/types';
import { config } from '@/platform/config';
import { createQueue } from '@/platform/createQueue';

export const MixpanelContext = createContext<{ mixpanel?: AnalyticsClient }>({});

/** Holds an analytics client while the user allows product data. */
export const MixpanelProvider = ({ children }: { children: ReactNode }) => {
  const allowProductData = useSelector(getAllowProductData);
  const [mixpanel, setMixpanel] = useState<AnalyticsClient>();
  // All clients share one consent at the service: an older one must not opt out after a newer one opted in.
  const [changeConsent] = useState(createQueue);

  useEffect(() => {
    if (!allowProductData || !isProdRelease()) return;
    let isAllowed = true;
    let client: AnalyticsClient | undefined;
    changeConsent(async () => {
      if (!isAllowed) return;
      client = analytics.createClient(config.MIXPANEL_TOKEN);
      await client.initialise();
      await client.optIn();
      if (isAllowed) setMixpanel(client);
    }).catch(() => {});
    return () => {
      isAllowed = false;
      setMixpanel(undefined);
      changeConsent(async () => client?.optOut()).catch(() => {});
    };
  }, [allowProductData, changeConsent]);

  return <MixpanelContext value={{ mixpanel }}>{children}</MixpanelContext>;
};
