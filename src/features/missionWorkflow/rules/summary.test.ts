import { SortieStatus } from '@/features/sortie/types';
import { buildMission, buildSortie, minute } from '@/testing/builders';
import { summariseFlight } from './summary';

const names = {
  ...buildMission(),
  unlistedPersonnel: [{ id: 'p', firstName: 'Uma', lastName: 'Fox' }],
  unlistedRpas: [{ id: 'r', name: 'Loan' }],
};

test.each([
  [{ manualDuration: 3725 }, ['Ada Okafor', 'Kestrel', '01:02:05']],
  [{ manualDuration: 0, startTime: minute(0), endTime: minute(2) }, ['Ada Okafor', 'Kestrel', '02:00']],
  [{ startTime: minute(2), endTime: minute(2) }, ['Ada Okafor', 'Kestrel', '00:00']],
  [{ manualDuration: 5, status: SortieStatus.ABORTED }, ['Ada Okafor', 'Kestrel', '00:05\nAborted']],
  [{ unlistedPilotId: 'p', unlistedRpaId: 'r' }, ['Uma Fox (Unlisted)', 'Loan (Unlisted)', '']],
  [{ pilotId: null, craftId: null }, ['Unknown (Unlisted)', 'Unknown (Unlisted)', '']],
  [{ pilotId: 99, craftId: 99 }, ['', '', '']],
])('the summary of a flight with %j', (fields, cells) => {
  expect(Object.values(summariseFlight(buildSortie(fields), names))).toEqual(cells);
});
