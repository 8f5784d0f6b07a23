import type { UnknownAction } from '@reduxjs/toolkit';
import type { StoredAttachment } from '@/features/attachments/types';
import type { FlightLog } from '@/features/flightLogs/types';
import { clearSortieResponses } from '@/features/missionDetails/actions/flights';
import { updateMissions } from '@/features/missions/actions/list';
import { getMissionResultList } from '@/features/missions/selectors/results';
import { MissionStatus, type Sortie } from '@/features/missions/types';
import { SortieStatus } from '@/features/sortie/types';
import { getAttachmentsState, getFlightLoggingState } from '@/store/rootState';
import * as build from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { settle } from '@/testing/pass';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

/** Starts the app with a photo and a log of a mission's only flight. */
const start = async (flight: Partial<Sortie>) => {
  startFakeServer();
  const photo = { unsavedId: 'p', id: null, entityType: 'Sortie', entityId: 10, missionId: 1 };
  const sorties = [build.buildSortie({ id: 10, dirty: true, ...flight })];
  const { dispatch, select } = await startApp([missionSyncRoot], {
    ...signedIn,
    MissionResultsReducer: {
      missionResults: [build.buildMissionResult({ status: MissionStatus.FLYING, dirty: true, sorties })],
    },
    AttachmentReducer: { attachmentList: [photo as StoredAttachment] },
    FlightLoggingReducer: { flightLogList: [{ missionId: 1, sortieId: 10 } as FlightLog] },
  });
  return async (action: UnknownAction) => {
    dispatch(action);
    await settle();
    const own = select(getMissionResultList)[0]?.sorties.at(-1);
    expect(own).toMatchObject({ unsavedId: expect.any(String) });
    expect(own).not.toHaveProperty('movedFrom');
    expect(select(getAttachmentsState).attachmentList).toMatchObject([
      { entityId: null, entityUnsavedId: own?.unsavedId },
    ]);
    expect(select(getFlightLoggingState).flightLogList).toMatchObject([{ sortieId: own?.unsavedId }]);
    return own;
  };
};

test('photos and logs go with their flight when another device has flown the planned one too', async () => {
  const expectToFollow = await start({ startTime: build.minute(1), takeOff: 'unsent' });
  const devices = [build.buildDeviceEntry({ deviceIdentifier: 'other' })];
  const sorties = [build.buildServerSortie({ id: 10, pilotId: 12, startTime: build.minute(3) })];
  const mission = build.buildMission({ status: MissionStatus.FLYING, devices, sorties });
  const own = await expectToFollow(updateMissions([mission], 'device'));
  expect(own?.startTime).toBe(build.minute(1));
});

test('photos and logs stay with a flight that is begun again for another RPA', async () => {
  const formResponses = { 'pre-flight': [build.buildFormResponse()] };
  const expectToFollow = await start({ status: SortieStatus.NOT_STARTED, formResponses });
  await expectToFollow(clearSortieResponses(1));
});
