import { useState } from 'react';
import { ScrollView, StyleSheet, Text, TextInput, TouchableOpacity, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { DEFAULT_FLIGHT_AREA_RADIUS_METRES } from '@/features/map/types';
import { readRadius } from '../../../rules/fields/location';

const PRESETS = [30, 50, 200, 500];
const ACCENT = appColors.missionPlanning.activeIconBGColor;

type Props = {
  /** Metres. */
  radius: number;
  /** Null when the entry was emptied. */
  onChange: (radius: number | null) => void;
  /** Follows a change too. */
  onClose: () => void;
};

/** Drawn only while it is open. */
export const RadiusModal = ({ radius, onChange, onClose }: Props) => {
  const [localMissionRadius, setRadius] = useState<number | null>(radius);
  return (
    <ConnectedAdvancedModal
      isVisible
      header="Set Flight Radius"
      customerIcon={<IconFA type="FontAwesome6" name="pen" size={moderateScale(26)} color={appColors.white} />}
      themeColor={ACCENT}
      leftButtonText="Cancel"
      rightButtonText="OK"
      onRightButtonPress={() => onChange(localMissionRadius)}
      onCloseModal={onClose}
      style={styles.dialog}
    >
      <ScrollView keyboardShouldPersistTaps="handled" style={styles.list} contentContainerStyle={styles.choices}>
        {PRESETS.map((preset) => {
          const isChosen = preset === localMissionRadius;
          return (
            <TouchableOpacity
              key={preset}
              accessibilityRole="radio"
              aria-checked={isChosen}
              onPress={() => setRadius(preset)}
              style={[styles.box, styles.preset, isChosen && styles.chosen]}
            >
              <Text style={isChosen ? commonFonts.textMediumDp16White : commonFonts.textMediumDp16Black}>
                {`${preset}m`}
              </Text>
            </TouchableOpacity>
          );
        })}
        <View style={styles.custom}>
          <Text style={commonFonts.textMediumDp16Black}>Custom</Text>
          <TextInput
            accessibilityLabel="Custom radius in metres"
            keyboardType="numeric"
            returnKeyType="done"
            disableFullscreenUI
            selectTextOnFocus
            maxLength={5}
            placeholder={String(DEFAULT_FLIGHT_AREA_RADIUS_METRES)}
            placeholderTextColor={appColors.gray2Half}
            value={localMissionRadius && localMissionRadius > 0 ? String(localMissionRadius) : ''}
            onChangeText={(text) => setRadius(readRadius(text, localMissionRadius))}
            style={[styles.box, styles.input]}
          />
        </View>
      </ScrollView>
    </ConnectedAdvancedModal>
  );
};

const GAP = moderateScale(8);

const styles = StyleSheet.create({
  // Low enough for the entry to stay above the keyboard.
  dialog: { height: moderateScale(340) },
  list: { width: '90%' },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP, paddingVertical: GAP },
  box: { height: moderateScale(48), borderRadius: moderateScale(10), backgroundColor: appColors.inputBackground },
  preset: { flexGrow: 1, flexBasis: '40%', alignItems: 'center', justifyContent: 'center' },
  chosen: { backgroundColor: ACCENT },
  custom: { width: '100%', flexDirection: 'row', alignItems: 'center', gap: 2 * GAP },
  input: { ...commonFonts.textRegularDp16Black, flex: 1, minWidth: 0, paddingHorizontal: moderateScale(12) },
});
