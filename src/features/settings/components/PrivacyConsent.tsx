import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { SwitchRow } from '@/components/inputs/SwitchRow';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { browser } from '@/platform/browser';
import { config } from '@/platform/config';
import { updateAllowPerformanceData, updateAllowProductData } from '../actions';
import { getAllowPerformanceData, getAllowProductData } from '../selectors';

type Props = {
  textColor?: string;
  /** On a coloured background. */
  inverted?: boolean;
};

type ChoiceProps = { text: string; value: boolean; onChange: (value: boolean) => void } & Required<Props>;

const Choice = ({ text, value, onChange, textColor, inverted }: ChoiceProps) => (
  <SwitchRow
    label={text}
    before={<Text style={[commonFonts.textRegularDp14Default, styles.text, { color: textColor }]}>{text}</Text>}
    value={value}
    onPress={() => onChange(!value)}
    trackColor={{ false: '#C3CBCD', true: inverted ? appColors.black : appColors.brandPrimary }}
    thumbColor={appColors.defaultSelectorBackgroundColor}
  />
);

/** The user's choices about which data may be sent to outside services. */
export const PrivacyConsent = ({ textColor = appColors.overDueGrey, inverted = false }: Props) => {
  const dispatch = useDispatch();
  const look = { textColor, inverted };
  return (
    <View>
      <Choice
        {...look}
        text="Allow the app to collect data to improve performance and stability"
        value={useSelector(getAllowPerformanceData)}
        onChange={(value) => dispatch(updateAllowPerformanceData(value))}
      />
      <Choice
        {...look}
        text="Allow the app to collect data to improve the product"
        value={useSelector(getAllowProductData)}
        onChange={(value) => dispatch(updateAllowProductData(value))}
      />
      {/* The whole text opens the page, as the address alone is hard to press. */}
      <Text
        accessibilityRole="link"
        onPress={() => browser.open(config.DATA_COLLECTION_URL).catch(() => {})}
        style={[styles.notice, { color: textColor }]}
      >
        {'For more information visit '}
        <Text style={[styles.link, { color: inverted ? textColor : appColors.continueBlue }]}>
          {config.DATA_COLLECTION_URL}
        </Text>
      </Text>
    </View>
  );
};

const styles = StyleSheet.create({
  text: { flex: 1 },
  notice: { ...commonFonts.textRegularDp12Default, paddingVertical: moderateScale(12) },
  link: { textDecorationLine: 'underline' },
});
