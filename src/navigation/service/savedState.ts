import { findFocusedRoute, type NavigationState, type PartialState } from '@react-navigation/native';
import { sessionPart } from '@/core/session';
import { config } from '@/platform/config';
import { keyValue } from '@/platform/keyValue';
import { fixNavigationState } from './fixNavigationState';
import type { LoginStackParams, MainStackParams, RootStackParams } from './routes';

export type StartState = PartialState<NavigationState>;

export const NAVIGATION_PERSISTENCE_KEY = `ORVANE_NAVIGATION_${config.environment}_${config.BUILD_ENVIRONMENT}`;

const stateOf = (stack: keyof RootStackParams, names: string[]): StartState => ({
  index: 0,
  routes: [{ name: stack, state: { index: names.length - 1, routes: names.map((name) => ({ name })) } }],
});

/** The stack with these screens, the last one in front. */
export const mainStackWith = (...names: (keyof MainStackParams)[]) => stateOf('mainStack', names);
const loginStackWith = (...names: (keyof LoginStackParams)[]) => stateOf('loginStack', names);

export const HOME_STATE = mainStackWith('home');
export const LOGIN_STATE = loginStackWith('loginMain');
/** The login screen, covered by the one that waits for the sign-in page. */
export const WAITING_STATE = loginStackWith('loginMain', 'awaitAuthentication');

/** Keys of the routes whose screens are failing. */
const avoided = sessionPart(() => new Set<string>());

// The saved place is only a convenience, so a failure to store it is ignored.

export const forgetNavigationState = () => keyValue.remove(NAVIGATION_PERSISTENCE_KEY).catch(() => {});

export const saveNavigationState = async (state: StartState | NavigationState | undefined) => {
  try {
    if (state && avoided().has(findFocusedRoute(state)?.key ?? '')) await forgetNavigationState();
    else await keyValue.set(NAVIGATION_PERSISTENCE_KEY, JSON.stringify(state));
  } catch {}
};

/** Keeps the app from starting on this route until the returned function is called. */
export const avoidAtStart = (key: string) => {
  avoided().add(key);
  forgetNavigationState();
  return () => {
    avoided().delete(key);
  };
};

export const readNavigationState = async () => {
  try {
    const text = await keyValue.get(NAVIGATION_PERSISTENCE_KEY);
    return text ? fixNavigationState(JSON.parse(text)) : undefined;
  } catch {
    return undefined;
  }
};
