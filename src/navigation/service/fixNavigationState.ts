import { ROUTES } from './routes';

type SavedRoute = { name: string; params?: object; state?: SavedState; [field: string]: unknown };
type SavedState = { index?: number; routes: SavedRoute[] };

const allowed: Record<string, readonly string[]> = ROUTES;

const isValid = ({ name, state }: SavedRoute, names: readonly string[]): boolean => {
  if (!name || !names.includes(name)) return false;
  const nested = allowed[name];
  return !state || !nested || (Array.isArray(state.routes) && state.routes.every((route) => isValid(route, nested)));
};

const reduceMainStack = ({ params: _, ...route }: SavedRoute, { index, routes }: SavedState): SavedRoute => {
  const front = index ?? routes.length - 1;
  const focused = routes[front];
  const home = { name: 'home' };
  if (!focused?.name || focused.name === 'home' || focused.name === 'missionList')
    return { ...route, state: { index: 0, routes: [home] } };
  // Keep the plan's form below the other screens of planning. A plan is saved as a draft only when the user leaves the
  // form.
  const owner = routes.slice(0, front + 1).findLast(({ name }) => name === 'planMission' || name === 'missionDetail');
  const kept = owner?.name === 'planMission' && owner !== focused ? [owner, focused] : [focused];
  const screens = kept.map(({ name, params }) => ({ name, params }));
  return { ...route, state: { index: screens.length, routes: [home, ...screens] } };
};

const reduceLoginStack = (route: SavedRoute, { routes }: SavedState): SavedRoute => {
  const left = routes.filter(({ name }) => name !== 'awaitAuthentication');
  if (left.length === routes.length) return route;
  return {
    ...route,
    state: left.length > 0 ? { index: left.length - 1, routes: left } : { index: 0, routes: [{ name: 'loginMain' }] },
  };
};

const reduce = (route: SavedRoute): SavedRoute => {
  if (!Array.isArray(route.state?.routes)) return route;
  if (route.name === 'mainStack') return reduceMainStack(route, route.state);
  return route.name === 'loginStack' ? reduceLoginStack(route, route.state) : route;
};

/**
 * Repairs a navigation state that any version of the app has saved, so that the app can start from it; undefined if
 * that is not possible.
 */
export const fixNavigationState = (saved: unknown): SavedState | undefined => {
  try {
    const { index, routes, ...rest } = JSON.parse(JSON.stringify(saved)) as SavedState;
    if (typeof index !== 'number' || !routes[index]) return undefined;
    const left = routes.map(reduce).filter((route) => isValid(route, ROUTES.root));
    if (left.length === 0) return undefined;
    return { ...rest, index: Math.min(index, left.length - 1), routes: left };
  } catch {
    return undefined;
  }
};
