import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { useBackButton } from '@/navigation/service/hooks';

type Props = {
  isLandscape: boolean;
  /** Also called for the phone's back button. */
  onBack: () => void;
  /** Shown below the content; in landscape beside it. */
  action?: ReactNode;
  children: ReactNode;
};

/** In landscape, where there is little height, a back button and the page's action are beside the content. */
export const PageBody = ({ isLandscape, onBack, action, children }: Props) => {
  useBackButton(() => {
    onBack();
    return true;
  });

  return (
    <View style={[styles.body, isLandscape && styles.row]}>
      <View style={styles.content}>{children}</View>
      {isLandscape ? (
        <View style={styles.beside}>
          <Button title="Back" color={appColors.brandPrimaryDarker} onPress={onBack} />
          {action}
        </View>
      ) : (
        action && <View style={styles.below}>{action}</View>
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  body: { flex: 1 },
  row: { flexDirection: 'row' },
  content: { flex: 1 },
  beside: {
    width: '28%',
    maxWidth: 320,
    justifyContent: 'flex-end',
    padding: moderateScale(12),
    gap: moderateScale(12),
  },
  below: { padding: moderateScale(16) },
});
