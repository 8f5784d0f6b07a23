import { useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { getDeviceLocation, getNetworkConnected } from '@/features/device/selectors';
import { getSelectedOrg } from '@/features/missions/selectors/list';
import type { RootState } from '@/store/rootState';
import { spacialGeocoder, toPlaceResults } from '../../rules/locationSearch';
import { findPlaces, findSavedLocations } from '../../service/placeSearch';
import type { LocationSearchResult } from '../../types';

const queryLocations = async (text: string, state: RootState, includesSaved: boolean) => {
  if (!getNetworkConnected(state)) return [];
  const orgId = getSelectedOrg(state);
  const saved = includesSaved && typeof orgId === 'number' ? await findSavedLocations(text, orgId) : [];
  const { longitude, latitude } = getDeviceLocation(state).coordinates ?? {};
  return [...saved, ...(await findPlaces(text, longitude && latitude ? [longitude, latitude] : undefined))];
};

/** Runs one search at a time. If the user types more during a search, the newest text is searched for next. */
export const useLocationSearch = (includesSaved: boolean) => {
  const store = useStore<RootState>();
  const [text, setText] = useState('');
  const [found, setFound] = useState<LocationSearchResult[]>([]);
  const running = useRef<Promise<unknown>>(undefined);
  const latest = useRef('');

  const search = async (wanted: string): Promise<void> => {
    setText(wanted);
    latest.current = wanted;
    if (!wanted) {
      running.current = undefined;
      setFound([]);
      return;
    }
    if (running.current) return;
    const run = queryLocations(wanted, store.getState(), includesSaved);
    running.current = run;
    const results = await run;
    if (running.current !== run) return; // the text has been cleared
    running.current = undefined;
    setFound(results);
    if (latest.current !== wanted) await search(latest.current);
  };

  // Read coordinates from the current text, not from a finished search: a half-typed number would lead to another
  // place.
  return { text, search, results: [...toPlaceResults(spacialGeocoder(text)), ...found] };
};
