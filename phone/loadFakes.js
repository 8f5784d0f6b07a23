const { readdirSync } = require('node:fs');
const { join } = require('node:path');

for (const name of ['AppState/AppState', 'Linking/Linking']) jest.unmock(`react-native/Libraries/${name}`);
jest.unmock('expo-file-system/legacy');

for (const file of readdirSync(join(__dirname, 'fakes')).sort()) require(`./fakes/${file}`);

require('react-native-gesture-handler/jestSetup');
