import { act, fireEvent, screen } from '@testing-library/react';
import { buildMission, buildMissionResult } from '@/testing/builders';
import { drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { createNewMissionSuccess } from '../../actions/saving';
import { ApprovalCommsSidePanel } from './ApprovalCommsSidePanel';

test('a message can only be sent once the draft has a server id', async () => {
  const app = await startApp([], {
    ...signedIn,
    MissionResultsReducer: { missionResults: [buildMissionResult({ id: 12 })] },
  });
  drawWith(app, <ApprovalCommsSidePanel isDrawerOpen onBack={() => {}} />);
  const box = screen.getByPlaceholderText<HTMLTextAreaElement>('Text Message');
  fireEvent.change(box, { target: { value: 'May we?' } });
  expect(screen.queryByText('Send')).toBeNull();

  act(() => void app.dispatch(createNewMissionSuccess(buildMission({ id: 12 }), true)));
  fireEvent.click(screen.getByText('Send'));
  expect(app.store.getState().MissionResultsReducer.missionResults[0]?.discussions).toMatchObject([
    { body: 'May we?', status: 'uploading', sender: { id: 11 } },
  ]);
  expect(box.value).toBe('');
});
