import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { moderateScale } from '@/core/sizes';
import { toggleAirspaceInfoButton } from '@/features/airspace/actions';
import { AirspaceCheckLoadingIndicator } from '@/features/airspace/components/AirspaceCheckLoadingIndicator';
import { AirspaceResultCard } from '@/features/airspace/components/card/AirspaceResultCard';
import { getAirspaceCheckResult } from '@/features/airspace/selectors';
import { FlightStatus } from '@/features/airspace/types';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import type { MapFeature } from '../../types';

type Props = { applyRadiusChangeToFlightArea: (radius: number, area?: MapFeature) => void };

/** Drawn while the card is open. */
export const LocationResultCard = (props: Props) => {
  const dispatch = useDispatch();
  const result = useSelector(getAirspaceCheckResult);
  const isLoading = useSelector(getAirspaceCheckLoading);

  // A failed check leaves no card to close, while the screen's own controls stay hidden for it.
  const isEmpty = result === undefined && !isLoading;
  useEffect(() => {
    if (isEmpty) dispatch(toggleAirspaceInfoButton(false));
  }, [dispatch, isEmpty]);

  return (
    <>
      {result !== undefined && (
        <View pointerEvents="box-none" style={styles.panel}>
          <AirspaceResultCard
            {...props}
            isUnsupported={result === null || result.flightStatus === FlightStatus.NA}
            onToggleAirspaceInfoButton={() => dispatch(toggleAirspaceInfoButton(false))}
          />
        </View>
      )}
      <AirspaceCheckLoadingIndicator />
    </>
  );
};

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    top: '11%',
    zIndex: 2,
    alignSelf: 'center',
    width: '94%',
    maxWidth: moderateScale(480),
    height: '80%',
  },
});
