import { waitFor } from '@testing-library/react';
import { apiClient } from '@/api/client';
import { getEnhancedHelp } from '@/api/enhancedHelp';
import { getRequestHeaders } from '@/api/headers';
import { loginUserSuccess } from '@/features/login/actions';
import type { AuthenticatedUser } from '@/features/login/types';
import { startMiddleware, store } from './store';

test('the features begin to listen when authentication is ready', async () => {
  const asked: string[] = [];
  apiClient.defaults.adapter = async (config) => {
    if (config.url?.endsWith('/enhancedHelp')) asked.push(config.url);
    return { data: [], status: 200, statusText: 'OK', headers: {}, config };
  };
  const signIn = () => store.dispatch(loginUserSuccess({ id: 7 } as AuthenticatedUser));
  startMiddleware();
  signIn(); // ends the wait and is not served itself
  await getEnhancedHelp(await getRequestHeaders());
  expect(asked).toHaveLength(1); // the test's own
  signIn();
  await waitFor(() => expect(asked).toHaveLength(2));
});
