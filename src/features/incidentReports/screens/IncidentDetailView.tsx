import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, TextInput, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { goBack, navigate } from '@/navigation/service/navigation';
import { keyboard } from '@/platform/keyboard';
import { setDetails } from '../actions';
import { Buttons, IncidentScreen } from '../components/IncidentScreen';
import { PhotoPane } from '../components/PhotoPane';
import { GAP, IncidentReportStyles } from '../components/styles';
import { IMPACTS_PROPERTIES_MAP } from '../rules/impacts';
import { getNewIncidentReport } from '../selectors';

/** Asks for a description of what happened, and for photos. */
export const IncidentDetailView = () => {
  const dispatch = useDispatch();
  const { isLandscape } = useWindow();
  const input = useRef<TextInput>(null);
  const { impacts, report: held } = useSelector(getNewIncidentReport).body;
  const [report, setReport] = useState(held ?? '');
  const [isOnFocus, setOnFocus] = useState(false);
  const [modalVisible, setModalVisible] = useState(false);

  // Android's back button hides the keyboard, but the input keeps the focus. Remove it, or the footer would stay
  // hidden.
  useEffect(() => keyboard.watch((isShown) => isShown || input.current?.blur()), []);

  const openPane = () => {
    input.current?.blur();
    setModalVisible(true);
  };
  const keep = () => dispatch(setDetails(report));
  const leave = () => {
    keep();
    goBack();
  };
  const goOn = () => {
    keep();
    navigate('involvement');
  };
  const footer = !isOnFocus && !modalVisible && (
    <Buttons>
      <Button title="BACK" color={appColors.gray5} onPress={leave} />
      <Button title="NEXT" color={appColors.buttonColor} onPress={goOn} />
    </Buttons>
  );
  const pane = modalVisible && <PhotoPane onClose={() => setModalVisible(false)} />;
  return (
    <IncidentScreen title="Details" onBack={leave} footer={footer} pane={pane}>
      <View style={isLandscape ? IncidentReportStyles.row : styles.question}>
        <Text style={commonFonts.textMediumDp16Black}>What happened?</Text>
        {impacts && (
          <Text style={[commonFonts.textRegularDp14Black, isLandscape && IncidentReportStyles.fill]}>
            {`Reported as "${IMPACTS_PROPERTIES_MAP[impacts].name}". Describe all other impacts here.`}
          </Text>
        )}
      </View>
      <TextInput
        ref={input}
        accessibilityLabel="What happened?"
        multiline
        value={report}
        onChangeText={setReport}
        onFocus={() => setOnFocus(true)}
        onBlur={() => {
          setOnFocus(false);
          keep(); // the app may end while the camera is open
        }}
        style={styles.input}
      />
      {/* In landscape, a second row would be hidden behind the footer. */}
      <View style={[styles.media, isLandscape && flex.row]}>
        <View style={isLandscape && styles.wider}>
          <Button title="Make a Video / Audio Recording" color={appColors.buttonDisabledColor} disabled />
        </View>
        <View style={isLandscape && IncidentReportStyles.fill}>
          <Button title="Take Photos" color={appColors.rtfColor} onPress={openPane} />
        </View>
      </View>
    </IncidentScreen>
  );
};

const LINE = moderateScale(22);

const styles = StyleSheet.create({
  question: { gap: GAP / 2 },
  input: {
    ...IncidentReportStyles.frame,
    ...commonFonts.textRegularDp16Black,
    height: 4 * LINE + 2 * GAP,
    padding: GAP,
    textAlignVertical: 'top',
  },
  media: { gap: GAP },
  wider: { flex: 1.5 },
});
