import { config } from '@/platform/config';
import { deviceInfo } from '@/platform/deviceInfo';

export const { BASE_URL, SSO_ISSUER, BUILD_ENVIRONMENT } = config;
export const WEBVIEW_BASE_URL = config.WEBVIEW_BASE_URL || BASE_URL;
export const isSideLoadedVersion = BUILD_ENVIRONMENT === 'sld' || BUILD_ENVIRONMENT === 'slp';

/** Sent with every request, crash record and debug report. */
export const ReadableVersionWithPlatform = `Orvane-${deviceInfo.os} ${deviceInfo.readableVersion}`;

export const positionOptions = {
  enableHighAccuracy: true,
  timeout: 20000,
  maximumAge: 5000,
  distanceFilter: 5,
};

/** Whether an address is the platform's own, so that the user's token may go there. */
export const isPlatformUrl = (address: string): boolean => {
  try {
    const base = new URL(BASE_URL);
    const { origin, pathname, username, password } = new URL(address, BASE_URL);
    const path = base.pathname.replace(/\/$/, '');
    return origin === base.origin && !username && !password && `${pathname}/`.startsWith(`${path}/`);
  } catch {
    return false;
  }
};

/** Whether the platform itself answers at an address. Other services may share its host, with keys of their own. */
export const isPlatformApiUrl = (address: string): boolean =>
  isPlatformUrl(address) && /\/(mobileapi|publicapi|graphql)(\/|$)/.test(new URL(address, BASE_URL).pathname);
