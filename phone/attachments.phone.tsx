import { act, cleanupAsync, fireEvent, render, screen } from '@testing-library/react-native/pure';
import { Platform } from 'react-native';
import {
  control,
  find,
  layOutAll,
  navigation,
  phoneWith,
  press,
  pressWhenEnabled,
  see,
  startSignedIn,
  store,
  until,
} from './walk';

const phone = phoneWith<{ viewed: string[] }>();
const PYLON_RUN = 1007;

const actions = () => require('@/features/attachments/actions') as typeof import('@/features/attachments/actions');
const record = (name: RegExp) =>
  store()
    .getState()
    .AttachmentReducer.attachmentList.find((one) => name.test(one.name));
const stored = (name: RegExp) => until(`the file ${name}`, () => Boolean(record(name)?.path));

const photograph = async () => {
  const camera = () => screen.UNSAFE_root.findAll(({ type, props }) => typeof type === 'string' && props.onCameraReady);
  await until('the camera', () => camera().length > 0);
  camera()[0]?.props.onCameraReady();
  await pressWhenEnabled('Capture photo');
  await see('Use Photo');
  layOutAll();
  // A busy phone delivers waiting touches all at once and only then redraws the screen.
  const use = await find('button', 'Use Photo');
  act(() => {
    fireEvent.press(use);
    fireEvent.press(use);
  });
};

beforeAll(async () => {
  phone.granted.add('android.permission.CAMERA').add('android.permission.WRITE_EXTERNAL_STORAGE');
  await startSignedIn();
  store().dispatch(require('@/features/missions/actions/list').selectMission(PYLON_RUN));
});

test('a required photo is taken and shown large', async () => {
  const entity = { id: 951, name: 'Site photo', instructions: 'Show the landing area.', minimumInstances: 1 };
  store().dispatch(
    actions().showRequiredAttachment({ entity, requiringEntityType: 'Workflow', requiringEntityId: 202 }),
  );
  await see(entity.instructions);
  await press('Take Photo');
  await photograph();
  await press('Photo 1 of 1');
  await until('the photo', () => Boolean(screen.queryByRole('image', { name: 'Photo' })));
  await press('Close', 'Done');
});

test('files from the camera and the pickers reach the server, whatever characters their paths have', async () => {
  navigation().navigate('cameraView');
  await photograph();
  await stored(/^On-site_IMG_\d{8}_\d{6}$/);
  store().dispatch(actions().onAttachImage(''));
  await stored(/^Süd #1 50%$/);
  store().dispatch(actions().onAttachFile(''));
  await stored(/^Permit v1.2$/);

  store().dispatch(require('@/features/missions/actions/sync').onSiteAttachmentUploadCheck(PYLON_RUN));
  await until('the uploads', () => record(/^Permit/)?.status === 'SYNCED');
  const { mission } = await control('GET', `missions/${PYLON_RUN}`);
  expect(mission.attachments.slice(2)).toMatchObject([
    { requirementId: 951, contentType: 'image/jpeg' },
    { requirementId: null, contentType: 'image/jpeg' },
    { name: 'Süd #1 50%', contentType: 'image/png' },
    { name: 'Permit v1.2', contentType: 'application/pdf' },
  ]);
});

test("the server's file is fetched, opened in the system's viewer and renamed", async () => {
  const { Provider } = require('react-redux');
  const { AttachmentList } = require('@/features/attachments/components/AttachmentList');
  await cleanupAsync();
  render(
    <Provider store={store()}>
      <AttachmentList stepThemeColor="#30D455" />
    </Provider>,
  );
  await see('DOWNLOAD ALL');
  const row = () => screen.getByRole('button', { name: /Notes/ });
  fireEvent.press(row());
  await stored(/^Notes/);
  fireEvent.press(row());
  await until('the viewer', () => phone.viewed.length > 0);
  expect(phone.viewed[0]).toMatch(Platform.OS === 'ios' ? /^file:.*\/4002\.txt$/ : /^content:.*\/4002\.txt$/);

  fireEvent(row(), 'longPress');
  await see('Rename');
  fireEvent.changeText(screen.getByLabelText('File name'), 'Briefing');
  await press('Rename');
  await see('Briefing');
});
