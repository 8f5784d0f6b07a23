// Functions for the files in fakes/. These do what Kotlin and Swift do on a phone. All JavaScript above them is real,
// also that of the libraries.
const core = require('expo-modules-core');
const modules = require('react-native/Libraries/BatchedBridge/NativeModules').default;
const events = require('react-native/Libraries/EventEmitter/RCTDeviceEventEmitter').default;
const { declaredModules } = require('./declared');

const os = process.env.EXPO_OS;

/** The state of the phone that tests may see. Each fake adds its own part. It outlives the app. */
globalThis.phone ??= { problems: [], isOff: false };
const { phone } = globalThis;

let isAppEnded = false;
/** Ends the app as the system does, without warning. What the app still requests is neither done nor answered. */
phone.endApp = () => {
  isAppEnded = true;
};
const whileAppRuns =
  (fake) =>
  async (...args) =>
    isAppEnded ? new Promise(nothing) : fake(...args);

// Each module gets exactly the functions that this platform's source declares. The mocks of the presets have those of
// all platforms.
const declared = declaredModules(os);
const expoFakes = new Map();
const made = new Map();
const make = (name) => {
  const module = Object.assign(new core.NativeModule(), { __expo_module_name__: name });
  const fakes = expoFakes.get(name) ?? {};
  for (const [key, value] of Object.entries(fakes))
    if (!declared.has(name) || typeof value !== 'function' || /^[A-Z]/.test(key)) module[key] = value;
  for (const [key, isAsync] of declared.get(name) ?? []) {
    const fake = fakes[key] ?? (() => void phone.problems.push(`phone/fakes/ lacks ${name}.${key}`));
    module[key] = isAsync ? whileAppRuns(fake) : fake;
  }
  return module;
};
core.requireOptionalNativeModule = (name) => {
  // The native module of fetch is part of `expo` itself, whose sources are not read.
  if (!made.has(name) && (declared.has(name) || name === 'ExpoFetchModule')) made.set(name, make(name));
  return made.get(name) ?? null;
};
core.requireNativeModule = (name) => {
  const module = core.requireOptionalNativeModule(name);
  if (!module) throw new Error(`Cannot find native module '${name}'`);
  return module;
};

const nativeFakes = new Map();
const add = (all, name, fakes) => all.set(name, Object.assign(all.get(name) ?? {}, fakes)).get(name);
const nothing = () => {};

module.exports = {
  phone,
  isAndroid: os === 'android',

  /** Functions, constants and classes of Expo modules, by module. Several files may add to one module. */
  fakeExpoModules: (byName) => {
    for (const [name, fakes] of Object.entries(byName)) add(expoFakes, name, fakes);
  },
  emitFromExpoModule: (name, ...event) => phone.isOff || core.requireNativeModule(name).emit(...event),

  /** The same for React Native's own kind of modules. */
  fakeNativeModules: (byName) => {
    for (const [name, fakes] of Object.entries(byName))
      Object.defineProperty(modules, name, { value: add(nativeFakes, name, fakes), configurable: true });
  },
  emit: (...event) => phone.isOff || events.emit(...event),

  nothing,
  done: async () => {},
  emitter: { addListener: nothing, removeListeners: nothing },
  constants: (values) => ({ ...values, getConstants: () => values }),
  /** Empty classes, which libraries extend as soon as they are loaded. */
  classes: (...names) => Object.fromEntries(names.map((name) => [name, class {}])),
};
