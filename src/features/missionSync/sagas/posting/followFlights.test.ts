import type { StoredAttachment } from '@/features/attachments/types';
import type { FlightLog } from '@/features/flightLogs/types';
import { updateMissions } from '@/features/missions/actions/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus } from '@/features/missions/types';
import { getAttachmentsState, getFlightLoggingState } from '@/store/rootState';
import * as build from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { settle } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

test('photos and logs go with their flight when another device has flown the planned one too', async () => {
  startFakeServer();
  const flight = build.buildSortie({ id: 10, startTime: build.minute(1), takeOff: 'unsent', dirty: true });
  const photo = { unsavedId: 'p', id: null, entityType: 'Sortie', entityId: 10, missionId: 1 };
  const { dispatch, select } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionResultsReducer: {
      missionResults: [build.buildMissionResult({ status: MissionStatus.FLYING, dirty: true, sorties: [flight] })],
    },
    AttachmentReducer: { attachmentList: [photo as StoredAttachment] },
    FlightLoggingReducer: { flightLogList: [{ missionId: 1, sortieId: 10 } as FlightLog] },
  });
  const devices = [build.buildDeviceEntry({ deviceIdentifier: 'other' })];
  const sorties = [build.buildServerSortie({ id: 10, pilotId: 12, startTime: build.minute(3) })];
  dispatch(updateMissions([build.buildMission({ status: MissionStatus.FLYING, devices, sorties })], 'device'));
  await settle();
  const own = select(getMissionResultList)[0]?.sorties.at(-1);
  expect(own).toMatchObject({ startTime: build.minute(1), unsavedId: expect.any(String) });
  expect(own).not.toHaveProperty('movedFrom');
  expect(select(getAttachmentsState).attachmentList).toMatchObject([
    { entityId: null, entityUnsavedId: own?.unsavedId },
  ]);
  expect(select(getFlightLoggingState).flightLogList).toMatchObject([{ sortieId: own?.unsavedId }]);
});
