import type { UserAuthority } from '@/features/userAuthorities/types';

export type Authentications = {
  isAuthenticated: boolean;
  /** As the sign-in client reports it; empty when signed out. */
  accessTokenExpirationDate: string;
};

export const DEFAULT_AUTHENTICATIONS: Authentications = { isAuthenticated: false, accessTokenExpirationDate: '' };

export type NotamAccess = {
  available: boolean;
  integration: string | null;
  credentialsConfigured: boolean;
};

type JurisdictionAuthority = { id: number; name: string };

export type UserJurisdiction = {
  id: number;
  name: string;
  enabled: boolean;
  identifier: string;
  ansp: JurisdictionAuthority;
  caa: JurisdictionAuthority;
  atsb: JurisdictionAuthority;
  usersIdentifier: {
    id: number;
    name: string;
    identifier: string;
    startDate: string;
    expiryDate: string;
    status: string;
  } | null;
  /** Absent only in state stored before the field existed. */
  notamAccess?: NotamAccess;
};

export type AuthenticatedUser = {
  id: number;
  firstName: string;
  lastName: string;
  email: string;
  phoneNumber: string | null;
  personalOrganisationId?: number;
  defaultOrganisationId?: number;
  activeJurisdictions?: UserJurisdiction[];
};

export type LoginUserRecord = {
  id: number;
  onboardingDone: boolean;
  firstLoginTime: string;
  lastLoginTime?: string;
};

export type GenericCredentialsLog = {
  integration: string;
  message: string;
};

export type AuthState = {
  user: AuthenticatedUser | null;
  error: string;
  lastLoginUser: AuthenticatedUser | null;
  loginUserList: LoginUserRecord[];
  userAuthorities: UserAuthority[];
  isPostLogin: boolean;
  isPostLoginFailing: boolean;
  genericCredentialsLogs: GenericCredentialsLog[];
  updatingGenericCredentials: boolean;
  authentications: Authentications;
  isSameUser: boolean;
  verifyIsCancelled: boolean;
  onVerify: boolean;
  onNetworkError: boolean;
  loginFlowActive: boolean;
  lastRefreshedAppVersion: string | null;
};

export const initialAuthState: AuthState = {
  user: null,
  error: '',
  lastLoginUser: null,
  loginUserList: [],
  userAuthorities: [],
  isPostLogin: false,
  isPostLoginFailing: false,
  genericCredentialsLogs: [],
  updatingGenericCredentials: false,
  authentications: DEFAULT_AUTHENTICATIONS,
  isSameUser: true,
  verifyIsCancelled: false,
  onVerify: false,
  onNetworkError: false,
  loginFlowActive: false,
  lastRefreshedAppVersion: null,
};

export type VerificationState = {
  /** The route to go back to once the login has been verified. */
  lastNavBeforeVerification?: string;
};

export const initialVerificationState: VerificationState = {};

/**
 * @public Accounts are created and recovered on the login server's pages, so no screen of the app shows these stages.
 */
export enum SignUpStage {
  CREATING_ACCOUNT,
  VERIFYING_CODE,
  CREATING_PASSWORD,
  CREATED_ACCOUNT,
}

/** @public */
export const SIGN_UP_SECTION_TITLE = [
  'Create Account',
  'Verify Account',
  'Create Password',
  'Account Created',
] as const;

/** @public */
export enum ResetPasswordStage {
  VERIFYING_ACCOUNT,
  VERIFYING_CODE,
  RESETTING_PASSWORD,
  RESET_PASSWORD_COMPLETED,
}

/** @public */
export const RESET_PASSWORD_SECTION_TITLE = ['Forgot your Password?', 'Verify Account', 'Create Password'] as const;

/** @public */
export const SUPPORTED_COUNTRY_CODES = ['au', 'nz'] as const;
