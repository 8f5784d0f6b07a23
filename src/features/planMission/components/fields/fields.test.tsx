import type { Action } from '@reduxjs/toolkit';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Profiler, type ReactNode } from 'react';
import { takeEvery } from 'typed-redux-saga';
import { getPlannedCheck } from '@/features/airspace/selectors';
import { stopLocation, storeCurrentLocation } from '@/features/device/actions';
import { getLocationActiveStatus } from '@/features/device/selectors';
import { declareUnserviceable } from '@/features/maintenance/rules/signoff';
import { ResourceStatus } from '@/features/maintenance/types';
import { getPolygonGeometry } from '@/features/map/rules/geometry';
import { featureToLocationFeature } from '@/features/map/rules/locationFeatures';
import { LocationFeatureType, type MapFeature } from '@/features/map/types';
import { insertMission } from '@/features/missions/actions/copies';
import { updateRpaServiceabilitySignoff } from '@/features/missions/actions/run';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { WorkflowStep } from '@/features/missionWorkflow/types';
import { updateOfflineMissionResult } from '@/features/offlineMode/actions';
import type { OfflineMissionPlanningDetails } from '@/features/offlineMode/types';
import type { Organisation, OrgMissionPlanningDetails } from '@/features/organisations/types';
import { alerts } from '@/platform/alerts';
import { position } from '@/platform/position';
import type { PositionCoordinates } from '@/platform/position/types';
import { buildCraft, buildFormResponse, buildMission, buildOrganisation, DEVICE_ID } from '@/testing/builders';
import { choose, entryNamed, tap, type } from '@/testing/flightScreens';
import { OnPhone } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import {
  updateBackendExistingLocation,
  updateGeneralMissionDetails,
  updateMissionLocation,
  updateSubmittedDraftMissionLockStatus,
  updateTimezone,
} from '../../actions/draft';
import { navToMissionLocationView } from '../../actions/navigation';
import { initiateFetchRegisterStatuses } from '../../actions/registers';
import { createNewMission } from '../../actions/saving';
import { createBlankDraftResult } from '../../rules/fields/workflow';
import { initCircle } from '../../rules/flightArea';
import { getEditedFields, getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import {
  INITIAL_NEW_MISSION_DETAILS,
  INITIAL_NEW_MISSION_LOCATION,
  type MissionPlanningDetails,
  type NewMissionDetails,
  type NewMissionLocation,
  PlanMissionTitles,
} from '../../types';
import { FormStateProvider } from '../form/formState';
import { LocationField } from './location/LocationField';
import { MissionNameField, ObjectiveDescriptionField, WorkgroupField } from './objectives';
import { EstimatedDurationField, MaximumHeightField, PlannedTimeField, TimeZoneField } from './planning';
import { EquipmentField, RpaField } from './resources';
import { OperationTypeField, WorkflowField } from './workflow';

const CENTRE = { longitude: 149.1, latitude: -35.3 };
const FIX = { ...CENTRE, accuracy: 5 } as PositionCoordinates;

const PLANNING: MissionPlanningDetails = {
  organisationId: 5,
  aircrafts: ['Bravo', 'Alpha', 'Charlie'].map((nickname, index) => buildCraft({ id: index + 1, nickname })),
  rpaTypeList: [],
  missionTypes: [],
  missionWorkflows: [{ id: 11, workflowId: 1, workflowName: 'Survey', expired: false, delegatedAuthority: null }],
  hasMissionWorkflows: true,
  missionRoles: [],
  personnel: [],
  equipmentList: [
    {
      id: 8,
      name: 'Mast',
      status: ResourceStatus.SERVICEABLE,
      isDummy: false,
      equipmentType: { equipmentCategory: 'OTHER' },
    },
  ],
};

type Setup = {
  draft?: Partial<NewMissionDetails>;
  location?: Partial<NewMissionLocation>;
  organisation?: Partial<Organisation>;
  mission?: DisplayableMission;
  isLocked?: boolean;
  isConnected?: boolean;
  /** Ids of the workflows that are on the device. */
  downloaded?: number[];
};

const open = async (field: ReactNode, { isConnected = true, isLocked = false, mission, ...setup }: Setup = {}) => {
  const actions: Action[] = [];
  function* record() {
    yield* takeEvery('*', (action) => actions.push(action));
  }
  const offline = {
    organisationId: 5,
    lastDownloadTime: '2026-01-01T00:00:00Z',
    workflowDocumentations: (setup.downloaded ?? []).map((workflowId) => ({ workflowId })),
  } as OfflineMissionPlanningDetails;
  const workgroups = [{ id: 3, name: 'North', defaultMaximumHeight: 90 }];
  const phone = await startApp([record], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected },
    MissionListReducer: {
      organisationList: [buildOrganisation(setup.organisation)],
      orgSelected: 5,
      missionList: mission ? [mission] : [],
    },
    MissionSelectionReducer: { currentMissionId: mission?.id ?? null },
    OfflineModeReducer: { offlineMissionPlanningDetailsList: [offline] },
    OrgDetailsReducer: {
      orgMissionPlanningDetailsList: [{ organisationId: 5, workgroups } as OrgMissionPlanningDetails],
    },
    PlanMissionReducer: {
      isLocked,
      missionPlanningDetails: [PLANNING],
      newMissionLocation: { ...INITIAL_NEW_MISSION_LOCATION, ...setup.location },
      newMissionDetails: {
        ...INITIAL_NEW_MISSION_DETAILS,
        ...{ organisationId: 5, unsavedMissionId: 'u', name: 'Dam survey', missionTypeId: 1 },
        ...setup.draft,
      },
    },
  });
  jest.useFakeTimers();
  const { unmount } = render(
    <OnPhone store={phone.store}>
      <FormStateProvider>{field}</FormStateProvider>
    </OnPhone>,
  );
  return {
    ...phone,
    unmount,
    put: (action: Action) => act(() => void phone.dispatch(action)),
    draft: () => phone.select(getNewMissionDetails),
    location: () => phone.select(getNewMissionLocation),
    sent: <A,>({ match }: { match: (action: unknown) => action is A }) =>
      actions.flatMap((action) => (match(action) ? [action as A] : [])),
  };
};

let alerted: jest.SpyInstance;
beforeEach(() => {
  alerted = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('a name is stored as it is typed, and a keystroke redraws no other row', async () => {
  const drawn = jest.fn();
  const phone = await open(
    <>
      <MissionNameField />
      <Profiler id="others" onRender={drawn}>
        <OperationTypeField />
        <ObjectiveDescriptionField />
      </Profiler>
    </>,
  );
  await tap('Mission Name');
  drawn.mockClear();
  await type('Mission Name', 'Dam survey 2');
  expect(phone.draft().name).toBe('Dam survey 2');
  expect(drawn).not.toHaveBeenCalled();
});

test.each([
  ['the plan’s', '2026-12-27T22:15:30Z', '2026-12-27T22:15:30Z'],
  ['now, where the plan’s is over', '2026-12-20T22:15:30Z', '2026-12-26T09:30:00.000Z'],
])('the planned time opens with %s', async (_, missionDate, expected) => {
  const phone = await open(<PlannedTimeField />, { draft: { missionDate, craftIds: [1], timeZone: 'UTC' } });
  jest.setSystemTime(new Date('2026-12-26T09:30:00Z'));
  await tap('Planned Time', 'Select', 'OK', 'OK');
  expect(phone.draft().missionDate).toBe(expected);
});

test('choosing the time zone that is already shown protects it from later airspace checks', async () => {
  const phone = await open(<TimeZoneField />, { draft: { timeZone: 'UTC', craftIds: [1] } });
  await tap('Time Zone', 'UTC');
  await phone.put(updateTimezone('Australia/Sydney'));
  expect(phone.draft().timeZone).toBe('UTC');
});

test('after the device’s time zone has been chosen, the plan’s own and that of its place can still be chosen', async () => {
  const phone = await open(<TimeZoneField />, { draft: { timeZone: 'Australia/Brisbane', craftIds: [1] } });
  await tap('Time Zone', 'UTC');
  await phone.put(updateTimezone('Australia/Sydney'));
  await tap('Time Zone', 'Australia/Sydney', 'Time Zone', 'Australia/Brisbane');
  expect(phone.draft().timeZone).toBe('Australia/Brisbane');
});

test.each([
  { setup: {}, saves: 1, alert: undefined, isListed: false },
  { setup: { downloaded: [1] }, saves: 0, alert: undefined, isListed: true },
  { setup: { downloaded: [2] }, saves: 0, alert: 'The mission workflow is not available', isListed: false },
  { setup: { isConnected: false }, saves: 0, alert: 'Unable to sync the mission workflow', isListed: false },
])('a workflow is chosen with $setup', async ({ setup, saves, alert, isListed }) => {
  const phone = await open(<WorkflowField />, setup);
  await tap('Workflow', 'View All');
  await choose('Survey');
  await tap('Done');
  expect(phone.draft().missionWorkflowVersionId).toBe(11);
  expect(phone.sent(createNewMission)).toHaveLength(saves);
  expect(alerted.mock.calls[0]?.[0]).toBe(alert);
  expect(phone.select((state) => Boolean(getMissionResultById(state, 'u')))).toBe(isListed);
});

test('a workflow that is marked when others submit the draft is neither stored nor sent', async () => {
  const phone = await open(<WorkflowField />);
  await tap('Workflow', 'View All');
  await choose('Survey');
  await phone.put(updateSubmittedDraftMissionLockStatus(true));
  await tap('Back');
  expect(phone.sent(createNewMission)).toEqual([]);
});

test('a workgroup brings its defaults, and a picker that is left unmarked changes nothing', async () => {
  const phone = await open(<WorkgroupField />);
  await tap('Workgroup', 'North');
  expect(phone.draft()).toMatchObject({ workgroupId: 3, maximumHeight: 90 });
  await tap('North', 'View All', 'No Workgroup', 'No Workgroup', 'Done');
  expect(phone.draft().workgroupId).toBe(3);
  await tap('North', 'No Workgroup');
  expect(phone.draft()).toMatchObject({ workgroupId: null, maximumHeight: null });
});

test('the defaults of a workgroup do not replace what was chosen before the form opened', async () => {
  const phone = await open(<WorkgroupField />, { draft: { maximumHeight: 60 } });
  await tap('Workgroup', 'North');
  expect(phone.draft()).toMatchObject({ workgroupId: 3, maximumHeight: 60 });
});

test('choosing "No Workgroup" when there is none changes nothing', async () => {
  const phone = await open(<WorkgroupField />, { draft: { missionTypeId: 4, maximumHeight: 60 } });
  await tap('Workgroup', 'No Workgroup');
  expect(phone.draft()).toMatchObject({ missionTypeId: 4, maximumHeight: 60 });
});

test('choosing a workgroup keeps the planning answers, even if it brings another workflow', async () => {
  const organisation = { settings: { ...buildOrganisation().settings, defaultMissionWorkflowId: 1 } };
  const phone = await open(<WorkgroupField />, {
    downloaded: [1],
    organisation,
    draft: { missionWorkflowVersionId: 11 },
  });
  const formResponses = { [WorkflowStep.WFS_PRE_SUBMIT]: [buildFormResponse({ needsSync: true })] };
  const answers = () => phone.select((state) => getMissionResultById(state, 'u')?.formResponses);
  phone.put(updateOfflineMissionResult({ ...createBlankDraftResult('u'), formResponses }));
  await tap('Workgroup', 'North');
  expect(answers()).toEqual(formResponses);

  await tap('North', 'No Workgroup');
  phone.put(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, 12));
  await tap('Workgroup', 'North');
  expect([phone.draft().missionWorkflowVersionId, answers()]).toEqual([11, formResponses]);
});

test.each([11, 12])('choosing a workflow keeps the planning answers (the one before is %i)', async (before) => {
  const phone = await open(<WorkflowField />, { downloaded: [1] });
  const formResponses = { [WorkflowStep.WFS_PRE_SUBMIT]: [buildFormResponse({ needsSync: true })] };
  await tap('Workflow', 'View All');
  phone.put(updateGeneralMissionDetails(PlanMissionTitles.TITLE_WORKFLOW, before));
  phone.put(updateOfflineMissionResult({ ...createBlankDraftResult('u'), formResponses }));
  await choose('Survey');
  await tap('Done');
  expect(phone.select((state) => getMissionResultById(state, 'u')?.formResponses)).toEqual(formResponses);
});

describe('the RPA picker', () => {
  const draft = { missionWorkflowVersionId: 11 };
  const tick = (name: string) => act(async () => fireEvent.click(entryNamed(name, 'checkbox')));

  test('keeps ticks during a search, makes the first by name the primary RPA, and asks registers once', async () => {
    const phone = await open(<RpaField />, { draft });
    await tap('RPA');
    await tick('Bravo');
    await act(async () => fireEvent.change(screen.getByPlaceholderText('Search RPAs'), { target: { value: 'alp' } }));
    expect(screen.queryByText('Charlie')).toBeNull();
    await tick('Alpha');
    await tap('Done');
    expect(phone.draft().craftIds).toEqual([2, 1]);
    expect(phone.sent(initiateFetchRegisterStatuses)).toHaveLength(1);
  });

  test('keeps RPAs that the office has just added, and changes nothing if the selection is unchanged', async () => {
    const phone = await open(<RpaField />, { draft: { ...draft, craftIds: [1, 2, 9] } });
    await tap('Bravo, and 2 others', 'Done');
    expect(phone.draft().craftIds).toEqual([1, 2, 9]);
    await tap('Bravo, and 2 others');
    await tick('Charlie');
    await tap('Done');
    expect(phone.draft().craftIds).toEqual([2, 1, 3, 9]);
  });

  test('marks an RPA with a defect that the server does not know of yet, in its details too', async () => {
    const phone = await open(<RpaField />, { draft });
    phone.put(insertMission(buildMission({ id: 8 }), DEVICE_ID));
    phone.put(updateRpaServiceabilitySignoff(8, declareUnserviceable(2, [], 'Hard landing')));
    await tap('RPA');
    entryNamed('Bravo, Serviceable', 'checkbox');
    entryNamed('Alpha, Unserviceable', 'checkbox');
    await tap('Details of Alpha');
    expect(screen.getByText('Status').parentElement?.textContent).toBe('StatusUnserviceable');
  });

  test('clearing the choice leaves no empty entry', async () => {
    const phone = await open(<RpaField />, { draft: { ...draft, craftIds: [1] } });
    await tap('Bravo');
    await tick('Bravo');
    await tap('Done');
    expect(phone.draft().craftIds).toEqual([]);
  });
});

test('looking at the equipment of a locked draft writes nothing', async () => {
  const phone = await open(<EquipmentField />, { isLocked: true });
  const before = phone.draft();
  await tap('Equipment', 'Mast');
  expect(screen.getByRole('checkbox').getAttribute('aria-checked')).toBe('false');
  await tap('Back');
  expect(phone.draft()).toBe(before);
});

test.each([
  ['METRE', 394],
  ['FEET', 120],
])('a height of 120 in %s is checked as %i ft', async (heightUnit, feet) => {
  const organisation = { unitsPreferences: { heightUnit } as Organisation['unitsPreferences'] };
  const phone = await open(<MaximumHeightField />, {
    organisation,
    draft: { craftIds: [1] },
    location: { centralCoordinate: CENTRE },
  });
  await tap('Expected Maximum Height');
  await type('Expected Maximum Height', '120');
  expect(phone.draft().maximumHeight).toBe(120);
  expect(phone.select(getPlannedCheck)?.maximumHeight).toBe(feet);
});

test.each(['1,200', '120.5'])('a height typed as %s stays in its input, but is not stored', async (keys) => {
  const phone = await open(<MaximumHeightField />, { draft: { craftIds: [1] } });
  await tap('Expected Maximum Height');
  const field = () => screen.getByLabelText<HTMLInputElement>('Expected Maximum Height', { selector: 'input' });
  for (const key of keys) await type('Expected Maximum Height', field().value + key);
  fireEvent.keyDown(field(), { key: 'Enter' });
  await tap('Expected Maximum Height');
  expect([field().value, phone.draft().maximumHeight]).toEqual([keys, null]);
  await type('Expected Maximum Height', '120');
  fireEvent.keyDown(field(), { key: 'Enter' });
  expect(screen.queryByLabelText('Expected Maximum Height', { selector: 'input' })).toBeNull();
});

test('hours that are not a number stay until they are corrected, even if the minutes are confirmed', async () => {
  await open(<EstimatedDurationField />, { draft: { craftIds: [1] } });
  const find = (label: string) => screen.queryByLabelText<HTMLInputElement>(label);
  await tap('Estimated Duration');
  await type('Hours', 'x');
  await type('Minutes', '5');
  fireEvent.keyDown(screen.getByLabelText('Minutes'), { key: 'Enter' });
  expect(find('Hours')?.value).toBe('x');
  await type('Hours', '1');
  fireEvent.keyDown(screen.getByLabelText('Minutes'), { key: 'Enter' });
  expect(find('Hours')).toBeNull();
});

test.each([
  ['its drawn area', [initCircle([149.2, -35.2], 80)], initCircle([149.2, -35.2], 80)],
  ['the area around its centre where nothing is drawn', null, initCircle([149.1, -35.3], 50)],
])('the airspace of a plan is checked over %s', async (_, featureCollection, area) => {
  const phone = await open(null, { location: { centralCoordinate: CENTRE, featureCollection } });
  expect(phone.select(getPlannedCheck)?.location).toEqual(getPolygonGeometry(area.geometry));
});

describe('the location', () => {
  const marker: MapFeature = {
    type: 'Feature',
    geometry: { type: 'Point', coordinates: [149.2, -35.2] },
    properties: { type: LocationFeatureType.POINT_OF_INTEREST },
  };
  const circle = initCircle([CENTRE.longitude, CENTRE.latitude], 200);
  const location = { centralCoordinate: CENTRE, flightAreaRadius: 200, featureCollection: [circle, marker] };
  const saved = buildMission({ id: 7 });
  const unplaced = { ...saved, location: saved.location && { ...saved.location, features: [] } };

  test.each([
    { typed: '120', button: 'OK', radius: 120 },
    { typed: '', button: 'OK', radius: 200 },
    { typed: '500', button: 'Cancel', radius: 200 },
  ])('typing the radius "$typed" and pressing $button', async ({ typed, button, radius }) => {
    const phone = await open(<LocationField />, { location });
    await tap('200m');
    await type('Custom radius in metres', typed);
    await tap(button);
    expect(phone.location()).toMatchObject({
      dirty: button === 'OK',
      featureCollection: [{ properties: { radiusMetres: radius } }, marker],
    });
  });

  test('a radius that is not a number cannot be confirmed, but a preset can be chosen instead', async () => {
    const phone = await open(<LocationField />, { location });
    await tap('200m');
    await type('Custom radius in metres', '1,200');
    await tap('OK');
    expect(screen.getByLabelText<HTMLInputElement>('Custom radius in metres').value).toBe('1,200');
    await tap('500m');
    await tap('OK');
    expect(phone.location()).toMatchObject({ featureCollection: [{ properties: { radiusMetres: 500 } }, marker] });
  });

  test('confirming the unchanged radius of a saved draft is not an edit', async () => {
    const features = [featureToLocationFeature(circle)];
    const phone = await open(<LocationField />, { location: { ...location, features }, draft: { missionId: 7 } });
    await tap('200m');
    await tap('OK');
    expect(phone.select(getEditedFields)).toEqual([]);
  });

  test('the radius of a locked draft cannot be changed', async () => {
    await open(<LocationField />, { location, isLocked: true });
    await tap('200m');
    expect(screen.queryByText('Set Flight Radius')).toBeNull();
  });

  const drawn = updateMissionLocation(CENTRE, 200, [circle]);
  test.each([
    { name: 'a saved draft', missionId: 7, change: drawn, savedOn: [7] },
    { name: 'a clone of the selected mission', missionId: null, change: drawn, savedOn: [] },
    { name: 'a locked draft', missionId: 7, isLocked: true, change: drawn, savedOn: [] },
    {
      name: 'a saved location',
      missionId: 7,
      change: updateBackendExistingLocation('Dam', CENTRE, circle, 4),
      savedOn: [],
    },
  ])(
    'leaving the map with $name sends the area at once to the missions $savedOn',
    async ({ missionId, isLocked, change, savedOn }) => {
      const phone = await open(<LocationField />, { mission: saved, isLocked, draft: { missionId } });
      await tap('Location');
      phone.put(change);
      act(() => phone.sent(navToMissionLocationView)[0]?.payload.params?.callback?.());
      const saves = phone.sent(updateMissionLocation).filter(({ payload }) => payload.shouldSaveToServer);
      expect(saves.map(({ payload }) => payload.missionId)).toEqual(savedOn);
    },
  );

  test('the GPS check gives up after five seconds, is tried again, and ends with the fix', async () => {
    const phone = await open(<LocationField />, { mission: unplaced, draft: { missionId: 7 } });
    const isWatching = () => phone.select(getLocationActiveStatus);
    phone.put(stopLocation());
    act(() => jest.advanceTimersByTime(4999));
    expect(isWatching()).toBe(true);
    act(() => jest.advanceTimersByTime(1));
    expect(isWatching()).toBe(false);

    await tap('GPS unavailable — tap to retry');
    expect(isWatching()).toBe(true);
    phone.put(storeCurrentLocation(FIX, Date.now()));
    expect(isWatching()).toBe(false);

    // The browser has no position of its own, so the stored one serves.
    await tap('Use current location');
    expect(phone.sent(updateMissionLocation)).toMatchObject([
      { payload: { centralCoordinate: CENTRE, flightAreaRadius: 50, missionId: 7, shouldSaveToServer: true } },
    ]);
  });

  test.each(['left', 'drawn'])('a position that comes after the user has %s sets nothing', async (what) => {
    let answer = () => {};
    jest.spyOn(position, 'current').mockReturnValue(
      new Promise((resolve) => {
        answer = () => resolve({ coords: FIX, timestamp: Date.now() });
      }),
    );
    const phone = await open(<LocationField />, { mission: unplaced, draft: { missionId: 7 } });
    phone.put(storeCurrentLocation(FIX, Date.now()));
    await tap('Use current location');
    if (what === 'left') phone.unmount();
    else phone.put(drawn);
    const before = phone.location();
    await act(async () => answer());
    expect(phone.location()).toBe(before);
  });
});
