import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Picture } from '@/assets/picture';
import { TouchableOpacity } from '@/components/buttons/presses';
import { CircularIcon } from '@/components/icons/CircularIcon';
import { IconFA } from '@/components/icons/IconFA';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import type { Choice } from '../rules/involvement';
import { GAP, IncidentReportStyles } from './styles';

type Props = {
  /** The label. It is also the first entry of the list, which means "no choice". */
  name: string;
  icon?: string | Picture;
  choices: Choice[];
  chosenId: number | null;
  onChoose: (id: number | null) => void;
};

/** A list of choices that opens in place and pushes down the content below it. */
export const DropDown = ({ name, icon, choices, chosenId, onChoose }: Props) => {
  const [isOpen, setOpen] = useState(false);
  const chosen = choices.find(({ id }) => id === chosenId);
  const choose = (id: number | null) => {
    setOpen(false);
    onChoose(id);
  };
  return (
    <View style={IncidentReportStyles.row}>
      {icon && <CircularIcon name={icon} radius={HEIGHT / 2} iconSize={HEIGHT / 2} style={styles.icon} />}
      <View style={[IncidentReportStyles.frame, IncidentReportStyles.fill]}>
        <TouchableOpacity
          accessibilityRole="button"
          accessibilityLabel={chosen ? `${name}: ${chosen.label}` : name}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.line}
        >
          <Text style={styles.label}>{chosen?.label ?? name}</Text>
          <IconFA type="Feather" name={isOpen ? 'chevron-up' : 'chevron-down'} color={appColors.black} />
        </TouchableOpacity>
        {isOpen &&
          [{ id: null, label: name }, ...choices].map(({ id, label }) => {
            const isChosen = id === (chosen?.id ?? null);
            return (
              <TouchableOpacity
                key={`${id} ${label}`}
                accessibilityRole="radio"
                aria-checked={isChosen}
                onPress={() => choose(id)}
                style={[styles.line, styles.entry]}
              >
                <Text style={[styles.label, commonFonts.textRegularDp16Black]}>{label}</Text>
                {isChosen && <IconFA type="Feather" name="check" color={appColors.brandPrimary} />}
              </TouchableOpacity>
            );
          })}
      </View>
    </View>
  );
};

const HEIGHT = moderateScale(52);

const styles = StyleSheet.create({
  icon: { alignSelf: 'flex-start', borderColor: appColors.gray3 },
  line: { ...IncidentReportStyles.row, minHeight: HEIGHT, paddingHorizontal: GAP, paddingVertical: GAP / 2 },
  entry: { borderTopWidth: 1, borderTopColor: appColors.gray5 },
  label: { ...commonFonts.textMediumDp16Black, flex: 1, minWidth: 0 },
});
