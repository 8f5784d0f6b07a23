import { startPlanning } from '@/testing/startPlanning';
import { prepareSelectedOrgOfflineModeData } from '../actions';
import { getCurrentOrgOfflineMissionPlanningDetails } from '../selectors';

test('a failed download keeps the workflows of the last one', async () => {
  const { act, server, select } = await startPlanning();
  const download = async () => {
    await act(prepareSelectedOrgOfflineModeData(5));
    return select(getCurrentOrgOfflineMissionPlanningDetails);
  };
  expect(await download()).toMatchObject({ status: 'failed' });
  server.on('GET /mobileapi/user/missionPlanning/workflows', [{ workflowId: 100 }], 1);
  expect(await download()).toMatchObject({ status: 'synced' });
  expect(await download()).toMatchObject({ status: 'last_synced', workflowDocumentations: [{ workflowId: 100 }] });
});
