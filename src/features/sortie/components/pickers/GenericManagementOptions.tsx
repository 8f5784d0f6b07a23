import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { SortieConfigCategory } from '@/features/missionWorkflow/types';
import { TypeIcon } from './kinds';
import { OptionButton } from './parts';
import { UnlistedInputSection } from './UnlistedInputSection';

const SEARCH_TITLES = {
  [SortieConfigCategory.REMOTE_PILOT]: 'RP Search',
  [SortieConfigCategory.RPA]: 'RPA Search',
  [SortieConfigCategory.BATTERY_SET]: 'Battery Search',
};

type Props = {
  type: keyof typeof SEARCH_TITLES;
  /** Opens the search for the given `type`, not only for batteries. */
  onStartBatterySearch: () => void;
  searchDisabled?: boolean;
  updateSortieUnlistedName: (name: string, kind: SortieConfigCategory) => void;
};

/** Two buttons for a person or thing that the list does not offer: search for it, or type in its name. */
export const GenericManagementOptions = ({ type, searchDisabled, ...props }: Props) => {
  const [isAdding, setAdding] = useState(false);
  return (
    <View style={styles.row}>
      <OptionButton
        title={SEARCH_TITLES[type]}
        icon={<IconFA type="Feather" name="search" color={appColors.gray1} />}
        disabled={searchDisabled}
        onPress={props.onStartBatterySearch}
        style={styles.button}
      />
      <OptionButton
        title="Add Unlisted"
        icon={<TypeIcon kind={type} size={16} />}
        onPress={() => setAdding(true)}
        style={styles.button}
      />
      {isAdding && (
        <UnlistedInputSection
          kind={type}
          onSave={(name) => props.updateSortieUnlistedName(name, type)}
          onClose={() => setAdding(false)}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', padding: moderateScale(4) },
  button: { flex: 1, margin: moderateScale(4) },
});
