// Screens and states that no other test reaches, or sees only for a moment.
import { cleanupAsync, render } from '@testing-library/react-native/pure';
import { noop } from 'es-toolkit';
import { Image } from 'react-native';
import { Provider } from 'react-redux';
import { MissionMainStep } from '@/features/missionWorkflow/types';
import { goHome, see, seeNamed, startSignedIn, store } from './walk';

const { PRE_DEPARTURE } = MissionMainStep;
const UNKNOWN_MISSION = 'not-downloaded';

beforeAll(startSignedIn);

test('the home screen waits while the type of mission is switched', async () => {
  const flags = require('@/features/asyncState/actions');
  await goHome();
  store().dispatch(flags.startMissionTypeSwitching());
  await seeNamed('Loading');
  store().dispatch(flags.stopMissionTypeSwitching());
  await see(/Dam survey/);
});

describe('by itself', () => {
  beforeAll(() => {
    store().dispatch(require('@/features/missions/actions/list').selectMission(UNKNOWN_MISSION));
    jest.spyOn(Image, 'getSize').mockImplementation(async (_, found) => found?.(320, 240));
  });

  const color = '#30D455';
  const steps = 'instantMission/components/running/StepDocumentation';

  test.each<[name: string, file: string, props: object, text: string | RegExp]>([
    ['Daytime', 'airspace/components/outcomes/ReasonRow', {}, /Day Start/],
    ['NavigatingToMissionList', 'airspace/components/screen/overlays', { onNavBack: noop }, /Navigating to/],
    ['OfflineRow', 'airspaceAuthorisation/components/footer/FooterRow', {}, 'Offline'],
    ['AcknowledgeBar', 'documentation/components/controls/AcknowledgeButton', { color }, 'Acknowledge'],
    ['StepDocumentation', steps, { missionId: 1001 }, 'Loading documentation...'],
    ['StepDocumentation', steps, { missionId: UNKNOWN_MISSION }, /has not been downloaded/],
    ['StepFooter', 'missionWorkflow/components/timeline/StepFooter', { page: { id: PRE_DEPARTURE } }, /you travel/],
    ['UseCurrentLocationLink', 'planMission/components/fields/location/UseCurrentLocationLink', {}, /GPS|location/],
    ['OfflineDownloadBanner', 'planMission/components/modals/OfflineDownloadBanner', {}, 'Retry'],
    ['PlanningDetailsUnavailable', 'planMission/components/modals/PlanningDetailsUnavailable', {}, /Back to/],
  ])('%s is drawn', async (name, file, props, text) => {
    const Component = require(`@/features/${file}`)[name];
    await cleanupAsync();
    render(
      <Provider store={store()}>
        <Component {...props} />
      </Provider>,
    );
    await see(text);
  });

  test('a failed airspace check is told over the map', async () => {
    const { CheckFailedBanner } = require('@/features/airspace/components/screen/CheckFailedBanner');
    await cleanupAsync();
    render(
      <Provider store={store()}>
        <CheckFailedBanner />
      </Provider>,
    );
    store().dispatch(require('@/features/airspace/actions').updateAirspaceErrorMessage('Not checked'));
    await see('Not checked');
  });

  test('a picture in a text is drawn', async () => {
    const { MarkdownText } = require('@/components/texts/MarkdownText');
    await cleanupAsync();
    render(<MarkdownText text="![Site plan](https://files.example/plan.png)" />);
    await seeNamed('Site plan');
  });
});
