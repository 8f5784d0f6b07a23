import type { BatterySet } from '@/features/planMission/types';
import { buildNotice } from '@/testing/buildNotice';
import { resetAllNotices, updateOrgBatterySets, updateOrgNotices, updateProjectList } from './actions';
import { orgDetailsReducer } from './reducer';
import { initialOrgDetailsState, OrgDetailsStatus } from './types';

const play = (...actions: Parameters<typeof orgDetailsReducer>[1][]) =>
  actions.reduce(orgDetailsReducer, initialOrgDetailsState).orgMissionPlanningDetailsList;

test('each kind of data replaces only itself, whichever kind comes first', () => {
  const projects = [{ id: 2, name: 'Dam', startDate: null, endDate: null }];
  const batterySets = [{ id: 41 } as BatterySet];
  const first = updateProjectList(5, projects);
  expect(play(first)).toMatchObject([
    { organisationId: 5, status: OrgDetailsStatus.NOT_STARTED, projectList: projects },
  ]);
  expect(
    play(first, updateOrgBatterySets(5, []), updateOrgBatterySets(6, []), updateOrgBatterySets(5, batterySets)),
  ).toEqual([
    {
      organisationId: 5,
      organisationBatterySets: batterySets,
      status: OrgDetailsStatus.SYNCED,
      lastDownloadTime: expect.any(String),
      notices: [],
      projectList: projects,
    },
    expect.objectContaining({ organisationId: 6 }),
  ]);
});

test('a reset removes the acknowledgements from the notices', () => {
  const marked = { ...buildNotice(), acknowledged: true, acknowledgementTime: '2026-12-01T00:00:00Z' };
  expect(play(updateOrgNotices(5, [marked]), resetAllNotices())[0]?.notices).toEqual([buildNotice()]);
});
