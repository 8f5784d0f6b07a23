import type { StartState } from '../../../navigation/service/savedState';

/** The login screen, covered by the one that waits for the sign-in page. */
export const WAITING_STATE: StartState = {
  index: 0,
  routes: [
    { name: 'loginStack', state: { index: 1, routes: [{ name: 'loginMain' }, { name: 'awaitAuthentication' }] } },
  ],
};
