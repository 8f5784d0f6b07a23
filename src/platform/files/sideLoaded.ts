import '../config';
import '../deviceInfo';
import '../permissions';
import { randomId } from '../randomId';
import { offerToTests } from '../testDevice';

/**
 * Lets the browser play an Android phone with a side-loaded build, the only kind that collects logs, and its drone
 * app.
 */
export const offerSideLoadedPhone = (sharedStorage: string) =>
  offerToTests('sideLoaded', {
    play: ({ granted = true } = {}) => {
      window.device.config.set({ BUILD_ENVIRONMENT: 'sld' });
      window.device.info.set({ os: 'android', apiLevel: 35, systemName: 'Android', systemVersion: '15' });
      window.device.permissions.setAllFilesAccess(granted);
    },
    writeLog: async (time = Date.now(), text = `Flight ${randomId()}`) => {
      const modified = new Date(time);
      const stamp = modified.toISOString().replace(/T(..):(..):(..)\.(...)Z/, '_[$1-$2-$3-$4]');
      const path = `${sharedStorage}/DJI/dji.go.v4/FlightRecord/DJIFlightRecord_${stamp}.txt`;
      await window.device.files.write(path, text, modified.getTime());
      return path;
    },
  });
