const { emitFromExpoModule, fakeExpoModules, isAndroid, nothing, phone } = require('../native');

/** The options of the tasks that the system runs, by name. They outlive the app. */
phone.locationTasks = new Map();
/** The system's switch. */
phone.isLocationOff = false;
/** The answer when Android offers to switch it on, as it does for a watch. */
phone.agreesToLocation = false;
/** Android's, of the service behind a task. */
phone.isTrackNoticeShown = false;
/** The library forgets the service when the app ends, and then cannot end it. */
let hasService = false;
const watches = new Set();
/** Of the app's own module, for phones without Google's services. */
const ownWatches = new Set();
/** Android takes a task while the switch is off, and never asks for its positions. */
const deafTasks = new Set();

const at = (latitude, timestamp) => ({
  coords: { latitude, longitude: 149.1, altitude: 20, accuracy: 5, heading: 0, speed: 0 },
  timestamp,
});
const here = () => {
  if (phone.isLocationOff) throw new Error('Location services are disabled');
  return at(-35.3, Date.now());
};

/** Pairs of latitude and time. A task gets them as one batch; a watch gets none while the app is not in front. */
phone.move = (...steps) => {
  const locations = steps.map((step) => at(...step));
  for (const taskName of phone.locationTasks.keys()) {
    if (deafTasks.has(taskName)) continue;
    const event = { data: { locations }, error: null, executionInfo: { eventId: 'event', taskName } };
    emitFromExpoModule('ExpoTaskManager', 'TaskManager.executeTask', event);
  }
  if (phone.appState !== 'background')
    for (const watchId of watches)
      for (const location of locations)
        emitFromExpoModule('ExpoLocation', 'Expo.locationChanged', { watchId, location });
  if (phone.appState !== 'background')
    for (const id of ownWatches)
      for (const found of locations) emitFromExpoModule('DeviceLocationModule', 'position', { id, found });
};

const hasTask = (name) => phone.locationTasks.has(name);
const stopTask = (name) => {
  deafTasks.delete(name);
  if (!phone.locationTasks.delete(name)) throw new Error(`Task '${name}' not found`);
};

fakeExpoModules({
  DeviceLocationModule: {
    hasGoogleServices: true,
    getLastKnown: () => null,
    watch: (id) => void ownWatches.add(id),
    endWatch: (id) => void ownWatches.delete(id),
    startTask: (name, options) => void phone.locationTasks.set(name, options),
    stopTask,
    hasTask,
  },
  ExpoLocation: {
    getLastKnownPositionAsync: here,
    getCurrentPositionAsync: here,
    hasServicesEnabledAsync: () => !phone.isLocationOff,
    watchPositionImplAsync: (id) => {
      if (isAndroid && phone.agreesToLocation) phone.isLocationOff = false;
      if (here()) watches.add(id);
    },
    removeWatchAsync: (id) => void watches.delete(id),
    hasStartedLocationUpdatesAsync: hasTask,
    startLocationUpdatesAsync: (name, options) => {
      if (isAndroid && options.foregroundService && phone.appState === 'background')
        throw new Error("Couldn't start the foreground service. It cannot be started from the background");
      if (isAndroid && phone.isLocationOff) deafTasks.add(name);
      phone.locationTasks.set(name, options);
      hasService = isAndroid;
      phone.isTrackNoticeShown = isAndroid;
    },
    stopLocationUpdatesAsync: (name) => {
      if (hasService) phone.isTrackNoticeShown = false;
      stopTask(name);
    },
  },
  ExpoTaskManager: { EVENT_NAME: 'TaskManager.executeTask', notifyTaskFinishedAsync: nothing },
});
