import { isEqual } from 'es-toolkit';
import type { RootState } from '@/store/rootState';
import { getNavigationState } from './navigation';

type Route = { name: string; key?: string; params?: object; state?: State; routes?: Route[]; index?: number };
type State = { index?: number; routes?: Route[] };

/** The state of the navigator inside a route. Some routes hold its routes themselves. */
const insideOf = (route: Route | undefined): State | undefined => {
  if (route?.state?.routes) return route.state;
  return route?.routes ? route : undefined;
};

/** @public */
export const isParentRoute = (route: Route): boolean => insideOf(route) !== undefined;

/** The focused route of a state, however deep. */
export const getCurrentRoute = (state: State | null | undefined): Route | undefined => {
  const route = state?.routes?.[state.index ?? 0];
  const inside = insideOf(route);
  return inside ? getCurrentRoute(inside) : route;
};
/** @alias */
export const calcCurrentRoute = getCurrentRoute;
export const calcCurrentRouteName = (state: State | null | undefined) => getCurrentRoute(state)?.name;

/** The first route of that name: a state's own routes come before what lies inside them. */
export const findRoute = (state: State | null | undefined, name: string): Route | undefined => {
  const routes = state?.routes ?? [];
  const own = routes.find((route) => route.name === name);
  if (own) return own;
  for (const route of routes) {
    const found = findRoute(insideOf(route), name);
    if (found) return found;
  }
  return undefined;
};

/**
 * Turns a function that reads the navigation state into a selector of the store. A change of the route alone does not
 * render a component again that uses such a selector.
 */
const selectFrom = <Result>(read: (state: State | null) => Result) => {
  let last: { state: State | null; result: Result } | undefined;
  return (_: RootState): Result => {
    const state = getNavigationState();
    if (!last || !isEqual(last.state, state)) last = { state, result: read(state) };
    return last.result;
  };
};

const holds = (name: string) => selectFrom((state) => findRoute(state, name) !== undefined);

export const getCurrentRouteName = selectFrom(calcCurrentRouteName);
export const getCurrentCalculatedRoute = selectFrom(calcCurrentRoute);
export const getHasRunningMission = holds('missionDetail');
export const getScreenIsInAirspace = holds('airspace');
export const getIfInMissionListScreen = holds('missionList');
export const getIfInHomeScreen = holds('home');
export const getScreenIsInPlanning = holds('planMission');
export const getPlanMissionIsFromAirspaceCheck = selectFrom((state) => {
  const params = findRoute(state, 'planMission')?.params;
  return Boolean(params && 'isFromAirspaceCheck' in params && params.isFromAirspaceCheck);
});
