import { takeEvery } from 'typed-redux-saga';
import { addAttachment } from '@/features/attachments/actions';
import type { InitialisedAttachment } from '@/features/attachments/types';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import { updatePostedOfflineMissionCandidate } from '@/features/offlineMode/actions';
import { files } from '@/platform/files';
import { buildCraft, buildMission, buildMissionResult, buildPerson, buildSortie, DEVICE_ID } from '@/testing/builders';
import { signedIn, startApp } from '@/testing/startApp';
import { addInsurancePhoto, cancelInsuranceSetup, completeInsuranceSetup, showInsuranceSetup } from '../actions';
import { getInsuranceSetup } from '../selectors/insurance';
import { insuranceRoot } from './root';

const photos = ['a', 'b'].map((name) => `${files.cacheFolder}/${name}.jpg`);

const setUp = async () => {
  const handed: InitialisedAttachment[] = [];
  function* collect() {
    yield* takeEvery(addAttachment, ({ payload }) => handed.push(payload.initialisedAttachment));
  }
  const app = await startApp([insuranceRoot, collect], {
    ...signedIn,
    MissionResultsReducer: {
      missionResults: [buildMissionResult({ id: 'offline', sorties: [buildSortie({ id: 31, unsavedId: 'flight' })] })],
    },
    MissionSelectionReducer: { currentMissionId: 'offline' },
  });
  app.dispatch(showInsuranceSetup(buildPerson(), buildCraft(), 'offline', 1, 'flight', { id: 5 }));
  for (const path of photos) {
    await files.writeText(path, 'photo');
    app.dispatch(addInsurancePhoto({ uri: `file://${path}` }));
  }
  return { ...app, handed };
};

test('the policy and each photo reach the flight, also when the mission got its id meanwhile', async () => {
  const { dispatch, select, handed } = await setUp();
  dispatch(updatePostedOfflineMissionCandidate('offline', buildMission({ id: 9 }), DEVICE_ID));
  dispatch(completeInsuranceSetup(select(getInsuranceSetup).missionId ?? '', 1, 'flight', 5));

  expect(select(getCurrentSortie)).toMatchObject({ policyId: 5, dirty: true });
  expect(handed).toMatchObject(photos.map((uri) => ({ uri, missionId: 9, entityId: 31, entityUnsavedId: 'flight' })));
  expect(handed[0]?.unsavedId).not.toBe(handed[1]?.unsavedId);
});

test('a cancelled set-up leaves no photo behind', async () => {
  const { dispatch } = await setUp();
  const remove = jest.spyOn(files, 'remove');
  dispatch(cancelInsuranceSetup());
  await Promise.all(remove.mock.results.map(({ value }) => value));
  expect(await Promise.all(photos.map(files.exists))).toEqual([false, false]);
});
