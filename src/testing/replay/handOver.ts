import { call, takeEvery, takeLeading } from 'typed-redux-saga';
import { loginUserSuccess, logoutUser, updateLastLoginUser } from '@/features/login/actions';
import { isLogoutInProgress } from '@/features/login/rules/logoutProgress';
import { logoutUserActions } from '@/features/login/sagas/logout/logoutUserActions';
import { lastLoginUserVerify } from '@/features/login/sagas/signIn/lastLoginUserVerify';
import { changeOrganisation, refreshMissionList, updateOrganisations } from '@/features/missions/actions/list';
import { oidc } from '@/platform/oidc';
import { stateFiles } from '@/platform/stateFiles';
import { changesFileOf } from '@/store/files/storedFile';
import { rootKey, sliceKeys } from '@/store/storedKeys';
import { buildOrganisation, DEVICE_ID } from '../builders';
import { LIST } from '../missionRoutes';
import { signedIn } from '../startApp';
import type { Phone } from './phone';
import type { Random } from './random';

const FIRST = signedIn.AuthReducer.user;
const SECOND = { ...FIRST, id: 12, firstName: 'Ben', email: 'ben@example.com' };

/**
 * Recognises the first person's work: by the names that the crews of the replays give, and by the ids of their
 * missions, which begin at 1001.
 */
const WORK = /(plan|mission|maintenance|name) \d|photo-\d|[:,[/="]10\d\d[,}\]/&"]/;
const holdsWork = (value: unknown) => WORK.test(typeof value === 'string' ? value : JSON.stringify(value));

/** Runs the logout, and the part of a sign-in that follows after the server has named the person. */
export function* handOverRoot() {
  yield* takeLeading(logoutUser, logoutUserActions);
  yield* takeEvery(loginUserSuccess, function* ({ payload }) {
    yield* call(lastLoginUserVerify, payload.user);
  });
}

/**
 * Hands the phone to another person while replies are under way, after a logout or, as when a session has run out,
 * without one. Returns what is stored or sent of the first person's work afterwards.
 */
export const handOver = async ({ chance }: Random, phone: Phone) => {
  const faults = new Set<string>();
  const { server } = phone.network;
  jest.spyOn(oidc, 'endSession').mockResolvedValue();
  phone.spare();
  phone.network.isCalm = chance(0.7);
  phone.dispatch(updateLastLoginUser(FIRST));
  const before = server.calls.length;
  server.on(LIST, []);
  const look = () => {
    for (const [slice, state] of Object.entries(phone.state()))
      if (holdsWork(state)) faults.add(`the first person's work in ${slice}`);
  };

  if (chance(0.7)) phone.dispatch(logoutUser(undefined, true));
  await phone.settle();
  while (isLogoutInProgress() && phone.goOn()) await phone.settle();
  phone.dispatch(loginUserSuccess(SECOND));
  // The second person is in the same organisation, so that no work is ignored just because it belongs to another one.
  phone.dispatch(updateOrganisations([buildOrganisation()], DEVICE_ID));
  phone.dispatch(changeOrganisation(5, null));
  await phone.runOut(look);
  phone.calmDown();
  phone.dispatch(refreshMissionList());
  await phone.runOut(look);

  for (const { name, query, body } of server.calls.slice(before))
    if (holdsWork([name, String(query), body])) faults.add(`sent for the first person: ${name.replace(/\d+/g, '*')}`);
  for (const name of [rootKey, ...sliceKeys].flatMap(({ name }) => [name, changesFileOf(name)]))
    if (await stateFiles.read(name, holdsWork)) faults.add(`the first person's work in the file ${name}`);
  return [...faults];
};
