import { lazy, Suspense } from 'react';

// Written out for the bundler, which leaves the gallery out of the builds that people install.
const Page =
  process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT !== 'prod' &&
  process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT !== 'slp' &&
  process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT !== 'sld'
    ? lazy(() => import('./navigators/MainStack').then(({ getGallery }) => ({ default: getGallery() })))
    : undefined;

/** The UI kit in all its states, at the address `/#gallery`; takes the place of the app's screens. */
export const Gallery =
  Page && globalThis.location?.hash?.startsWith('#gallery')
    ? () => (
        <Suspense fallback={null}>
          <Page />
        </Suspense>
      )
    : undefined;
