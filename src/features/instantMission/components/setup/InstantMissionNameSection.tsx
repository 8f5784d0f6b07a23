import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { IconButton } from '@/components/buttons/IconButton';
import { SpinningIcon } from '@/components/icons/SpinningIcon';
import { BufferedTextInput } from '@/components/inputs/BufferedTextInput';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { SafeMissionListItem } from '@/features/home/components/card/SafeMissionListItem';
import { OrganisationWarningCard } from '@/features/home/components/list/OrganisationWarningCard';
import { SectionDivider } from '@/features/home/components/list/SectionDivider';
import type { LngLat } from '@/features/map/types';
import { showMissionDetails } from '@/features/missions/actions/list';
import { getFilterInProgressFromOtherOrgs } from '@/features/missions/selectors/inProgress';
import { updateInstantMissionName } from '../../actions';
import { getInstantMissionAutomaticName, getInstantMissionName } from '../../selectors';
import { OutlinedButton } from '../parts';
import { getIsRunning, getIsSetUp } from '../selectors';
import { GAP, shared, THEME } from '../styles';
import { useAutomaticName } from './useAutomaticName';

/**
 * Stores the name while it is typed; "Cancel" restores the old one. Storing it when editing ends would fail: on a
 * phone, pressing "Start Mission" does not end it, and in a browser, pressing "Cancel" ends it first.
 */
const NameField = ({ shown, onDone }: { shown: string; onDone: () => void }) => {
  const dispatch = useDispatch();
  const [before] = useState(useSelector(getInstantMissionName));
  const cancel = () => {
    dispatch(updateInstantMissionName(before));
    onDone();
  };
  return (
    <View style={shared.row}>
      <BufferedTextInput
        autoFocus
        disableFullscreenUI
        accessibilityLabel="Mission Name"
        returnKeyType="done"
        value={shown}
        onChangeText={(text) => dispatch(updateInstantMissionName(text || null))}
        onSubmitEditing={onDone}
        onEndEditing={onDone}
        style={[shared.box, styles.name]}
      />
      <OutlinedButton title="Cancel" onPress={cancel} style={styles.cancel} />
    </View>
  );
};

const round = { type: 'FontAwesome6', backgroundColor: appColors.transparent, iconColor: THEME } as const;

/** `place` is the device's position, if it has a valid one. */
export const InstantMissionNameSection = ({ place }: { place: LngLat | undefined }) => {
  const dispatch = useDispatch();
  const elsewhere = useSelector(getFilterInProgressFromOtherOrgs);
  const isSetUp = useSelector(getIsSetUp);
  const isRunning = useSelector(getIsRunning);
  const edited = useSelector(getInstantMissionName);
  const automatic = useSelector(getInstantMissionAutomaticName);
  const [isEditing, setIsEditing] = useState(false);
  const { isBusy, errorText, refresh } = useAutomaticName(place, isEditing);

  if (elsewhere.length > 0)
    return (
      <View>
        <SectionDivider name="IN PROGRESS" />
        {elsewhere.map((entry) => {
          const { id, name, organisationId } = entry.mission;
          const open = () => name && organisationId && dispatch(showMissionDetails(id, organisationId));
          return <SafeMissionListItem key={id} entry={entry} onPressItem={open} />;
        })}
      </View>
    );
  if (!isSetUp)
    return (
      <OrganisationWarningCard
        title="Organisation is Not Setup"
        message="The organisation has no Instant Mission workflow configured. Please contact your organisation administrator."
      />
    );
  if (isRunning) return null;

  const shown = edited || automatic || '';
  return (
    <View>
      <View style={shared.row}>
        <Text style={[shared.label, shared.fill]}>Mission Name</Text>
        <IconButton
          {...round}
          name="rotate-right"
          accessibilityLabel="Refresh name"
          disabled={isEditing || isBusy || !place}
          onPress={refresh}
          style={styles.refresh}
        />
      </View>
      {isEditing ? (
        <NameField shown={shown} onDone={() => setIsEditing(false)} />
      ) : (
        <View style={[shared.box, shared.row]}>
          <Text style={styles.name}>{isBusy ? 'Loading...' : shown}</Text>
          {isBusy ? (
            <SpinningIcon />
          ) : (
            <IconButton {...round} name="pencil" accessibilityLabel="Edit name" onPress={() => setIsEditing(true)} />
          )}
        </View>
      )}
      {Boolean(errorText) && <Text style={styles.error}>{errorText}</Text>}
    </View>
  );
};

const styles = StyleSheet.create({
  name: { ...commonFonts.textRegularDp16Black, flex: 1, minWidth: 0 },
  refresh: { marginRight: moderateScale(12), marginBottom: GAP / 2 },
  cancel: { height: moderateScale(52), paddingHorizontal: GAP },
  error: { ...commonFonts.textRegularDp12Black, textDecorationLine: 'underline' },
});
