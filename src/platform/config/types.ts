/** Settings that are fixed when the app is built. No address has a slash at its end. */
export type Config = {
  BASE_URL: string;
  /** Empty when the pages of the web view lie at `BASE_URL`. */
  WEBVIEW_BASE_URL: string;
  SSO_ISSUER: string;
  /** The app's own scheme, to which the sign-in page returns on phones. */
  URL_SCHEME: string;
  /** "prod", "slp" or "sld"; with any other value it is a test build. */
  BUILD_ENVIRONMENT: string;
  /** Name of the server environment. */
  environment: string;
  /** Answers status 204 when the device is online. */
  REACHABILITY_URL: string;

  MAP_BASE_URL: string;
  MAP_ACCESS_TOKEN: string;
  /** Addresses of base styles by name; one that is missing comes from `MAP_BASE_URL`. */
  MAP_STYLES: Record<string, string | undefined>;
  SENTRY_DSN: string;
  MIXPANEL_TOKEN: string;

  /** Pages and contacts that the app opens and sends nothing to. */
  WEB_APP_URL: string;
  TERMS_URL: string;
  PRIVACY_POLICY_URL: string;
  DATA_COLLECTION_URL: string;
  DELETE_ACCOUNT_URL: string;
  KNOWLEDGE_BASE_URL: string;
  SUPPORT_EMAIL: string;
  SALES_EMAIL: string;
  CASA_UNSAFE_OPERATIONS_URL: string;
  CASA_REFERENCE_NUMBER_URL: string;
  AIP_URL: string;
  NAIPS_URL: string;
  ATSB_NOTIFICATION_URL: string;
  /** The number as it is shown to the user. */
  ATSB_PHONE_NUMBER: string;
};
