import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Switch } from '@/components/inputs/Switch';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { browser } from '@/platform/browser';
import { config } from '@/platform/config';
import { deviceInfo } from '@/platform/deviceInfo';
import { updateAllowPerformanceData, updateAllowProductData } from '../actions';
import { getAllowPerformanceData, getAllowProductData } from '../selectors';

type Props = {
  textColor?: string;
  /** On a coloured background. */
  inverted?: boolean;
};

type ChoiceProps = { text: string; value: boolean; onChange: (value: boolean) => void } & Required<Props>;

const Choice = ({ text, value, onChange, textColor, inverted }: ChoiceProps) => (
  <View style={styles.row}>
    <Text style={[commonFonts.textRegularDp14Default, styles.text, { color: textColor }]}>{text}</Text>
    <Switch
      accessibilityLabel={text}
      value={value}
      onValueChange={onChange}
      trackColor={{ false: '#C3CBCD', true: inverted ? appColors.black : appColors.brandPrimary }}
      thumbColor={appColors.defaultSelectorBackgroundColor}
      style={styles.switch}
    />
  </View>
);

/** What may leave the device for outside services. */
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
      {/* All of it can be pressed: the address alone is a small target. */}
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
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: moderateScale(12) },
  text: { flex: 1 },
  switch: { transform: [{ scale: deviceInfo.os === 'ios' ? 0.85 : 1.1 }] },
  notice: { ...commonFonts.textRegularDp12Default, paddingVertical: moderateScale(12) },
  link: { textDecorationLine: 'underline' },
});
