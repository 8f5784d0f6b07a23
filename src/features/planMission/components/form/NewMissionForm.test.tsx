import type { Action } from '@reduxjs/toolkit';
import { act, render, screen } from '@testing-library/react';
import { takeEvery } from 'typed-redux-saga';
import { updateAirspaceCheckResult } from '@/features/airspace/actions';
import { getPlannedCheck } from '@/features/airspace/selectors';
import { storeAttachment, updateAttachmentDetails } from '@/features/attachments/actions';
import { getAllPendingMissionDetailsAttachments, getAttachmentList } from '@/features/attachments/selectors';
import { AttachmentDetailsStatus, type StoredAttachment, StoredAttachmentStatus } from '@/features/attachments/types';
import { storeCurrentLocation } from '@/features/device/actions';
import { updateMissionResponses } from '@/features/documentation/actions';
import { getMissionResponses } from '@/features/documentation/selectors';
import { setHasMissingMission } from '@/features/missions/actions/copies';
import { switchToInstantMission, switchToStandardMission, updateSingleMission } from '@/features/missions/actions/list';
import { getMissionResultById } from '@/features/missions/selectors/results';
import {
  type DisplayableMission,
  MissionMessageType,
  type MissionResult,
  MissionStatus,
} from '@/features/missions/types';
import type { Organisation } from '@/features/organisations/types';
import { alerts } from '@/platform/alerts';
import { position } from '@/platform/position';
import type { PositionCoordinates } from '@/platform/position/types';
import { getPlanMissionState } from '@/store/rootState';
import {
  buildApproval,
  buildCraft,
  buildFormResponse,
  buildMessage,
  buildMission,
  buildMissionResult,
  buildOrganisation,
  buildPerson,
} from '@/testing/builders';
import { buildMember, buildPlanningDetails, COMMANDER } from '@/testing/buildPlanningDetails';
import { tap } from '@/testing/flightScreens';
import { OnPhone } from '@/testing/screens';
import { signedIn, startApp } from '@/testing/startApp';
import { clearUpCurrentPlanningDetails, forceUpdateRpas } from '../../actions/draft';
import { navToMissionLocationView } from '../../actions/navigation';
import { updateMissionPlanningError } from '../../actions/organisation';
import { clearOrgRegisterStatuses, initiateFetchRegisterStatuses } from '../../actions/registers';
import { createNewMission, removeDraftMission, updateDraftMissionWorkflow } from '../../actions/saving';
import { PRE_SUBMIT } from '../../rules/presubmit';
import { getCurrentDraftLockStatus, getNewMissionDetails, getNewMissionLocation } from '../../selectors';
import {
  ApprovalStatus,
  INITIAL_NEW_MISSION_DETAILS,
  INITIAL_NEW_MISSION_LOCATION,
  type NewMissionDetails,
  type PlanField,
  type PlanMissionState,
} from '../../types';
import { FormStateProvider } from './formState';
import { NewMissionForm } from './NewMissionForm';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useIsFocused: () => true,
}));

const PLANNING = buildPlanningDetails({
  personnel: [{ ...buildMember(buildPerson().id, 'Ann', 'Lee'), roles: ['PILOT'] }],
  aircrafts: [buildCraft({ id: 21 }), buildCraft({ id: 22 })],
  missionWorkflows: [1, 2, 3].map((workflowId) => ({
    id: 10 + workflowId,
    workflowId,
    workflowName: `Workflow ${workflowId}`,
    expired: false,
    delegatedAuthority: null,
    ...(workflowId === 3 && { delegatedAuthorityId: 81 }),
  })),
});

const ORGANISATION = buildOrganisation({
  permissions: ['MISSION_ADD', 'MISSION_SUBMIT'],
  settings: {
    defaultMissionWorkflowId: 1,
    defaultOperationTypeId: 3,
    defaultMaximumHeight: 120,
    instantMissionWorkflowId: 2,
    instantMissionWorkflowValid: true,
  },
} as Partial<Organisation>);

const WHOLE = { name: 'Dam survey', missionWorkflowVersionId: 12, missionTypeId: 4, maximumHeight: 60, craftIds: [21] };

const open = async (
  draft: Partial<NewMissionDetails>,
  mission?: DisplayableMission,
  plan: Partial<PlanMissionState> = {},
) => {
  const actions: Action[] = [];
  function* record() {
    yield* takeEvery('*', (action) => actions.push(action));
  }
  const phone = await startApp([record], {
    ...signedIn,
    NativeCapabilitiesReducer: { isConnected: true },
    MissionListReducer: { organisationList: [ORGANISATION], orgSelected: 5, missionList: mission ? [mission] : [] },
    MissionSelectionReducer: { currentMissionId: mission?.id ?? null },
    PlanMissionReducer: {
      missionPlanningDetails: [PLANNING],
      newMissionLocation: { ...INITIAL_NEW_MISSION_LOCATION, centralCoordinate: { longitude: 149.1, latitude: -35.3 } },
      newMissionDetails: {
        ...INITIAL_NEW_MISSION_DETAILS,
        ...{ organisationId: 5, unsavedMissionId: 'u', missionDate: '2099-01-01T00:00:00Z' },
        ...draft,
      },
      ...plan,
    },
  });
  await act(async () => {
    render(
      <OnPhone store={phone.store}>
        <FormStateProvider>
          <NewMissionForm isFromAirspaceCheck={false} />
        </FormStateProvider>
      </OnPhone>,
    );
  });
  return {
    ...phone,
    put: (action: Action) => act(async () => void phone.dispatch(action)),
    draft: () => phone.select(getNewMissionDetails),
    count: ({ type }: { type: string }) => actions.filter((action) => action.type === type).length,
  };
};

let alerted: jest.SpyInstance;
const alertTitles = () => alerted.mock.calls.map(([title]) => title);
beforeEach(() => {
  alerted = jest.spyOn(alerts, 'show').mockResolvedValue('OK');
});
afterEach(() => jest.restoreAllMocks());

test.each([
  [{}, { missionWorkflowVersionId: 11, missionTypeId: 3, maximumHeight: 120 }],
  [{ missionTypeId: 4 }, { missionWorkflowVersionId: 11, missionTypeId: 4, maximumHeight: 120 }],
  [WHOLE, WHOLE],
])('on opening %j the defaults fill only what is empty', async (draft, filled) => {
  const phone = await open(draft);
  expect(phone.draft()).toMatchObject({ ...filled, missionCrew: [{ missionRoleId: COMMANDER.id }] });
});

test('nothing that the form does by itself counts as an edit', async () => {
  const mission = buildMission({ status: MissionStatus.DRAFT });
  const phone = await open({ missionId: 1 }, mission, { newMissionLocation: INITIAL_NEW_MISSION_LOCATION });
  window.device.position.set({ latitude: -35.2, longitude: 149.2 });
  await phone.put(
    storeCurrentLocation({ latitude: -35.2, longitude: 149.2, accuracy: 5 } as PositionCoordinates, Date.now()),
  );
  const { editedFields, filledInFields } = getPlanMissionState(phone.store.getState());
  expect([editedFields, filledInFields]).toEqual([[], expect.arrayContaining(['location'])]);
});

test('opening the form keeps a second role that the office has given the pilot in command', async () => {
  const missionCrew = [99, COMMANDER.id].map((missionRoleId) => ({ personId: buildPerson().id, missionRoleId }));
  const phone = await open({ ...WHOLE, missionCrew });
  expect(phone.draft().missionCrew).toEqual(missionCrew);
  expect(screen.getByText(COMMANDER.name)).toBeTruthy();
});

test.each([ApprovalStatus.PENDING, ApprovalStatus.BEING_REVIEWED])(
  'a draft that is %s opens locked and is not written to',
  async (status) => {
    const latestApproval = { status } as NonNullable<DisplayableMission['latestApproval']>;
    const mission = buildMission({ status: MissionStatus.DRAFT, latestApproval, approvals: [latestApproval] });
    const phone = await open({ missionId: 1, name: 'Dam survey' }, mission);
    expect(phone.select(getCurrentDraftLockStatus)).toBe(true);
    expect(phone.draft()).toMatchObject({ missionCrew: [], missionTypeId: INITIAL_NEW_MISSION_DETAILS.missionTypeId });
  },
);

test.each([
  ['where the phone is now', { latitude: -35.2, longitude: 149.2 }, 149.2],
  ['at the last known position if there is no new one', null, 149.1],
])('a new plan is placed %s', async (_, now, longitude) => {
  if (now) window.device.position.set(now);
  else jest.spyOn(position, 'current').mockRejectedValue({ code: 2, message: 'No fix' });
  const phone = await open({});
  const lastSite = { longitude: 149.1, latitude: -35.3, accuracy: 5 } as PositionCoordinates;
  await phone.put(storeCurrentLocation(lastSite, Date.now() - 600_000));
  await phone.put(clearUpCurrentPlanningDetails(5));
  await act(async () => {});
  expect(phone.select(getNewMissionLocation).centralCoordinate?.longitude).toBe(longitude);
  expect(screen.getByText('50m')).toBeTruthy();
});

test('pressing the selected mission type does nothing, pressing the other one switches', async () => {
  const phone = await open(WHOLE);
  await tap('Standard Mission', 'Instant Mission');
  expect([switchToStandardMission, switchToInstantMission].map(phone.count)).toEqual([0, 1]);
});

test('the register statuses are fetched when the plan opens, and again when its RPAs change', async () => {
  const phone = await open({ ...WHOLE, missionWorkflowVersionId: 13 });
  expect(phone.count(initiateFetchRegisterStatuses)).toBe(1);
  await phone.put(forceUpdateRpas([22]));
  expect(phone.count(initiateFetchRegisterStatuses)).toBe(2);
});

test.each<[Partial<NewMissionDetails>, number[], string[]]>([
  [{}, [1, 0], []],
  [{ missionId: 1 }, [0, 1], []],
  [{ name: 'Da' }, [0, 0], ['We need a few more details']],
  [{ missionDate: '2020-01-01T00:00:00Z' }, [0, 0], ['The Planned Mission Is Overdue']],
])('pressing "Fly" with %j keeps the register statuses', async (draft, saves, told) => {
  const phone = await open({ ...WHOLE, ...draft });
  await phone.put(updateAirspaceCheckResult(null, phone.select(getPlannedCheck)));
  await tap('Fly');
  expect([createNewMission, updateDraftMissionWorkflow].map(phone.count)).toEqual(saves);
  expect(alertTitles()).toEqual(told);
  expect(phone.count(clearOrgRegisterStatuses)).toBe(0);
});

test('the map to which an overdue plan leads writes the time that is picked there to the plan', async () => {
  const phone = await open({ ...WHOLE, missionDate: '2020-01-01T00:00:00Z' }, undefined, { ruleset: 'EXCLUDED' });
  await phone.put(updateAirspaceCheckResult(null, phone.select(getPlannedCheck)));
  const dispatch = jest.spyOn(phone.store, 'dispatch');
  await tap('Fly');
  act(() => alerted.mock.lastCall?.[2][0].onPress());
  expect(
    dispatch.mock.calls.map(([action]) => action).find(navToMissionLocationView.match)?.payload.params,
  ).toMatchObject({
    previousRouteName: 'planMission',
  });
});

const fields = { formResponses: { code: 'NotNull' } };
test.each([
  [{ fields }, ["Error in Mission's Form"]],
  [{ data: { error: { fields } } }, ["Error in Mission's Form"]],
  [{ status: 502 }, []],
])('after the refusal %j the form says %j', async (failure, told) => {
  const phone = await open(WHOLE);
  await phone.put(updateMissionPlanningError(JSON.stringify(failure)));
  expect(alertTitles()).toEqual(told);
});

test.each<[string, PlanField[], boolean]>([
  ['as it was submitted', [], true],
  ['with edits that were kept over a restart', ['name'], false],
])('a submitted draft that is opened %s: locked %s', async (_, editedFields, isLocked) => {
  const latestApproval = buildApproval({ status: ApprovalStatus.PENDING });
  const phone = await open({ ...WHOLE, missionId: 1 }, buildMission({ latestApproval }), { editedFields });
  expect(phone.select(getCurrentDraftLockStatus)).toBe(isLocked);
});

test('a draft that others submit while the question about deleting it is open is not deleted', async () => {
  const availableActions = { canEdit: true, canDelete: true, canCancel: false, canComplete: false };
  const mission = buildMission({ status: MissionStatus.DRAFT, availableActions });
  const phone = await open({ ...WHOLE, missionId: 1 }, mission);
  await tap('Delete Draft');
  const [, , [, confirm]] = alerted.mock.calls[0];
  const latestApproval = buildApproval({ status: ApprovalStatus.PENDING });
  await phone.put(updateSingleMission({ ...mission, latestApproval }));
  confirm.onPress();
  expect(phone.count(removeDraftMission)).toBe(0);
  expect(alertTitles()).toEqual(['This Draft Will Be Deleted', 'The Mission Has Changed']);
});

test("a plan whose mission was removed from the server keeps all of the crew's work under a new id", async () => {
  const mission = buildMission({ status: MissionStatus.DRAFT });
  const phone = await open({ ...WHOLE, missionId: 1 }, mission);
  const { REQUIRES_UPLOADING, SYNCED } = StoredAttachmentStatus;
  const file = (name: string, fields: Partial<StoredAttachment>) =>
    ({ name, path: name, unsavedId: name, entityType: 'Mission', entityId: 1, ...fields }) as StoredAttachment;
  const others = [file('office', { id: 8, unsavedId: null, status: SYNCED }), file('other', { entityId: 2 })];
  const own = [
    file('waiting', { id: null, description: '1', status: REQUIRES_UPLOADING }),
    file('sent', { id: 7, status: SYNCED }),
  ];
  await phone.put(storeAttachment([...own, ...others]));
  await phone.put(updateAttachmentDetails(1, 7, null, 'sent', AttachmentDetailsStatus.REQUIRES_UPDATE));
  const answer = (formId: number) =>
    buildFormResponse({ formId, step: PRE_SUBMIT, requiringEntityType: 'MissionApproval', requiringEntityId: 3 });
  await phone.put(updateMissionResponses(1, MissionStatus.DRAFT, { formResponses: [answer(62)] } as never));
  const kept = buildMissionResult({
    approvals: [buildApproval({ id: 3, authorityWorkflowVersionId: 82 })],
    formResponses: { [PRE_SUBMIT]: [answer(61)] },
    noticeAcknowledgementList: [{ noticeId: 5, missionId: 1 }] as MissionResult['noticeAcknowledgementList'],
    discussions: [buildMessage(), buildMessage({ body: 'Unsent', status: MissionMessageType.REQUIRES_UPLOADING })],
  });
  const notam = { id: 'C12/26', location: 'YSSY', fir: 'YMMM' };
  await phone.put(setHasMissingMission(true, kept, { ...mission, notams: [{ ...notam, completeMessage: 'CRANE' }] }));
  screen.getByText('Mission not in draft anymore');
  await tap('Save');

  const { missionId } = phone.draft();
  expect(phone.draft()).toMatchObject({ ...WHOLE, missionId: expect.any(String), notams: [notam] });
  expect(phone.select((state) => getMissionResultById(state, missionId))).toMatchObject({
    formResponses: {
      [PRE_SUBMIT]: [61, 62].map((id) => ({ localId: `pre-submit-AuthorityWorkflowVersion-82-${id}` })),
    },
    noticeAcknowledgementList: [{ noticeId: 5, missionId }],
    discussions: [{ body: 'Unsent', missionId }],
  });
  const waits = { id: null, entityId: missionId, description: null, status: REQUIRES_UPLOADING };
  expect(phone.select(getAttachmentList)).toMatchObject([waits, waits, ...others]);
  expect(phone.select(getAllPendingMissionDetailsAttachments)).toEqual([]);
  expect(phone.select(getMissionResponses)).toEqual([]);
});

test('clearing a plan whose mission has been removed deletes its unsent files, and no others', async () => {
  const mission = buildMission({ status: MissionStatus.DRAFT });
  const phone = await open({ ...WHOLE, missionId: 1 }, mission);
  const waiting = { id: null, entityType: 'Mission', status: StoredAttachmentStatus.REQUIRES_UPLOADING };
  const files = [1, 2].map((entityId) => ({ ...waiting, entityId, unsavedId: `${entityId}`, path: `${entityId}` }));
  await phone.put(storeAttachment(files as StoredAttachment[]));
  await phone.put(updateAttachmentDetails(1, 7, null, 'sent', AttachmentDetailsStatus.REQUIRES_UPDATE));
  await phone.put(setHasMissingMission(true, buildMissionResult(), mission));
  await tap('Clear');

  expect(phone.select(getAttachmentList)).toMatchObject([{ entityId: 2 }]);
  expect(phone.select(getAllPendingMissionDetailsAttachments)).toEqual([]);
  expect(phone.draft()).toMatchObject({ missionId: null, name: INITIAL_NEW_MISSION_DETAILS.name });
});
