import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useSelector, useStore } from 'react-redux';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { messageOf } from '@/core/errors';
import { getDefaultName } from '@/features/map/service/reverseGeocoding';
import type { LngLat } from '@/features/map/types';
import type { RootState } from '@/store/rootState';
import { updateInstantMissionAutomaticName } from '../../actions';
import { toFallbackName } from '../../rules/creation';
import { isSamePlace } from '../../rules/instantCheck';
import { getInstantMissionAutomaticName, getInstantMissionName } from '../../selectors';

/** Looks up a name for the place when the section opens, and again each time the device has moved far enough. */
export const useAutomaticName = (place: LngLat | undefined, isEditing: boolean) => {
  const store = useStore<RootState>();
  const { formatDateTime } = useOrgDateFormatting();
  const hasName = useSelector(getInstantMissionAutomaticName) !== null;
  const [isBusy, setIsBusy] = useState(false);
  const [errorText, setErrorText] = useState('');
  const memory = useRef<{ named?: LngLat; isAsking?: boolean; isGone?: boolean }>({});

  const keep = (found?: string | null) => {
    const stored = getInstantMissionAutomaticName(store.getState());
    const name = found || stored || toFallbackName(formatDateTime(Date.now()));
    if (name !== stored) store.dispatch(updateInstantMissionAutomaticName(name));
  };

  const tryRefreshingAutomaticName = async (force: boolean) => {
    const own = memory.current;
    if (own.isAsking) return;
    if (!place) return keep();
    if (hasName && isSamePlace(own.named, place) && !force) return;

    own.isAsking = true;
    setIsBusy(true);
    const { name, error } = await getDefaultName({ longitude: place[0], latitude: place[1] }).then(
      (name) => ({ name, error: '' }),
      (failure) => ({ name: null, error: messageOf(failure, '') }),
    );
    own.isAsking = false;
    if (own.isGone) return;
    own.named = place;
    keep(name);
    setErrorText(error);
    setIsBusy(false);
  };

  useEffect(() => {
    const own = memory.current;
    own.isGone = false;
    return () => {
      own.isGone = true;
    };
  }, []);

  const follow = useEffectEvent(() => {
    if (!isEditing && !getInstantMissionName(store.getState())) tryRefreshingAutomaticName(false);
  });
  const [longitude, latitude] = place ?? [];
  useEffect(() => follow(), [longitude, latitude, hasName]); // the end of a mission clears the name

  return { isBusy, errorText, refresh: () => tryRefreshingAutomaticName(true) };
};
