import { StyleSheet, Text, View } from 'react-native';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { GAP, styles } from '../styles';
import { hint } from './styles';

const { warningTextColor } = appColors.documentation;
const accent = appColors.missionPlanning;

const FIELD = {
  icon: { name: 'chevron-down', type: 'Feather', fulfilledName: 'check', fulfilledType: 'FontAwesome' },
  text: 'Arrow reveals content',
};

const LEGEND = [
  { ...FIELD, title: 'Required selection/text field' },
  { ...FIELD, title: 'Optional selection/text field', isOptional: true },
  { icon: { name: 'location-dot', type: 'FontAwesome' }, title: 'Required Location', text: 'Opens the map screen' },
  {
    icon: { name: 'attachment', type: 'Entypo' },
    title: 'Optional Attachments',
    text: 'Opens the upload screen',
    isOptional: true,
  },
  {
    icon: { name: 'user-friends', type: 'FontAwesome5' },
    title: 'Optional Crew',
    text: 'Opens the additional crew screen',
    isOptional: true,
  },
  { icon: { name: 'file', type: 'FontAwesome6' }, title: 'Required Form', text: 'Opens the form screen' },
];

/** Explains the icons of the form's rows. */
export const NewMissionHintsOverview = () => (
  <View style={hint.box}>
    <View style={own.row}>
      <IconFA name="warning" type="AntDesign" size={moderateScale(20)} color={warningTextColor} />
      <Text style={hint.text}>
        <Text style={hint.bold}>Hints</Text> are turned on.
      </Text>
    </View>
    <View style={own.rule} />
    <View style={own.row}>
      <View style={own.sample} />
      <Text style={[hint.bold, own.fill]}>Required</Text>
      <View style={[own.sample, own.optional]} />
      <Text style={[hint.bold, own.fill]}>Optional</Text>
    </View>
    <View style={own.rule} />
    <Text style={hint.text}>Default Actioned</Text>
    {LEGEND.map(({ icon, title, text, isOptional }) => (
      <View key={title} style={own.row}>
        {[false, true].map((isFulfilled) => (
          <CircularIcon
            key={String(isFulfilled)}
            {...icon}
            isFulfilled={isFulfilled}
            iconColor={accent.defaultIconColor}
            fulfilledBackgroundColor={accent.activeIconBGColor}
            borderColor={isOptional ? accent.defaultIconBoardColor : appColors.white}
            borderStyle={isOptional ? 'dashed' : 'solid'}
            style={[styles.itemIcon, isFulfilled && own.overlapping]}
          />
        ))}
        <View style={own.fill}>
          <Text style={hint.bold}>{title}</Text>
          <Text style={hint.text}>{text}</Text>
        </View>
      </View>
    ))}
  </View>
);

const own = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: GAP },
  fill: { flex: 1 },
  rule: { height: 1, backgroundColor: warningTextColor },
  sample: { width: GAP * 4, height: GAP * 4, borderRadius: GAP * 2, backgroundColor: appColors.white },
  optional: { borderWidth: 2, borderStyle: 'dashed', borderColor: accent.defaultIconBoardColor },
  overlapping: { marginLeft: -GAP * 1.8 },
});
