import { StyleSheet, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { MarkdownText } from '@/components/texts/MarkdownText';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getMarkedDownFromRecord } from '../../rules/texts';

const { warningControlBGColor, warningControlBorderColor, warningTextColor } = appColors.documentation;

export const Announcements = ({ texts }: { texts: string[] }) =>
  texts.length > 0 && (
    <View style={styles.box}>
      {texts.map((text, index) => (
        <View key={`${index} ${text}`} style={styles.row}>
          <IconFA name="exclamation-triangle" type="FontAwesome5" color={warningTextColor} />
          <View style={styles.text}>
            <MarkdownText text={getMarkedDownFromRecord(String(text))} color={warningTextColor} />
          </View>
        </View>
      ))}
    </View>
  );

const styles = StyleSheet.create({
  box: {
    paddingHorizontal: moderateScale(10),
    borderRadius: moderateScale(10),
    borderWidth: 1,
    borderColor: warningControlBorderColor,
    backgroundColor: warningControlBGColor,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: moderateScale(10) },
  text: { flex: 1 },
});
