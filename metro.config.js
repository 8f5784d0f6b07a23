const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.transformer.getTransformOptions = async (_, { platform }) => {
  const { EXPO_PUBLIC_BUILD_ENVIRONMENT: build, EXPO_PUBLIC_BASE_URL: address } = process.env;
  // Checked here, so that builds by Gradle and Xcode are checked too. In a browser the app uses the server that it
  // came from.
  if (platform !== 'web' && !address && ['prod', 'slp', 'sld'].includes(build))
    throw new Error(`A "${build}" build needs the platform's address: set EXPO_PUBLIC_BASE_URL.`);
  // Runs each module when it is first used, which makes the app's start a third shorter.
  return { transform: { inlineRequires: true } };
};
// The settings become part of the modules, so modules that were built with other settings cannot be used again.
config.cacheVersion += Object.entries(process.env)
  .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
  .sort()
  .join();

module.exports = config;
