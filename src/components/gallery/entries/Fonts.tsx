import { Text, View } from 'react-native';
import * as fonts from '../../styles/fonts';
import type { Entry } from '../entry';

const { commonFonts, commonSize, ...labels } = fonts;

const list = (styles: object, fill?: string) => (
  <View style={{ backgroundColor: fill, padding: 8 }}>
    {Object.entries(styles).map(([name, style]) => (
      <Text key={name} style={style}>
        {name}
      </Text>
    ))}
  </View>
);

const fontsWhere = (keep: (name: string) => boolean) =>
  Object.fromEntries(Object.entries(commonFonts).filter(([name]) => keep(name)));
const isWhite = (name: string) => name.endsWith('White') || name === 'textOnImage';

export const entry: Entry = {
  name: 'Fonts',
  states: {
    'on light': list(fontsWhere((name) => !isWhite(name))),
    'on a colour': list(fontsWhere(isWhite), '#0072D6'),
    'option labels': list(labels),
  },
};
