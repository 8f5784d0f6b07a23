const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.transformer.getTransformOptions = async (_, { platform }) => {
  const { EXPO_PUBLIC_BUILD_ENVIRONMENT: build, EXPO_PUBLIC_BASE_URL: address } = process.env;
  // Also for builds that Gradle or Xcode start. In a browser the app asks the server that it came from.
  if (platform !== 'web' && !address && ['prod', 'slp', 'sld'].includes(build))
    throw new Error(`A "${build}" build needs the platform's address: set EXPO_PUBLIC_BASE_URL.`);
  // A module runs when it is first used, which takes a third off the app's start.
  return { transform: { inlineRequires: true } };
};
// The settings are written into the modules, so those made with other settings are of no use.
config.cacheVersion += Object.entries(process.env)
  .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
  .sort()
  .join();

module.exports = config;
