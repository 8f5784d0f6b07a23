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

/** The result of the airspace check on the planning map. Rendered only while the card is open. */
export const LocationResultCard = (props: Props) => {
  const dispatch = useDispatch();
  const result = useSelector(getAirspaceCheckResult);
  const isLoading = useSelector(getAirspaceCheckLoading);

  // After a failed check there is no card that the user could close, and the screen's controls would stay hidden. So
  // close it here.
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
