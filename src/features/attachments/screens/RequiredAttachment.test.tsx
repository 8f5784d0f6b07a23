import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { Requirement } from '@/features/documentation/types';
import { type MissionResult, MissionStatus } from '@/features/missions/types';
import { MissionMainStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { alerts } from '@/platform/alerts';
import { keepInCache } from '@/platform/files/keepInCache';
import { buildMissionResult, buildSortie } from '@/testing/builders';
import { lostReply, startFakeServer } from '@/testing/fakeServer';
import { flyOnElsewhere, PLANNED_TWICE } from '@/testing/flyOnElsewhere';
import { OnPhone } from '@/testing/screens';
import { endApp, signedIn, startApp } from '@/testing/startApp';
import { TakePhoto } from '../components/TakePhoto';
import { fromServer } from '../rules/records';
import { attachmentsRoot } from '../sagas/root';
import { getAttachmentList } from '../selectors';
import type { Attachment } from '../types';
import { RequiredAttachment } from './RequiredAttachment';

// jsdom has no camera.
jest.mock('../components/TakePhoto', () => ({
  TakePhoto: jest.fn(jest.requireActual('../components/TakePhoto').TakePhoto),
}));

const PHOTO = 'GET /mobileapi/user/missions/1/attachments/5';
const requirement = { entity: { id: 8, name: 'Site photo', instructions: 'From the gate.' } } as Requirement;
const photo = { id: 5, requirementId: 8, contentType: 'image/jpeg' } as Attachment;

const missionStep = { missionMainStep: MissionMainStep.POST_FLIGHT, missionSubStep: MissionSubStep.END_FLIGHT };

const button = (name: string) => screen.queryByRole('button', { name });
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

const open = async (isForViewing = false, result: Partial<MissionResult> = isForViewing ? { missionStep } : {}) => {
  const app = await startApp([attachmentsRoot], {
    ...signedIn,
    // As after a restart: the mission no longer shows its documentation, but the step of its flight.
    MissionResultsReducer: { missionResults: [buildMissionResult(result)] },
    MissionSelectionReducer: { currentMissionId: 1 },
    AttachmentReducer: { attachmentList: fromServer([photo], { entityType: 'Mission', entityId: 1 }) },
    RequiredAttachmentReducer: { requirement, isForViewing },
  });
  render(
    <OnPhone store={app.store}>
      <RequiredAttachment />
    </OnPhone>,
  );
  return app;
};

afterEach(async () => {
  await endApp();
  jest.restoreAllMocks();
  window.device.info.set({});
  window.device.permissions.set({});
});

test('if a photo cannot be fetched, the user can try again, take a new one or leave the screen', async () => {
  startFakeServer({ [PHOTO]: () => 'picture' }).on(PHOTO, lostReply, 1);
  await open();
  await screen.findByText('1 photo could not be fetched.');
  expect([button('Take Photo'), button('Done')]).not.toContain(null);
  await press('Try Again');
  await screen.findByRole('button', { name: 'Delete photo' });
});

test('the user is told that a photo that has been sent cannot be deleted', async () => {
  startFakeServer({ [PHOTO]: () => 'picture' });
  const alert = jest.spyOn(alerts, 'show').mockResolvedValue(null);
  await open();
  await press('Delete photo');
  expect(alert.mock.calls[0]?.[0]).toBe('Photo cannot be deleted');
});

test("photos opened from a mission's documentation can only be viewed", async () => {
  startFakeServer({ [PHOTO]: () => 'picture' });
  await open(true);
  await screen.findByRole('button', { name: 'Photo 1 of 1' });
  expect([button('Take Photo'), button('Delete photo')]).toEqual([null, null]);
});

test('the user is told that the camera is blocked, and "Cancel" leads back to the photos', async () => {
  startFakeServer();
  window.device.info.set({ os: 'ios' });
  window.device.permissions.set({ 'ios.permission.CAMERA': 'blocked' });
  const alert = jest.spyOn(alerts, 'show').mockResolvedValue('Cancel');
  await open();
  await press('Take Photo');
  await waitFor(() => expect(alert.mock.calls[0]?.[0]).toBe('Camera not authorised'));
  await screen.findByText('From the gate.');
});

test.each([
  ['begins a new flight', {}, undefined, { entityId: 10 }, true],
  ['begins a new flight before the camera is open', {}, undefined, { entityId: 10 }, false],
  ['has also flown the planned flight', PLANNED_TWICE.ours, PLANNED_TWICE.theirs, { entityId: null }, true],
])(
  'a photo belongs to the flight for which its screen was opened, even if another device %s',
  async (_, ours, theirs, owner, isCameraOpen) => {
    startFakeServer({ [PHOTO]: () => 'picture' });
    const sorties = [buildSortie({ id: 10, ...ours })];
    const { dispatch, select } = await open(false, { missionStep, sorties, status: MissionStatus.FLYING });
    const uri = await keepInCache(new Blob(['picture']), 'photo.jpg');
    jest.mocked(TakePhoto).mockImplementation(({ onUse }) => (
      <button type="button" onClick={() => onUse({ uri, name: 'a', contentType: 'image/jpeg', unsavedId: 'a' })}>
        Snap
      </button>
    ));
    if (isCameraOpen) await press('Take Photo');
    act(() => void dispatch(flyOnElsewhere(1, theirs)));
    if (!isCameraOpen) await press('Take Photo');
    await press('Snap');
    const taken = () => select(getAttachmentList).filter(({ unsavedId }) => unsavedId === 'a');
    await waitFor(() => expect(taken()).toMatchObject([{ entityType: 'Sortie', ...owner }]));
  },
);
