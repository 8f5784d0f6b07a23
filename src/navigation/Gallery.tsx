import { lazy, Suspense } from 'react';
import { isTestBuild } from '@/platform/config/settings';
import { loadMainStack } from './navigators/loadMainStack';

const Page = lazy(async () => ({ default: (await loadMainStack()).getGallery() }));

/** The UI kit in all its states, at the address `/#gallery`; takes the place of the app's screens. */
export const Gallery =
  isTestBuild && globalThis.location?.hash?.startsWith('#gallery')
    ? () => (
        <Suspense fallback={null}>
          <Page />
        </Suspense>
      )
    : undefined;
