import { omit } from 'es-toolkit';
import { call, put, select } from 'typed-redux-saga';
import { updateMissionResult } from '@/features/missions/actions/copies';
import { moveFlightFiles } from '@/features/missions/actions/sync';
import { getMissionResultById, getMissionResultList } from '@/features/missions/selectors/results';
import { writeState } from '../writeState';

/** Moves the files and logs of flights that have got another id on the server. */
export function* followFlights() {
  const results = (yield* select(getMissionResultList)).filter(({ sorties }) =>
    sorties.some(({ movedFrom }) => movedFrom),
  );
  if (results.length === 0) return;
  for (const { id: missionId, sorties } of results)
    for (const { movedFrom, id, unsavedId } of sorties)
      if (movedFrom) yield* put(moveFlightFiles(missionId, movedFrom, { id, unsavedId }));
  // `movedFrom` stays until all state files are written, because the app may end between two of them.
  yield* call(writeState);
  const followed = new Set(results.flatMap(({ sorties }) => sorties.map(({ movedFrom }) => movedFrom)));
  for (const { id } of results) {
    const result = yield* select(getMissionResultById, id);
    if (!result) continue;
    const sorties = result.sorties.map((sortie) =>
      sortie.movedFrom && followed.has(sortie.movedFrom) ? omit(sortie, ['movedFrom']) : sortie,
    );
    yield* put(updateMissionResult({ ...result, sorties }));
  }
}
