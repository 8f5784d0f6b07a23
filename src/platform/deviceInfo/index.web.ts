import { version } from '../../../package.json';
import { remembered } from '../browserMemory';
import { randomId } from '../randomId';
import { offerToTests } from '../testDevice';
import type { DeviceInfo } from './types';

const id = remembered('uniqueId', '');
const changes = remembered<Partial<DeviceInfo>>('info', {});

const isTablet = () => Math.min(window.innerWidth, window.innerHeight) >= 600;

const own = {
  os: 'web',
  apiLevel: 0,
  manufacturer: 'Browser',
  appName: 'Orvane',
  version,
  buildNumber: '0',
  readableVersion: `${version}.0`,
  systemName: 'Web',
  systemVersion: '',
  deviceName: 'Web browser',
  get deviceType() {
    return isTablet() ? 'Tablet' : 'Handset';
  },
  deviceId: 'browser',
  hardware: 'browser',
  product: 'browser',
  hasNotch: false,

  uniqueId: async () => {
    if (!id.get()) id.set(randomId());
    return id.get();
  },
  hasCamera: async () => true,
} satisfies DeviceInfo;

let played = changes.get();

/** The device that a test lets the browser play, else the browser itself. */
export const deviceInfo: DeviceInfo = new Proxy(own as DeviceInfo, {
  get: (facts, name) => Reflect.get(name in played ? played : facts, name),
});

offerToTests('info', {
  set: (given) => {
    changes.set(given);
    played = given;
  },
});
