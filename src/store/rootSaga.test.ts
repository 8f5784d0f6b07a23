import { waitFor } from '@testing-library/react';
import { apiClient } from '@/api/client';
import { getEnhancedHelp } from '@/api/enhancedHelp';
import { getRequestHeaders } from '@/api/headers';
import { loginUserSuccess } from '@/features/login/actions';
import type { AuthenticatedUser } from '@/features/login/types';
import { persistor, startMiddleware, store } from './store';

const asked: string[] = [];
const signIn = () => store.dispatch(loginUserSuccess({ id: 7 } as AuthenticatedUser));

test('the features begin to listen when the stored state is there, before anything is drawn from it', async () => {
  apiClient.defaults.adapter = async (config) => {
    if (config.url?.endsWith('/enhancedHelp')) asked.push(config.url);
    return { data: [], status: 200, statusText: 'OK', headers: {}, config };
  };
  // React draws in a microtask of its own.
  persistor.subscribe(() => queueMicrotask(signIn));
  startMiddleware();
  expect(persistor.isLoaded()).toBe(false);
  signIn(); // ends the wait for authentication
  signIn(); // comes too early still
  await getEnhancedHelp(await getRequestHeaders());
  expect(asked).toHaveLength(1); // the test's own
  await waitFor(() => expect(asked).toHaveLength(2));
  expect(persistor.isLoaded()).toBe(true);
});
