import { StyleSheet, Text, View } from 'react-native';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { MarkdownText } from '@/components/texts/MarkdownText';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { Card } from './Card';

const GO = { icon: 'check', color: appColors.black, fill: appColors.green3 };
const STOP = { icon: 'xmark', color: appColors.white, fill: appColors.requiredTextColor };

type Props = { conditions: string; text: string; mayFly: boolean };

export const AirspaceAuthorisationCondition = ({ conditions, text, mayFly }: Props) => {
  const { icon, color, fill } = mayFly ? GO : STOP;
  return (
    <Card>
      <View style={[styles.banner, { backgroundColor: fill }]}>
        <IconFA name={icon} color={color} />
        <Text style={[styles.text, { color }]}>{text}</Text>
      </View>
      {conditions ? <MarkdownText text={conditions} /> : null}
    </Card>
  );
};

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    padding: moderateScale(12),
    borderRadius: moderateScale(30),
  },
  text: { ...commonFonts.textBoldDp18Black, flexShrink: 1 },
});
