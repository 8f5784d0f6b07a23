import { type ReactNode, useEffect, useState } from 'react';
import {
  ActivityIndicator,
  ScrollView,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import type { Picture } from '@/assets/picture';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { deviceInfo } from '@/platform/deviceInfo';
import { keyboard } from '@/platform/keyboard';
import { useScreenStatus } from '../hooks/useScreenStatus';
import { ScrollPanel } from '../panels/ScrollPanel';
import { Badge } from './Badge';
import { DialogButtons } from './DialogButtons';
import { Overlay } from './Overlay';
import { fonts, styles } from './styles';
import { useSystemBars } from './useSystemBars';

/** Accepted but ignored: all modals appear and disappear in the same way. */
type Motion = {
  animationIn?: string;
  animationInTiming?: number;
  animationOut?: string;
  transparentBackground?: boolean;
};

export type DialogProps = Motion & {
  isVisible?: boolean;
  /** Covers the component that draws it instead of the whole app. */
  noPortal?: boolean;
  header?: string;
  /** Drawn in the badge in place of a picture. */
  customerIcon?: ReactNode;
  /** The picture in the badge, by default the logo; null for none. */
  customIcon?: Picture | null;
  themeColor?: string;
  separatingLine?: boolean;
  body?: string;
  /** Shown below the body text, and only together with one. */
  highlight?: ReactNode;
  children?: ReactNode;
  leftButtonText?: string;
  rightButtonText?: string;
  hideLeftButton?: boolean;
  rightButtonDisabled?: boolean;
  buttonTextStyle?: StyleProp<TextStyle>;
  buttonTextStyleLeft?: StyleProp<TextStyle>;
  onLeftButtonPress?: () => void;
  onRightButtonPress?: () => void;
  /** Called after each press, with true for the left button. The owner hides the dialog; it never hides itself. */
  onCloseModal: (isLeft: boolean) => void;
  /** Called for the back button, which does nothing by default. */
  onBack?: () => void;
  /** Shows a spinner instead of the buttons. */
  loading?: boolean;
  style?: StyleProp<ViewStyle>;
};

export type Panes = {
  leftScreen?: ReactNode;
  rightScreen?: ReactNode;
  rightScreenFooter?: ReactNode;
  hideRightButton?: boolean;
  /** Always shows two panes. For a caller that has checked that the window is wide enough. */
  isAlwaysSplit?: boolean;
};

const useKeyboardShowing = () => {
  const [isKeyboardShowing, setIsKeyboardShowing] = useState(false);
  useEffect(() => keyboard.watch(setIsKeyboardShowing), []);
  return isKeyboardShowing;
};

const Title = ({ text, isScrollable }: { text?: string; isScrollable?: boolean }) => {
  if (!text) return null;
  const title = (
    <Text accessibilityRole="header" style={fonts.header}>
      {text}
    </Text>
  );
  return isScrollable ? <ScrollView style={own.scrollableTitle}>{title}</ScrollView> : title;
};

type Props = DialogProps & { scrollableHeader?: boolean; panes?: Panes };

/**
 * A box on an upright screen, the whole screen on a tablet held sideways, two panes on a phone held sideways. All
 * three share one element tree, so that text typed into the content is kept when the device is turned.
 */
export const Dialog = ({ scrollableHeader, panes, ...props }: Props) => {
  const { isVisible, noPortal, header, separatingLine = true, body, children, loading, style } = props;
  const { deviceLandscape: isSideways, tabletFactor } = useScreenStatus();
  const deviceLandscape = isSideways || Boolean(panes?.isAlwaysSplit);
  const isKeyboardShowing = useKeyboardShowing();
  const { besideBars, belowBars } = useSystemBars();
  if (!isVisible) return null;

  const isSplit = deviceLandscape && (!tabletFactor || Boolean(panes && !noPortal));
  const isSingle = deviceLandscape && !isSplit;
  const screens = isSplit && !loading ? panes : undefined;
  const taps = isSingle ? 'always' : 'handled';

  const box = [
    styles.content,
    isKeyboardShowing && deviceInfo.os === 'android' && own.belowKeyboardShift,
    !deviceLandscape && own.upright,
    style,
    deviceLandscape && [own.wholeScreen, besideBars],
    isSplit && own.panes,
  ];

  const message = (
    <>
      {deviceLandscape ? (
        <View style={own.heading}>
          <Badge {...props} style={undefined} />
          <View style={own.headingText}>
            <Title text={header} isScrollable={scrollableHeader && !isSplit} />
          </View>
        </View>
      ) : (
        <View style={styles.header}>
          <Title text={header} isScrollable={scrollableHeader} />
        </View>
      )}
      {separatingLine && <View style={styles.line} />}
      {Boolean(body) && (
        <View style={[styles.body, !children && own.alone]}>
          <Text style={[fonts.bodyText, styles.bodyText]}>{body}</Text>
          {props.highlight}
        </View>
      )}
      {children ? <View style={styles.childrenContainer}>{children}</View> : null}
    </>
  );

  const controls = loading ? (
    <ActivityIndicator
      size="large"
      color={props.themeColor}
      accessibilityLabel="Loading"
      style={isSplit ? own.stackedSpinner : own.spinner}
    />
  ) : (
    <DialogButtons {...props} isStacked={isSplit} hideRightButton={screens?.hideRightButton} />
  );

  return (
    <Overlay label={header} inPlace={noPortal} onBack={props.onBack}>
      <ScrollView
        scrollEnabled={false}
        keyboardShouldPersistTaps={taps}
        contentContainerStyle={deviceLandscape ? own.fill : [styles.containerNoFlex, belowBars]}
      >
        <View style={box}>
          {!deviceLandscape && <Badge {...props} style={styles.imageContainer} />}
          <ScrollPanel
            keyboardShouldPersistTaps={taps}
            style={isSplit ? own.pane : own.main}
            contentContainerStyle={[
              isSplit && own.leftPane,
              // The caller's content fills the space, as it may hold lists that scroll; a text alone grows with its
              // length.
              children && !isSplit ? own.fill : own.grow,
            ]}
          >
            {screens ? <View style={own.screen}>{screens.leftScreen}</View> : message}
          </ScrollPanel>
          <View style={isSplit ? [own.pane, own.rightPane] : styles.buttons}>
            {screens && (
              <>
                <ScrollView keyboardShouldPersistTaps={taps} style={own.main} contentContainerStyle={own.rightScreen}>
                  <Title text={header} />
                  <View style={own.screen}>{screens.rightScreen}</View>
                </ScrollView>
                {screens.rightScreenFooter}
              </>
            )}
            {controls}
          </View>
        </View>
      </ScrollView>
    </Overlay>
  );
};

const own = StyleSheet.create({
  upright: { height: '90%' },
  wholeScreen: { width: '100%', height: '100%', borderRadius: 0 },
  belowKeyboardShift: { marginTop: moderateScale(30) },
  fill: { flex: 1 },
  grow: { flexGrow: 1 },
  alone: { flexGrow: 1, justifyContent: 'center' },
  main: { flex: 1, width: '100%' },

  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    marginTop: moderateScale(20),
    marginBottom: moderateScale(10),
    paddingHorizontal: moderateScale(16),
  },
  headingText: { flex: 1, justifyContent: 'center', marginLeft: moderateScale(10) },
  scrollableTitle: { maxHeight: moderateScale(90), flexGrow: 0 },

  panes: { flexDirection: 'row', alignItems: 'stretch' },
  pane: { flex: 1 },
  leftPane: { marginHorizontal: '5%', paddingVertical: moderateScale(20) },
  rightPane: { justifyContent: 'flex-end', backgroundColor: appColors.gray6 },
  rightScreen: { flexGrow: 1, paddingVertical: moderateScale(10) },
  screen: { flexGrow: 1, width: '100%', alignItems: 'center' },

  spinner: { flex: 1 },
  stackedSpinner: { margin: moderateScale(20) },
});
