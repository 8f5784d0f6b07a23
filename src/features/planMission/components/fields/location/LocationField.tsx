import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector, useStore } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import {
  commonFonts,
  commonOptionLabel,
  commonOptionLabelFulfilled,
  commonOptionSubLabelFulfilled,
  commonOptionSubLabelRequired,
} from '@/components/styles/fonts';
import { DISABLED_OPACITY } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getAirspaceErrorMessage } from '@/features/airspace/selectors';
import { getAirspaceCheckLoading } from '@/features/asyncState/selectors';
import { getDeviceLocation, getNetworkConnected } from '@/features/device/selectors';
import { getCurrentMission } from '@/features/missions/selectors/list';
import { keyboard } from '@/platform/keyboard';
import type { RootState } from '@/store/rootState';
import { getLocationRow } from '../../../rules/fields/location';
import { getPlannedLocationRadius } from '../../../rules/flightArea';
import { getNewMissionLocation } from '../../../selectors';
import { useFormState } from '../../form/formState';
import { useDraftValue } from '../useField';
import { changeFlightRadius, onNavToMissionLocationView, setDeviceLocationAsFlightArea } from './locationEdits';
import { RadiusModal } from './RadiusModal';
import { UseCurrentLocationLink } from './UseCurrentLocationLink';
import { useGpsCheck } from './useGpsCheck';

const colors = appColors.missionPlanning;

/** `radius` is null for an area that is not a single circle. */
const RadiusLine = ({ radius, disabled }: { radius: number | null; disabled: boolean }) => {
  const store = useStore<RootState>();
  const [locationSetupIsOpen, setOpen] = useState(false);
  const shown = radius === null ? '—' : `${Number(radius.toFixed(2))}m`;
  return (
    <View style={styles.radius}>
      <Text style={commonFonts.textRegularDp14Black}>Radius</Text>
      <TouchableOpacity
        accessibilityRole="button"
        accessibilityLabel={`Radius ${shown}`}
        disabled={disabled || radius === null}
        onPress={() => setOpen(true)}
        style={[styles.radiusButton, radius === null && styles.fixedRadius]}
      >
        <Text style={commonFonts.textMediumDp16Black}>{shown}</Text>
      </TouchableOpacity>
      {locationSetupIsOpen && radius !== null && (
        <RadiusModal
          radius={radius}
          onChange={(chosen) => changeFlightRadius(store, chosen)}
          onClose={() => setOpen(false)}
        />
      )}
    </View>
  );
};

/** Whether the last airspace check has failed. Stays true during a repetition, so that the row does not jump. */
const useHasCheckFailed = () => {
  const isChecking = useSelector(getAirspaceCheckLoading);
  const hasFailed = Boolean(useSelector(getAirspaceErrorMessage));
  const [isFailed, setFailed] = useState(hasFailed);
  if (!isChecking && isFailed !== hasFailed) setFailed(hasFailed);
  return isFailed;
};

/** While the draft is locked the map can still be opened to look at it. */
export const LocationField = () => {
  const form = useFormState();
  const store = useStore<RootState>();
  const location = useSelector(getNewMissionLocation);
  const isConnected = useSelector(getNetworkConnected);
  const { gpsCheckTimedOut, startGpsCheck } = useGpsCheck();
  const row = getLocationRow({
    location,
    isConnected,
    draftName: useDraftValue('name'),
    mission: useSelector(getCurrentMission),
    deviceCoordinate: useSelector(getDeviceLocation).coordinates,
    hasCheckFailed: useHasCheckFailed(),
  });
  const isFulfilled = row.coordinates !== null;
  const isFixed = !isConnected || form.isLocked;

  const isFormMounted = useRef(false);
  useEffect(() => {
    isFormMounted.current = true;
    return () => {
      isFormMounted.current = false;
    };
  }, []);

  return (
    <View>
      <View style={[styles.card, !isConnected && styles.offline]}>
        <TouchableOpacity
          accessibilityRole="button"
          disabled={!isConnected}
          onPress={() => {
            keyboard.dismiss();
            form.checkToCollapseMissionName();
            onNavToMissionLocationView(store);
          }}
          style={styles.row}
        >
          <View style={styles.labels}>
            <Text numberOfLines={2} style={isFulfilled ? commonOptionLabelFulfilled : commonOptionLabel}>
              {row.title}
            </Text>
            {isFulfilled && <Text style={commonOptionSubLabelFulfilled}>{row.subtitle}</Text>}
            {Boolean(row.message) && <Text style={commonOptionSubLabelRequired}>{row.message}</Text>}
          </View>
          <CircularIcon
            isFulfilled={isFulfilled}
            name="location-dot"
            type="FontAwesome"
            iconColor={colors.defaultIconColor}
            borderColor={appColors.white}
            fulfilledBackgroundColor={colors.activeIconBGColor}
            style={styles.icon}
          />
        </TouchableOpacity>
        {isFulfilled && (
          <View style={styles.preview}>
            <Text style={commonFonts.textRegularDp14Black}>{row.coordinates}</Text>
            <RadiusLine radius={getPlannedLocationRadius(location)} disabled={isFixed} />
          </View>
        )}
      </View>
      {row.offersDevicePosition && (
        <UseCurrentLocationLink
          disabled={isFixed}
          gpsCheckTimedOut={gpsCheckTimedOut}
          onPress={() => setDeviceLocationAsFlightArea(store, () => isFormMounted.current)}
          onRetryGps={startGpsCheck}
        />
      )}
    </View>
  );
};

const GAP = moderateScale(10);

const styles = StyleSheet.create({
  card: { paddingHorizontal: GAP, borderRadius: GAP, backgroundColor: appColors.inputBackground },
  offline: { opacity: DISABLED_OPACITY },
  row: { flexDirection: 'row', minHeight: moderateScale(60), gap: GAP },
  labels: { flex: 1, justifyContent: 'center', paddingVertical: GAP / 2 },
  icon: { alignSelf: 'center' },
  preview: { gap: GAP / 2, paddingVertical: GAP, borderTopWidth: 1, borderTopColor: appColors.separatingLine },
  radius: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  radiusButton: {
    minWidth: moderateScale(96),
    minHeight: moderateScale(44),
    paddingHorizontal: GAP,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: colors.activeIconBoardColor,
    borderRadius: GAP,
    backgroundColor: appColors.white,
  },
  fixedRadius: { opacity: 0.4 },
});
