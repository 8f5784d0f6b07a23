import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { TouchableOpacity } from '@/components/buttons/presses';
import { IconFA } from '@/components/icons/IconFA';
import { ConnectedAdvancedModal } from '@/components/modals';
import { Carousel } from '@/components/panels/Carousel';
import { commonFonts } from '@/components/styles/fonts';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { getAcknowledgeStatus } from '../../rules/formState';
import type { FormSection } from '../../types';
import { AcknowledgeButton } from '../controls/AcknowledgeButton';
import { SectionControls } from './SectionControls';
import { SectionTitle } from './SectionTitle';
import { styles } from './styles';
import type { FormView } from './types';

type Props = {
  view: FormView;
  section: FormSection;
  /** Called when another card has come into view. */
  onTurn: () => void;
  onClose: () => void;
};

/** A repeating section on its own, with one card for each repetition. */
export const RepeatingSection = ({ view, section, onTurn, onClose }: Props) => {
  const { form, send, viewingMode, isAcknowledgementForm, stepThemeColor: color } = view;
  const [index, setIndex] = useState(0);
  const [removing, setRemoving] = useState<number>();
  const accepted = getAcknowledgeStatus(form, section).map((isAccepted) => isAccepted || !isAcknowledgementForm);
  const { length } = accepted;

  const turnTo = (entry: number) => {
    setIndex(entry);
    onTurn();
  };
  const add = () => send({ type: 'addRepetition', section });
  const accept = (entry: number) => {
    send({ type: 'acceptRepetition', section, entry });
    if (entry < length - 1) turnTo(entry + 1);
  };
  const remove = () => {
    if (removing === undefined) return;
    send({ type: 'removeRepetition', section, entry: removing });
    if (length === 1) onClose();
    else setIndex(Math.min(removing, length - 2));
  };

  if (length === 0)
    return <Button title={section.name} color={color} disabled={viewingMode} style={styles.item} onPress={add} />;

  return (
    <>
      <View style={[styles.item, own.header]}>
        <SectionTitle title={section.name} color={color} roomAtEnd={moderateScale(viewingMode ? 110 : 150)} />
        <View style={own.counter}>
          <Text style={[commonFonts.textMediumDp18White, { color: getTextColorOnFill(color) }]}>
            {`${index + 1} / ${length}`}
          </Text>
          {!viewingMode && (
            <TouchableOpacity accessibilityRole="button" accessibilityLabel="Add" onPress={add} style={own.target}>
              <View style={own.add}>
                <IconFA name="plus-circle" size={moderateScale(24)} color={color} />
              </View>
            </TouchableOpacity>
          )}
        </View>
      </View>
      <Carousel index={index} onIndexChange={turnTo} cardShare={0.9}>
        {accepted.map((isAcknowledged, entry) => (
          <View key={entry} style={own.page}>
            <View style={styles.card}>
              {!viewingMode && (
                <TouchableOpacity
                  accessibilityRole="button"
                  accessibilityLabel="Delete"
                  onPress={() => setRemoving(entry)}
                  style={[own.target, own.delete]}
                >
                  <Text style={commonFonts.textBoldDp20Black}>X</Text>
                </TouchableOpacity>
              )}
              <SectionControls view={view} section={section} entry={entry} />
              {!viewingMode && (
                <AcknowledgeButton
                  isAcknowledged={isAcknowledged}
                  unAcknowledged={accepted.filter((isAccepted) => !isAccepted).length}
                  color={color}
                  onAcknowledge={() => accept(entry)}
                />
              )}
            </View>
            <Button title="Back" color={color} onPress={onClose} />
          </View>
        ))}
      </Carousel>
      <ConnectedAdvancedModal
        isVisible={removing !== undefined}
        header="Delete Form"
        body="Do you want to delete this form?"
        themeColor={color}
        onRightButtonPress={remove}
        onCloseModal={() => setRemoving(undefined)}
        style={own.dialog}
      />
    </>
  );
};

const TARGET = moderateScale(48);

const own = StyleSheet.create({
  header: { marginBottom: moderateScale(10) },
  counter: {
    position: 'absolute',
    right: moderateScale(40),
    bottom: 0,
    height: moderateScale(60),
    zIndex: 2,
    flexDirection: 'row',
    alignItems: 'center',
  },
  target: { width: TARGET, height: TARGET, alignItems: 'center', justifyContent: 'center' },
  add: {
    width: moderateScale(30),
    height: moderateScale(30),
    borderRadius: moderateScale(15),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: appColors.white,
  },
  dialog: { height: moderateScale(240) },
  page: { gap: moderateScale(20), paddingHorizontal: moderateScale(4) },
  delete: { alignSelf: 'flex-end', marginBottom: -moderateScale(10), zIndex: 1 },
});
