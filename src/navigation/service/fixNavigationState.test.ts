import { fixNavigationState } from './fixNavigationState';

const state = (name: string, routes: object[], index?: number) => ({
  index: 0,
  routes: [{ name, state: { index, routes } }],
});
const main = (...routes: object[]) => state('mainStack', routes, routes.length - 1);
const login = (...names: string[]) =>
  state(
    'loginStack',
    names.map((name) => ({ name })),
    names.length - 1,
  );
const home = { name: 'home' };
const mission = { name: 'missionDetail', params: { missionId: 42 } };
const plan = { name: 'planMission', params: { isFromAirspaceCheck: true } };
const crew = { name: 'crewSelection' };

test.each([
  ['a mission keeps the home screen beneath it', main(home, { name: 'missionList' }, mission), main(home, mission)],
  ['the list over it was another name for it', main(home, { name: 'missionList' }), main(home)],
  ['a plan stays beneath its own screens', main(home, plan, { name: 'missionLocation' }, crew), main(home, plan, crew)],
  ['a plan in front stands once', main(home, plan), main(home, plan)],
  ['a plan does not stay beneath a mission', main(home, plan, mission), main(home, mission)],
  ['what is in front counts', state('mainStack', [home, mission], 0), main(home)],
  [
    'an incident report begins anew',
    main(home, { name: 'incidentReportProcess', state: { index: 1, routes: [{ name: 'details' }] } }),
    main(home, { name: 'incidentReportProcess' }),
  ],
  ['nobody is waiting for a sign-in any more', login('loginMain', 'awaitAuthentication'), login('loginMain')],
  ['not even on that screen alone', login('awaitAuthentication'), login('loginMain')],
  ['a screen that this version does not know', main(home, { name: 'oldScreen' }), undefined],
  [
    'a stack that is left out moves the focus',
    { index: 1, routes: [...main(home).routes, { name: 'oldStack' }] },
    main(home),
  ],
  ['an index that points nowhere', { ...main(home), index: 2 }, undefined],
  ['an index that is no number', { ...main(home), index: '0' }, undefined],
  ['no routes', { index: 0, routes: [] }, undefined],
  ['nothing', null, undefined],
])('%s', (_, saved, fixed) => expect(fixNavigationState(saved)).toEqual(fixed));
