import { settingsFor } from './settings';
import type { Config } from './types';

export const config = settingsFor(process.env.EXPO_PUBLIC_BASE_URL ?? '') satisfies Config;
