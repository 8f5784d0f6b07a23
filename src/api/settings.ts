import { BASE_URL, ReadableVersionWithPlatform } from '../core/config';
import { nowToTheSecond } from '../features/missions/rules/instants';
import { send } from './send';

/** Sends a debug report, also for somebody who is not signed in. */
export const uploadingStoreState = (state: object, organisationId: number | string, email: string) =>
  send('uploadingStoreState', {
    method: 'PUT',
    url: `${BASE_URL}/mobileapi/debug/organisation-${organisationId}/${nowToTheSecond()}`,
    data: state,
    headers: {
      'Content-Type': 'application/json',
      'x-ms-meta-email': email,
      'x-ms-meta-organisation': organisationId,
      'x-ms-meta-client': ReadableVersionWithPlatform,
    },
  });
