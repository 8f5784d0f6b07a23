import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { ProIcon } from '@/components/icons/ProIcon';
import { SearchBar } from '@/components/inputs/SearchBar';
import { Overlay } from '@/components/modals/Overlay';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getNetworkConnected } from '@/features/device/selectors';
import { keyboard } from '@/platform/keyboard';
import { isAerowyndLocation } from '../../rules/locationSearch';
import type { LocationSearchResult } from '../../types';
import { useLocationSearch } from './useLocationSearch';

type Props = {
  isVisible: boolean;
  onToggleLocationInput: (isVisible: boolean) => void;
  onLocationSelected: (result: LocationSearchResult) => void;
  /** Whether the organisation's saved locations are searched too. */
  includeAerowyndLocations?: boolean;
};

/** Milliseconds. The sheet closes only after the keyboard has begun to close. */
const CLOSING_DELAY = 100;

const RenderLocation = ({ result, onPress }: { result: LocationSearchResult; onPress: () => void }) => (
  <TouchableOpacity accessibilityRole="button" onPress={onPress} style={styles.row}>
    <View style={styles.icon}>
      <ProIcon
        name={isAerowyndLocation(result) ? 'map' : 'location-dot'}
        look="light"
        size={moderateScale(20)}
        color={appColors.gray2}
      />
    </View>
    <Text style={styles.name}>{result.placeName}</Text>
  </TouchableOpacity>
);

/** The search sheet. It keeps its text and its results while it is hidden. */
export const LocationSearchInput = ({ isVisible, includeAerowyndLocations = false, ...host }: Props) => {
  const { top, left, right, bottom } = useSafeAreaInsets();
  const { text, search, results } = useLocationSearch(includeAerowyndLocations);
  const isConnected = useSelector(getNetworkConnected);
  if (!isVisible) return null;

  const onExit = () => {
    keyboard.dismiss();
    setTimeout(() => host.onToggleLocationInput(false), CLOSING_DELAY);
  };
  const choose = (result: LocationSearchResult) => {
    host.onLocationSelected(result);
    onExit();
  };
  return (
    <Overlay
      label="Location search"
      style={[styles.sheet, { paddingTop: top, paddingLeft: left, paddingRight: right }]}
    >
      <SearchBar
        autoFocus
        placeholder="Search"
        returnKeyType="search"
        value={text}
        onChangeText={search}
        onSubmitEditing={() => (text ? search(text) : onExit())}
        onBack={onExit}
        style={styles.bar}
      />
      <Text style={styles.hint}>{'Search by name or decimal degrees (DD)\neg -27.51,153.2895'}</Text>
      {!isConnected && <Text style={styles.offline}>You're offline — only coordinates can be found.</Text>}
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={{ paddingBottom: bottom }}
      >
        {results.map((result, index) => (
          <RenderLocation key={`${result.id} ${index}`} result={result} onPress={() => choose(result)} />
        ))}
      </ScrollView>
    </Overlay>
  );
};

const styles = StyleSheet.create({
  sheet: { backgroundColor: appColors.white },
  bar: { margin: moderateScale(12) },
  hint: { ...commonFonts.textRegularDp14Gray2, textAlign: 'center', marginBottom: moderateScale(12) },
  offline: { ...commonFonts.textRegularDp16Black, textAlign: 'center', margin: moderateScale(12), marginTop: 0 },
  row: {
    minHeight: moderateScale(52),
    flexDirection: 'row',
    alignItems: 'center',
    gap: moderateScale(8),
    paddingHorizontal: moderateScale(12),
    paddingVertical: moderateScale(8),
    borderTopWidth: 1,
    borderColor: appColors.gray5,
  },
  icon: { width: moderateScale(36), alignItems: 'center' },
  name: { ...commonFonts.textRegularDp16Black, flex: 1 },
});
