import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SWIPE_HEIGHT } from '@/components/buttons/BaseSwipeButton';
import { useWindow } from '@/components/hooks/useWindow';
import { Overlay } from '@/components/modals/Overlay';
import { useSystemBars } from '@/components/modals/useSystemBars';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { BarArrow } from '@/features/missionDetails/components/screen/MissionBar';

type Props = {
  modalVisible: boolean;
  label: string;
  content: ReactNode;
  button: ReactNode;
  /** The space below the controls, so that they do not move when the panel opens. */
  height: number;
  /** Called by the phone's back button and by the arrow at the top. */
  onFold: () => void;
};

/** Shows the controls and, while it is open, the step's panel in a layer above the screen. */
export const ModalFrame = ({ modalVisible, label, content, button, height, onFold }: Props) => {
  const window = useWindow();
  const { besideBars } = useSystemBars();
  const { isLandscape } = window;
  return (
    <View style={styles.controls}>
      {modalVisible ? (
        <Overlay label={label} style={besideBars} onBack={onFold}>
          <View style={isLandscape ? styles.row : styles.column}>
            {/* In landscape the card would cover the arrow. */}
            {!isLandscape && (
              <View style={styles.arrow}>
                <BarArrow onPress={onFold} />
              </View>
            )}
            <View
              style={[styles.card, isLandscape ? styles.beside : [styles.above, { maxHeight: window.height * 0.6 }]]}
            >
              <ScrollPanel keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
                {content}
              </ScrollPanel>
            </View>
            <View style={[isLandscape && styles.half, { marginBottom: height }]}>
              <View style={styles.controls}>{button}</View>
            </View>
          </View>
        </Overlay>
      ) : (
        button
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  controls: { width: '100%', height: SWIPE_HEIGHT, marginVertical: moderateScale(10) },
  column: { flex: 1, justifyContent: 'flex-end' },
  row: { flex: 1, flexDirection: 'row', alignItems: 'flex-end' },
  arrow: { position: 'absolute', top: 0, left: 0 },
  half: { width: '50%' },
  card: { borderRadius: moderateScale(10), backgroundColor: appColors.white, overflow: 'hidden' },
  above: { width: '95%', flexShrink: 1, alignSelf: 'center' },
  beside: { flex: 1, alignSelf: 'stretch', margin: moderateScale(5) },
  content: { paddingHorizontal: '5%', paddingVertical: moderateScale(10) },
});
