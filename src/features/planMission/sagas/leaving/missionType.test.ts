import { takeEvery } from 'typed-redux-saga';
import { updateInstantMissionBasedOnStatus } from '@/features/instantMission/actions';
import { instantMissionRoot } from '@/features/instantMission/sagas/root';
import { getIsForInstantMission } from '@/features/missions/selectors/list';
import { getInstantMissionResult } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { MissionStatus, MissionType } from '@/features/missions/types';
import { setRouteBasedOnPermissions } from '@/features/organisations/actions';
import { Permissions, Roles } from '@/features/organisations/types';
import { buildDeviceEntry, buildMission, buildMissionResult, buildOrganisation } from '@/testing/builders';
import { signedIn, startApp } from '@/testing/startApp';
import { planMissionRoot } from '../root';

const PLANS = [Permissions.MISSION_ADD, Permissions.MISSION_SUBMIT];
const INSTANT = [Permissions.MISSION_INSTANT_MISSION];

const TYPES = {
  planned: MissionType.STANDARD,
  instant: MissionType.INSTANT_MISSION,
  backup: MissionType.ORVANE_BACKUP,
};

type User = { permissions: Permissions[]; isPilot: boolean; underWay?: keyof typeof TYPES; isFlownHere?: boolean };

const route = async ({ permissions, isPilot, underWay, isFlownHere }: User, lastChoice: boolean) => {
  const resumed: unknown[] = [];
  function* record() {
    yield* takeEvery(updateInstantMissionBasedOnStatus, (action) => resumed.push(action));
  }
  const status = underWay ? MissionStatus.FLYING : MissionStatus.READY_TO_FLY;
  const claim = { ...buildDeviceEntry(), status: 'SYNCED' as const };
  const result = buildMissionResult({ status, localPrimaryDeviceInfo: isFlownHere ? claim : undefined });
  const phone = await startApp([planMissionRoot, record], {
    ...signedIn,
    MissionListReducer: {
      orgSelected: 5,
      organisationList: [buildOrganisation({ permissions, roles: isPilot ? [Roles.PILOT] : [] })],
      missionList: [buildMission({ status, type: TYPES[underWay ?? 'planned'] })],
      isForInstantMission: lastChoice,
    },
    MissionResultsReducer: {
      missionResults: [result],
      instantMissionResult: isFlownHere ? { ...result, step: 'flying', nextStep: 'post_mission' } : undefined,
    },
  });
  phone.dispatch(setRouteBasedOnPermissions());
  if (!phone.select(getIsForInstantMission)) return 'list';
  return resumed.length > 0 ? 'resumed' : 'instant';
};

// The two results: the home screen if the list was chosen last, and if the instant mission was.
test.each<[User, string, string]>([
  [{ permissions: [], isPilot: true }, 'list', 'list'],
  [{ permissions: [], isPilot: true, underWay: 'instant' }, 'list', 'list'],
  [{ permissions: [], isPilot: true, underWay: 'instant', isFlownHere: true }, 'instant', 'instant'],
  [{ permissions: INSTANT, isPilot: false }, 'instant', 'instant'],
  [{ permissions: INSTANT, isPilot: true }, 'list', 'instant'],
  [{ permissions: INSTANT, isPilot: true, underWay: 'planned' }, 'list', 'list'],
  [{ permissions: INSTANT, isPilot: true, underWay: 'instant' }, 'resumed', 'resumed'],
  [{ permissions: [...PLANS, ...INSTANT], isPilot: false, underWay: 'planned' }, 'instant', 'instant'],
  [{ permissions: [...PLANS, ...INSTANT], isPilot: false, underWay: 'backup' }, 'instant', 'instant'],
  [{ permissions: PLANS, isPilot: false }, 'list', 'list'],
  [{ permissions: PLANS, isPilot: true }, 'list', 'instant'],
  [{ permissions: PLANS, isPilot: true, underWay: 'planned' }, 'list', 'list'],
  [{ permissions: PLANS, isPilot: true, underWay: 'instant' }, 'resumed', 'resumed'],
  [{ permissions: PLANS, isPilot: true, underWay: 'backup' }, 'list', 'list'],
  [{ permissions: PLANS, isPilot: true, underWay: 'backup', isFlownHere: true }, 'instant', 'instant'],
  [{ permissions: INSTANT, isPilot: false, underWay: 'backup' }, 'resumed', 'resumed'],
])('the home of %j is %s or %s', async (user, ...homes) => {
  expect([await route(user, false), await route(user, true)]).toEqual(homes);
});

const { READY_TO_FLY, ON_SITE, FLYING, DONE_FLYING } = MissionStatus;

// If the reply to a creation was lost, an empty mission stays on site, with a lower id than the one that is flown.
test.each([
  { statuses: [ON_SITE, ON_SITE], open: READY_TO_FLY, id: 2 },
  { statuses: [ON_SITE, FLYING], open: READY_TO_FLY, id: 2 },
  { statuses: [ON_SITE, DONE_FLYING, ON_SITE], open: READY_TO_FLY, id: 2 },
  { statuses: [FLYING, ON_SITE], open: READY_TO_FLY, id: 1 },
  { statuses: [ON_SITE], open: FLYING, id: undefined },
])(
  'instant missions that are $statuses, with an open mission that is $open: number $id is resumed',
  async ({ statuses, open, id }) => {
    const missions = statuses.map((status, index) => ({ id: index + 1, status }));
    const planned = { id: 7, status: open };
    const claim = { ...buildDeviceEntry(), status: 'SYNCED' as const };
    const phone = await startApp([planMissionRoot, instantMissionRoot], {
      ...signedIn,
      MissionListReducer: {
        orgSelected: 5,
        organisationList: [buildOrganisation({ permissions: INSTANT, roles: [Roles.PILOT] })],
        missionList: [
          ...missions.map((fields) => buildMission({ ...fields, type: MissionType.INSTANT_MISSION })),
          buildMission(planned),
        ],
      },
      MissionResultsReducer: {
        missionResults: [
          ...missions.map((fields) => buildMissionResult(fields)),
          buildMissionResult({ ...planned, localPrimaryDeviceInfo: claim }),
        ],
      },
      MissionSelectionReducer: { currentMissionId: 7 },
    });
    phone.dispatch(setRouteBasedOnPermissions());
    expect([phone.select(getInstantMissionResult)?.id, phone.select(getCurrentMissionId)]).toEqual([id, 7]);
  },
);
