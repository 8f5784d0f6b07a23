import { all, call, join, put, select, spawn, take } from 'typed-redux-saga';
import { CustomErrorName } from '@/core/constants/errorNames';
import { DRAFT_AGAIN, STATUS_PRIORITY } from '@/core/constants/missions';
import { logException } from '@/core/logging';
import {
  setAsyncState,
  startMissionResultsMissionSyncing,
  stopMissionResultsMissionSyncing,
} from '@/features/asyncState/actions';
import { getDeviceUniqueId, getNetworkConnected } from '@/features/device/selectors';
import {
  isBeingFetched,
  startFetchServerDocumentation,
} from '@/features/documentation/sagas/startFetchServerDocumentation';
import {
  getDocumentationQuestion,
  getIsDocumentationUpToDate,
  getServerDocumentation,
} from '@/features/documentation/selectors';
import { updateInstantMissionBasedOnStatus } from '@/features/instantMission/actions';
import { getFlownMissionKind } from '@/features/instantMission/selectors';
import { maybeBackupData } from '@/features/missionSync/sagas/backups/maybeBackupData';
import { syncAndReport } from '@/features/missionSync/sagas/runs/syncAndReport';
import { insertMission } from '@/features/missions/actions/copies';
import {
  changeOrganisation,
  type showMissionDetails,
  updateIsForInstantMission,
} from '@/features/missions/actions/list';
import { changeCurrentMissionNotInListFlag } from '@/features/missions/actions/run';
import { isServerId } from '@/features/missions/rules/ids';
import { getMissionsFlownHere } from '@/features/missions/selectors/inProgress';
import { getMissionById, getSelectedOrg } from '@/features/missions/selectors/list';
import { getMissionResultById, getResultsInTheAir } from '@/features/missions/selectors/results';
import { getCurrentMissionId } from '@/features/missions/selectors/selection';
import { MissionStatus } from '@/features/missions/types';
import { syncOrgOfOpenedMission } from '@/features/organisations/sagas/current/syncOrgOfOpenedMission';
import { navToNewMissionView } from '@/features/planMission/actions/navigation';
import { getFromCreateNewMission } from '@/features/planMission/selectors';
import { getIsAutoSync } from '@/features/settings/selectors';
import { getCurrentRoute, goBack, navigate } from '@/navigation/service/navigation';
import { alerts } from '@/platform/alerts';
import type { RootState } from '@/store/rootState';
import { withLogoutRace } from '@/store/sagas/withLogoutRace';
import { getOpensAsInstantMission } from '../selectors';

/** The titles and texts of the messages for a mission that cannot be opened. */
const OBSTACLES = {
  offline: [
    'Mission Documentation Not Available',
    'A network connection is required to download the mission documentation before the mission can be flown. After this the network is not required.',
  ],
  downloadTimeout: [
    'Mission Documentation Download Timeout',
    'Please check the network connection. An initial download is required to fly the mission. After this the network is not required.',
  ],
  downloadFailed: [
    'Mission Documentation Download Failed',
    'There was an error fetching the mission documentation. Please try it later.',
  ],
  draftAgain: [DRAFT_AGAIN.title, DRAFT_AGAIN.text],
  otherFlown: ['Please complete flying mission!', ''],
} as const;

const isNamed = (failure: unknown, name: string) => failure instanceof Error && failure.name === name;

function* selectOrganisation(orgId: number) {
  const selected = yield* select(getSelectedOrg);
  if (orgId === selected) return;
  yield* put(changeOrganisation(orgId, selected));
  try {
    yield* call(syncOrgOfOpenedMission, orgId);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doShowMission - syncOrgOfOpenedMission');
  }
}

function* hasDocumentation(missionId: number) {
  return Boolean((yield* select(getServerDocumentation))[missionId]);
}

function* downloadDocumentation(missionId: number) {
  // When a mission is created, that process downloads the documentation itself.
  if (yield* select(getFromCreateNewMission)) return undefined;
  try {
    yield* call(startFetchServerDocumentation, missionId);
  } catch (failure) {
    yield* call(logException, failure, 'SAGA:doShowMission - documentation');
    if (yield* call(hasDocumentation, missionId)) return undefined;
    return isNamed(failure, CustomErrorName.TIMEOUT) ? OBSTACLES.downloadTimeout : OBSTACLES.downloadFailed;
  }
  return undefined;
}

/**
 * Downloads the documentation if it is missing. Returns the obstacle if that fails: without documentation, every
 * checklist would count as done.
 */
function* ensureDocumentation(missionId: number) {
  if (yield* call(hasDocumentation, missionId)) return undefined;
  return (yield* select(getNetworkConnected)) ? yield* call(downloadDocumentation, missionId) : OBSTACLES.offline;
}

function* renewForms(missionId: number) {
  // Wait for a running request first: it was made for the mission as it was before the sync.
  while (isBeingFetched(missionId, yield* select(getDocumentationQuestion, missionId))) yield* take(setAsyncState);
  const isKnown = yield* select(getIsDocumentationUpToDate, missionId);
  if (!isKnown) yield* call(startFetchServerDocumentation, missionId, true);
}

/**
 * Fetches what the office or another device has changed in the mission. Returns after the sync, while the forms are
 * still being updated in the background.
 */
function* bringUpToDate(missionId: number) {
  if (yield* call(hasDocumentation, missionId))
    yield* spawn(withLogoutRace(startFetchServerDocumentation), missionId, true);
  // The backup comes first, so that it contains the state before the server's copy arrives.
  yield* all([call(maybeBackupData), call(syncAndReport, missionId)]);
  yield* spawn(withLogoutRace(renewForms), missionId);
}

function* closeOpener() {
  yield* put(navToNewMissionView()); // ends the saving state of a plan
  yield* call(goBack);
}

function* resumeInstantMission(missionId: number) {
  const result = yield* select(getMissionResultById, missionId);
  if (result && STATUS_PRIORITY.STARTED.includes(result.status))
    yield* put(updateInstantMissionBasedOnStatus(missionId));
  yield* put(updateIsForInstantMission(true));
  navigate('home');
}

/** Creates the working copy if there is none yet, for example for a mission that was opened from a notification. */
function* ensureWorkingCopy(missionId: number) {
  const mission = yield* select(getMissionById, missionId);
  if (mission && !(yield* select(getMissionResultById, missionId)))
    yield* put(insertMission(mission, (yield* select(getDeviceUniqueId)) ?? ''));
}

const getOpeningObstacle = (state: RootState, missionId: number) => {
  if (getMissionResultById(state, missionId)?.status === MissionStatus.DRAFT) return OBSTACLES.draftAgain;
  const isFlown = getMissionsFlownHere(state).some(({ mission }) => mission.id === missionId);
  const isOtherFlown = !isFlown && getFlownMissionKind(state) === 'planned';
  // An instant mission replaces the home screen, from which the crew returns to a planned mission that it flies.
  return isOtherFlown && getOpensAsInstantMission(state, missionId) ? OBSTACLES.otherFlown : undefined;
};

function* openServerMission(missionId: number, orgId: number, replace: boolean) {
  const askedOn = getCurrentRoute()?.key;
  yield* call(selectOrganisation, orgId);
  yield* call(ensureWorkingCopy, missionId);
  const mayUpdate = (yield* select(getNetworkConnected)) && (yield* select(getIsAutoSync));
  const update = mayUpdate ? yield* spawn(withLogoutRace(bringUpToDate), missionId) : undefined;
  const documentationObstacle = yield* call(ensureDocumentation, missionId);
  const isInTheAir = (yield* select(getResultsInTheAir)).some(({ id }) => id === missionId);
  // An instant mission continues as a separate copy, which later syncs do not update. So wait for this sync.
  if (update && !isInTheAir && (yield* select(getOpensAsInstantMission, missionId))) yield* join(update);
  // The user has opened another mission in the meantime.
  if ((yield* select(getCurrentMissionId)) !== missionId) return;
  // The user has gone to another screen in the meantime.
  if (getCurrentRoute()?.key !== askedOn) return;
  // The user has selected another organisation in the meantime, whose rules would apply to the flight.
  if ((yield* select(getSelectedOrg)) !== orgId) return;
  const obstacle = documentationObstacle ?? (yield* select(getOpeningObstacle, missionId));
  if (obstacle) {
    alerts.show(obstacle[0], obstacle[1]);
    return;
  }
  if (replace) yield* call(closeOpener);
  if (yield* select(getOpensAsInstantMission, missionId)) yield* call(resumeInstantMission, missionId);
  else if (replace || getCurrentRoute()?.name !== 'missionDetail') navigate('missionDetail', { missionId });
}

export function* doShowMission({ payload: { missionId, orgId, replace } }: ReturnType<typeof showMissionDetails>) {
  yield* put(changeCurrentMissionNotInListFlag(false));
  if (!isServerId(missionId)) {
    yield* call(selectOrganisation, orgId);
    if (replace) yield* call(closeOpener);
    navigate('missionDetail');
    return;
  }
  yield* put(startMissionResultsMissionSyncing());
  try {
    yield* call(openServerMission, missionId, orgId, replace);
  } finally {
    yield* put(stopMissionResultsMissionSyncing());
  }
}
