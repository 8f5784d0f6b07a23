import type { GenericCredentialsLog } from '../types';

export const checkGenericCredentialsByIntegration = (logs: GenericCredentialsLog[], integration: string): boolean =>
  logs.some((log) => log.integration === integration);
