import {
  CommonActions,
  createNavigationContainerRef,
  type NavigationState,
  type ParamListBase,
  type PartialState,
  StackActions,
} from '@react-navigation/native';
import { AerowyndError } from '@/core/errors';
import { logException } from '@/core/logging';
import { type ScreenName, type ScreenParams, stackOf } from './routes';
import { forgetNavigationState, HOME_STATE, type StartState } from './savedState';

export const navigationRef = createNavigationContainerRef<ParamListBase>();

export const getNavigationState = () => (navigationRef.isReady() ? (navigationRef.getRootState() ?? null) : null);

type AnyState = NavigationState | PartialState<NavigationState>;

const canGoBackIn = (state: AnyState | undefined): boolean => {
  if (!state) return false;
  const index = state.index ?? 0;
  return index > 0 || canGoBackIn(state.routes[index]?.state);
};

/**
 * The state in which only the screens with these names stay open, or a new home screen if none is open. Lists stay where
 * they were scrolled to.
 */
const toHome = (root: NavigationState, names = ['home']): NavigationState | StartState => {
  const stack = root.routes.find(({ name }) => name === 'mainStack');
  const open = stack?.state?.routes.filter(({ name }) => names.includes(name)) ?? [];
  if (!stack || open[0]?.name !== 'home') return HOME_STATE;
  const routes = open.map((route) => ({ ...route, params: { openedAt: Date.now() } }));
  const state = { ...stack.state, index: routes.length - 1, routes };
  return { ...root, index: 0, routes: [{ ...stack, state }] } as NavigationState;
};

type Navigate = <Name extends ScreenName>(
  screen: Name,
  ...params: undefined extends ScreenParams[Name] ? [params?: ScreenParams[Name]] : [params: ScreenParams[Name]]
) => void;

/** Opens a screen on top of the stack that owns it, from anywhere. Never throws. */
export const navigate: Navigate = (screen, ...[params]) => {
  try {
    const root = getNavigationState();
    if (!root) throw new AerowyndError('navigationRef is not ready');
    if (screen === 'home') {
      navigationRef.reset(toHome(root));
      return;
    }
    const stack = stackOf(screen);
    const key = stack && root.routes.find(({ name }) => name === stack)?.state?.key;
    if (key && !root.stale) navigationRef.dispatch({ ...StackActions.push(screen, params), target: key });
    else if (stack) navigationRef.dispatch(CommonActions.navigate(stack, { screen, params }));
    else navigationRef.dispatch(CommonActions.navigate(screen, params));
  } catch (failure) {
    logException(failure, 'NAVIGATION_ERROR on navigate');
  }
};

/**
 * Goes back to the mission list if it is open above the home screen, otherwise to the home screen. This also closes the
 * mission's screen: while that is open, no other mission is synced.
 */
export const backToMissionList = () => {
  const root = getNavigationState();
  if (root) navigationRef.reset(toHome(root, ['home', 'missionList']));
};

/** Goes back to a screen that is open. If it is not, it replaces the current one. */
export const backTo: Navigate = (screen, ...[params]) => {
  if (navigationRef.isReady()) navigationRef.dispatch(StackActions.popTo(screen, params));
};

const goHome = (state: ReturnType<typeof toHome> = HOME_STATE) => {
  forgetNavigationState();
  navigationRef.reset(state);
};

/** Goes back, or to the home screen if there is nothing to go back to. */
export const goBack = () => {
  const root = getNavigationState();
  if (!root) return;
  try {
    const [only, ...others] = root.routes;
    if (navigationRef.canGoBack()) {
      navigationRef.goBack();
    } else if (!canGoBackIn(root)) {
      goHome(toHome(root));
    } else {
      const nested = only?.state;
      const index = (nested?.index ?? 0) - 1;
      if (others.length === 0 && root.index === 0 && nested?.routes[index]) {
        forgetNavigationState();
        const state = { ...nested, index, routes: nested.routes.slice(0, index + 1) } as StartState;
        navigationRef.reset({ ...root, routes: [{ ...only, state }] } as NavigationState);
      } else {
        navigationRef.dispatch(CommonActions.goBack());
      }
    }
  } catch (failure) {
    logException(failure, 'NAVIGATION_ERROR on goBack');
    goHome();
  }
};

export const reset = ({ index, routes }: StartState) => {
  if (navigationRef.isReady()) navigationRef.reset({ index, routes });
};

export const canGoBack = () => canGoBackIn(getNavigationState() ?? undefined);
export const getCurrentRoute = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute() : undefined);
export const getCurrentParams = () => getCurrentRoute()?.params;

const namesIn = (state: AnyState | undefined): string[] =>
  state?.routes.flatMap((route) => [route.name, ...namesIn(route.state)]) ?? [];

export const getNavigationHistory = () => {
  const fullState = getNavigationState();
  return fullState
    ? { currentRoute: getCurrentRoute()?.name, canGoBack: canGoBack(), allRoutes: namesIn(fullState), fullState }
    : null;
};
