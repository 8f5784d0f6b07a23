const { emitFromExpoModule, fakeExpoModules, isAndroid, nothing, phone } = require('../native');

/** The options of the tasks that the system runs, by name. They outlive the app. */
phone.locationTasks = new Map();
/** Whether the location is switched off in the system. */
phone.isLocationOff = false;
/** Whether the user agrees when Android offers to switch the location on, as it does for a watch. */
phone.agreesToLocation = false;
/** Whether Android shows the notice of the service behind a task. */
phone.isTrackNoticeShown = false;
/** Whether the library knows the service. It forgets it when the app ends, and then cannot end it. */
let hasService = false;
const watches = new Set();
/** The watches of the app's own module, for phones without Google's services. */
const ownWatches = new Set();
/** Tasks that Android accepted while the location was switched off. They never get a position. */
const deafTasks = new Set();

const at = (latitude, timestamp) => ({
  coords: { latitude, longitude: 149.1, altitude: 20, accuracy: 5, heading: 0, speed: 0 },
  timestamp,
});
const here = () => {
  if (phone.isLocationOff) throw new Error('Location services are disabled');
  return at(-35.3, Date.now());
};

/**
 * Moves the phone. Each step is a latitude and a time. A task gets all steps as one batch; a watch gets none while the
 * app is in the background.
 */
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
