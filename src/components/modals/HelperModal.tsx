import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { ActivityIndicator, ScrollView, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { DEBUG_REPORT_MODAL_MPA, UploadingStatus } from '@/features/settings/types';
import { TouchableOpacity } from '../buttons/presses';
import { useScreenStatus } from '../hooks/useScreenStatus';
import { commonFonts } from '../styles/fonts';
import { MarkdownText } from '../texts/MarkdownText';
import { Overlay } from './Overlay';
import { styles } from './styles';

type Props = {
  isVisible?: boolean;
  icon?: ReactNode;
  /** Puts `icon` on a filled circle. */
  isIcon?: boolean;
  iconBackgroundColor?: string;
  themeColor?: string;
  header?: string;
  /** Shows a spinner while the header says that an upload is running. */
  loadingIndicator?: boolean;
  hideSeparatingLine?: boolean;
  content: { modalText: string; modalList?: readonly { item: string; onPress?: () => void }[] };
  isMarkDown?: boolean;
  textOnly?: boolean;
  buttonLeft?: string;
  onButtonLeftPress?: () => void;
  buttonRight?: string;
  onButtonRightPress?: () => void;
  /** Milliseconds until `onTimeout` is called; 0 means never. */
  timeout?: number;
  onTimeout?: () => void;
  style?: StyleProp<ViewStyle>;
};

const UPLOADING = DEBUG_REPORT_MODAL_MPA[UploadingStatus.UPLOADING].header;

export const HelperModal = ({ isVisible, ...props }: Props) => (isVisible ? <Message {...props} /> : null);

const Message = ({ header, content, themeColor, textOnly, timeout, onTimeout, ...props }: Omit<Props, 'isVisible'>) => {
  const { deviceLandscape, height } = useScreenStatus();

  const end = useEffectEvent(() => onTimeout?.());
  const start = useEffectEvent(() => (timeout ? setTimeout(end, timeout) : undefined));
  useEffect(() => {
    const timer = start();
    return () => clearTimeout(timer);
  }, []);

  return (
    <Overlay label={header}>
      <View style={[props.style, own.area]}>
        <View style={[styles.content, own.box, { height: height * (deviceLandscape || !textOnly ? 0.7 : 0.5) }]}>
          <View style={[styles.badge, styles.imageContainer, own.badge, { borderColor: themeColor }]}>
            <View style={[styles.customerIcon, props.isIcon && { backgroundColor: props.iconBackgroundColor }]}>
              {props.icon}
            </View>
          </View>
          <View style={own.header}>
            <Text accessibilityRole="header" style={[commonFonts.textRegularDp20Default, own.headerText]}>
              {header}
            </Text>
            {props.loadingIndicator && header === UPLOADING && (
              <ActivityIndicator
                size={moderateScale(20)}
                color={appColors.continueBlue}
                accessibilityLabel="Uploading"
              />
            )}
          </View>
          {!props.hideSeparatingLine && <View style={own.line} />}
          <ScrollView style={own.content}>
            {props.isMarkDown ? (
              <MarkdownText text={content.modalText} />
            ) : (
              <View style={own.row}>
                {!textOnly && <View style={own.bar} />}
                <Text style={[commonFonts.textRegularDp18Default, own.text]}>{content.modalText}</Text>
              </View>
            )}
            {content.modalList?.map(({ item, onPress }) => (
              <View key={item} style={own.row}>
                <View style={own.bullet} />
                <Text
                  accessibilityRole={onPress && 'button'}
                  onPress={onPress}
                  style={[commonFonts.textRegularDp18Default, own.text, onPress && own.link]}
                >
                  {item}
                </Text>
              </View>
            ))}
          </ScrollView>
          <View style={[styles.buttons, own.buttons]}>
            {Boolean(props.buttonLeft) && (
              <TouchableOpacity
                accessibilityRole="button"
                onPress={props.onButtonLeftPress}
                style={[styles.button, own.button]}
              >
                <Text style={commonFonts.textRegularDp16Default}>{props.buttonLeft}</Text>
              </TouchableOpacity>
            )}
            {Boolean(props.buttonRight) && (
              <TouchableOpacity
                accessibilityRole="button"
                onPress={props.onButtonRightPress}
                style={[styles.button, own.button, { backgroundColor: themeColor }]}
              >
                <Text style={[commonFonts.textRegularDp16Default, { color: getTextColorOnFill(themeColor) }]}>
                  {props.buttonRight}
                </Text>
              </TouchableOpacity>
            )}
          </View>
        </View>
      </View>
    </Overlay>
  );
};

const GREY = appColors.separatingLine;

const own = StyleSheet.create({
  area: { width: '95%', height: '95%', margin: 'auto', justifyContent: 'center' },
  box: { width: '100%' },
  badge: { borderWidth: 2, backgroundColor: appColors.white },
  header: { flexDirection: 'row', alignItems: 'center', marginTop: moderateScale(40), marginBottom: moderateScale(10) },
  headerText: { textAlign: 'center', marginHorizontal: moderateScale(8) },
  line: { width: '80%', height: 1, backgroundColor: GREY },
  content: { width: '80%', marginVertical: moderateScale(10) },
  row: { flexDirection: 'row', alignItems: 'center', marginVertical: moderateScale(5) },
  bar: { alignSelf: 'stretch', width: moderateScale(10), marginRight: moderateScale(10), backgroundColor: GREY },
  bullet: {
    width: moderateScale(10),
    height: moderateScale(10),
    borderRadius: moderateScale(5),
    marginRight: moderateScale(10),
    backgroundColor: GREY,
  },
  text: { flexShrink: 1 },
  link: { ...commonFonts.textBoldDp18Default, color: appColors.continueBlue, paddingVertical: moderateScale(10) },
  buttons: { justifyContent: 'flex-end' },
  button: { maxWidth: '50%' },
});
