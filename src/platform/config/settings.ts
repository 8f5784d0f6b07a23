import type { Config } from './types';

const BUILD_ENVIRONMENT = process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT ?? 'dev';

export const isTestBuild = !['prod', 'slp', 'sld'].includes(BUILD_ENVIRONMENT);

// The variables are written out one by one, because the bundler replaces exactly these expressions by their values.
export const settingsFor = (BASE_URL: string): Config => ({
  BASE_URL,
  WEBVIEW_BASE_URL: process.env.EXPO_PUBLIC_WEBVIEW_BASE_URL ?? '',
  SSO_ISSUER: process.env.EXPO_PUBLIC_SSO_ISSUER ?? `${BASE_URL}/sso`,
  URL_SCHEME: process.env.EXPO_PUBLIC_URL_SCHEME ?? 'orvane',
  BUILD_ENVIRONMENT,
  environment: process.env.EXPO_PUBLIC_ENVIRONMENT ?? 'local',
  REACHABILITY_URL: process.env.EXPO_PUBLIC_REACHABILITY_URL ?? `${BASE_URL}/reachable`,
  MAP_BASE_URL: process.env.EXPO_PUBLIC_MAP_BASE_URL ?? `${BASE_URL}/map`,
  MAP_ACCESS_TOKEN: process.env.EXPO_PUBLIC_MAP_ACCESS_TOKEN ?? 'local',
  MAP_STYLES: {
    'streets-v11': process.env.EXPO_PUBLIC_MAP_STREET_STYLE,
    'satellite-streets-v11': process.env.EXPO_PUBLIC_MAP_SATELLITE_STYLE,
    'light-v10': process.env.EXPO_PUBLIC_MAP_LIGHT_STYLE,
  },
  SENTRY_DSN: process.env.EXPO_PUBLIC_SENTRY_DSN ?? '',
  MIXPANEL_TOKEN: process.env.EXPO_PUBLIC_MIXPANEL_TOKEN ?? '',
  WEB_APP_URL: process.env.EXPO_PUBLIC_WEB_APP_URL ?? 'https://app.aerowynd.example',
  TERMS_URL: process.env.EXPO_PUBLIC_TERMS_URL ?? 'https://aerowynd.example/terms-of-use',
  PRIVACY_POLICY_URL: process.env.EXPO_PUBLIC_PRIVACY_POLICY_URL ?? 'https://aerowynd.example/privacy-policy',
  DATA_COLLECTION_URL: process.env.EXPO_PUBLIC_DATA_COLLECTION_URL ?? 'https://aerowynd.example/data-collection',
  DELETE_ACCOUNT_URL:
    process.env.EXPO_PUBLIC_DELETE_ACCOUNT_URL ?? 'https://help.aerowynd.example/deleting-your-account',
  KNOWLEDGE_BASE_URL: process.env.EXPO_PUBLIC_KNOWLEDGE_BASE_URL ?? 'https://help.aerowynd.example',
  SUPPORT_EMAIL: process.env.EXPO_PUBLIC_SUPPORT_EMAIL ?? 'support@aerowynd.example',
  SALES_EMAIL: process.env.EXPO_PUBLIC_SALES_EMAIL ?? 'sales@aerowynd.example',
  CASA_UNSAFE_OPERATIONS_URL:
    process.env.EXPO_PUBLIC_CASA_UNSAFE_OPERATIONS_URL ?? 'https://casa.example/unsafe-drones',
  CASA_REFERENCE_NUMBER_URL: process.env.EXPO_PUBLIC_CASA_REFERENCE_NUMBER_URL ?? 'https://casa.example/arn',
  AIP_URL: process.env.EXPO_PUBLIC_AIP_URL ?? 'https://airservices.example/aip',
  NAIPS_URL: process.env.EXPO_PUBLIC_NAIPS_URL ?? 'https://airservices.example/naips',
  ATSB_NOTIFICATION_URL: process.env.EXPO_PUBLIC_ATSB_NOTIFICATION_URL ?? 'https://atsb.example/notification-form',
  ATSB_PHONE_NUMBER: process.env.EXPO_PUBLIC_ATSB_PHONE_NUMBER ?? '1800 011 034',
});
