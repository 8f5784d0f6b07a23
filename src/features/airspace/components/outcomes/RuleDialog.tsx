import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { ConnectedAdvancedModal } from '@/components/modals/AdvancedModal';
import { ScrollPanel } from '@/components/panels/ScrollPanel';
import { ItemText } from '@/components/texts/ItemText';
import { moderateScale } from '@/core/sizes';
import type { ReasonDetails } from '../../rules/card/outcomes';

type Props = {
  header: string;
  /** Otherwise a long header scrolls. */
  showsWholeHeader?: boolean;
  themeColor: string;
  icon: ReactNode;
  left?: { text: string; onPress: () => void };
  onOk: () => void;
  children: ReactNode;
};

const LONG_HEADER = 60;

/** A dialog about a rule of the check. Its content scrolls. */
export const RuleDialog = ({ header, showsWholeHeader, themeColor, icon, left, onOk, children }: Props) => (
  <ConnectedAdvancedModal
    isVisible
    header={header}
    scrollableHeader={!showsWholeHeader && header.length > LONG_HEADER}
    themeColor={themeColor}
    customerIcon={icon}
    hideLeftButton={!left}
    leftButtonText={left?.text}
    rightButtonText="OK"
    onCloseModal={(isLeft) => (isLeft ? left?.onPress() : onOk())}
  >
    <ScrollPanel nestedScrollEnabled style={styles.list} contentContainerStyle={styles.content}>
      {children}
    </ScrollPanel>
  </ConnectedAdvancedModal>
);

export const ReasonDetailRows = ({ rows }: Pick<ReasonDetails, 'rows'>) =>
  rows.map(({ label, content }) => <ItemText key={label ?? ''} label={label} content={content.trimEnd()} />);

const styles = StyleSheet.create({
  list: { width: '100%' },
  content: { flexGrow: 1, gap: moderateScale(10), padding: moderateScale(12) },
});
