import { getRequestHeaders } from '@/api/headers';
import { addAttachment } from '@/features/attachments/actions';
import { attachmentsRoot } from '@/features/attachments/sagas/root';
import { completeFlightDocumentation } from '@/features/missionDetails/actions/flights';
import { getMissionResultById } from '@/features/missions/selectors/results';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import * as navigation from '@/navigation/service/navigation';
import { files } from '@/platform/files';
import {
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
} from '@/testing/builders';
import { startFakeServer } from '@/testing/fakeServer';
import { missionRoutes } from '@/testing/missionRoutes';
import { pass } from '@/testing/pass';
import { createMissionServer } from '@/testing/replay/server';
import { signedIn, startApp } from '@/testing/startApp';
import { missionSyncRoot } from '../root';

const { FLYING, READY_TO_FLY } = MissionStatus;
const LOOK = 'GET /mobileapi/user/missions/1';
const POST = 'PUT /mobileapi/user/missions/1/flying';
const PHOTO = 'POST /mobileapi/user/missions/1/flights/10/attachments';

type Setting = { local?: Partial<MissionResult>; isAutoSync?: boolean; isConnected?: boolean; holder?: string };

/** Ada's flight has landed, and its report is open. */
const land = async ({ local, isAutoSync = true, isConnected = true, holder }: Setting = {}) => {
  const devices = [buildDeviceEntry(holder ? { deviceIdentifier: holder } : {})];
  const platform = createMissionServer(
    buildMission({ status: FLYING, devices, sorties: [buildServerSortie({ id: 10 })] }),
  );
  const server = startFakeServer(missionRoutes(platform));
  server.on('POST /mobileapi/user/missions/*/flights/*/attachments', { id: 70, attachmentVersionId: 1 });
  const result = buildMissionResult({
    status: FLYING,
    sorties: [buildSortie({ id: 10 })],
    localPrimaryDeviceInfo: { ...buildDeviceEntry(), status: 'SYNCED' },
    ...local,
  });
  const { dispatch, select } = await startApp([missionSyncRoot, attachmentsRoot], {
    ...signedIn,
    NativeCapabilitiesReducer: { ...signedIn.NativeCapabilitiesReducer, isConnected },
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [platform.fetch()] },
    MissionResultsReducer: { missionResults: [result] },
    SystemSettingsReducer: { isAutoSync },
  });
  await files.writeText('/cache/shot.jpg', 'picture');
  await getRequestHeaders();
  jest.useFakeTimers();
  const step = WorkflowStep.WFS_POST_FLIGHT;
  return {
    platform,
    server,
    answer: (formId: number) =>
      dispatch(
        completeFlightDocumentation(step, 1, [buildFormResponse({ step, formId, needsSync: true })], { id: 10 }),
      ),
    photograph: () =>
      dispatch(
        addAttachment({
          ...{ uri: 'file:///cache/shot.jpg', unsavedId: 'p1', name: 'Rotor', contentType: 'image/jpeg' },
          ...{ entityType: 'Sortie', entityId: 10, entityUnsavedId: null, missionId: 1 },
          ...{ description: null, purpose: null, requirementId: 8 },
        }),
      ),
    held: () => select((state) => getMissionResultById(state, 1)),
  };
};

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('the forms of a landing go out in one post soon after they were saved, without the next step', async () => {
  const { platform, server, answer, held } = await land();
  for (const form of [61, 62, 63]) {
    answer(form);
    await pass(0.5);
  }
  expect(server.asked()).toEqual([]);
  await pass(3);
  expect(server.asked()).toEqual([LOOK, POST]);
  expect([...platform.answers.keys()]).toEqual(['flight 10 61', 'flight 10 62', 'flight 10 63']);
  expect(held()?.dirty).toBe(false);
});

test.each([FLYING, READY_TO_FLY])(
  'a photo of a mission that is %s here follows once its screen is closed',
  async (status) => {
    const route = jest.spyOn(navigation, 'getCurrentRoute').mockReturnValue({ key: 'r', name: 'requiredAttachment' });
    const { server, photograph } = await land({ local: { status } });
    photograph();
    await pass(10);
    expect(server.asked()).toEqual([]);
    route.mockReturnValue({ key: 'm', name: 'missionDetail' });
    await pass(3);
    expect(server.asked()).toEqual([PHOTO]);
  },
);

test.each<[string, Setting, string[]]>([
  ['in manual mode', { isAutoSync: false }, []],
  ['without a connection', { isConnected: false }, []],
  ['of a mission that has not begun', { local: { status: READY_TO_FLY } }, []],
  ['of a mission that waits for its backup', { local: { forBackup: true } }, []],
  ['while another device flies the mission', { holder: 'other' }, [LOOK]],
])('no form goes out by itself %s', async (_, setting, asked) => {
  const { server, answer, held } = await land(setting);
  answer(61);
  await pass(5);
  expect(server.asked()).toEqual(asked);
  expect(held()?.dirty).toBe(true);
});
