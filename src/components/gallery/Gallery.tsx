import { type ReactNode, useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { appColors } from '@/core/palette';
import { deviceDimensions } from '@/core/sizes';
import { compareNames } from '@/core/sorting';
import { updateDeviceDimensions } from '@/features/device/actions';
import { orientation } from '@/platform/orientation';
import { Pressable } from '../buttons/presses';
import { useWindow } from '../hooks/useWindow';
import { commonFonts } from '../styles/fonts';
import type { Entry } from './entry';

const files = require.context('./entries', false, /\.tsx$/);
const entries = files
  .keys()
  .map((file) => files<{ entry: Entry }>(file).entry)
  .sort((a, b) => compareNames(a.name, b.name));

/** The component named in the address: `#gallery/Avatar` opens the gallery with that one only. */
const asked = () => globalThis.location?.hash.split('/')[1];

type ButtonProps = { text: string; isChosen?: boolean; onPress: () => void };
const Choice = ({ text, isChosen, onPress }: ButtonProps) => (
  <Pressable
    accessibilityRole="button"
    aria-selected={isChosen}
    onPress={onPress}
    style={[styles.choice, isChosen && styles.chosen]}
  >
    <Text style={isChosen ? commonFonts.textMediumDp14White : commonFonts.textMediumDp14Black}>{text}</Text>
  </Pressable>
);

const State = ({ name, isScreen, children }: { name: string; isScreen?: boolean; children: ReactNode }) => {
  const { width, height } = useWindow();
  return (
    <View accessibilityLabel={name} style={styles.state}>
      <Text style={commonFonts.textRegularDp12Gray1}>{name}</Text>
      <ScrollView horizontal>
        <View style={[styles.place, { width }, isScreen && { height }]}>{children}</View>
      </ScrollView>
    </View>
  );
};

export default function Gallery() {
  const dispatch = useDispatch();
  const [chosen, setChosen] = useState(() => entries.find(({ name }) => name === asked())?.name);
  const [isTurned, setIsTurned] = useState(false);

  // The kit reads the window's size from the store, so the gallery can show it sideways in an upright window.
  useEffect(() => {
    const show = () => {
      const { window } = deviceDimensions();
      const size = isTurned ? { width: window.height, height: window.width } : window;
      dispatch(updateDeviceDimensions({ window: size, screen: size }));
    };
    show();
    return orientation.watchDimensions(show);
  }, [dispatch, isTurned]);

  return (
    <View style={styles.page}>
      <View style={styles.bar}>
        <ScrollView horizontal contentContainerStyle={styles.choices}>
          <Choice text="Turn" isChosen={isTurned} onPress={() => setIsTurned(!isTurned)} />
          <Choice text="All" isChosen={!chosen} onPress={() => setChosen(undefined)} />
          {entries.map(({ name }) => (
            <Choice key={name} text={name} isChosen={name === chosen} onPress={() => setChosen(name)} />
          ))}
        </ScrollView>
      </View>
      <ScrollView>
        {entries
          .filter(({ name }) => !chosen || name === chosen)
          .map(({ name, states, isScreen }) => (
            <View key={name}>
              <Text accessibilityRole="header" style={[commonFonts.textBoldDp20Black, styles.name]}>
                {name}
              </Text>
              {Object.entries(states).map(([state, shown]) => (
                <State key={state} name={state} isScreen={isScreen}>
                  {shown}
                </State>
              ))}
            </View>
          ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: appColors.white },
  bar: { borderBottomWidth: 1, borderColor: appColors.gray4 },
  choices: { gap: 8, padding: 8 },
  choice: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 22,
    backgroundColor: appColors.gray5,
  },
  chosen: { backgroundColor: appColors.brandPrimary },
  name: { padding: 12, paddingBottom: 0 },
  state: { paddingVertical: 8 },
  place: { overflow: 'hidden', backgroundColor: appColors.defaultBackgroundColor },
});
