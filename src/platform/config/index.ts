import { builtIn } from './settings';
import type { Config } from './types';

export const config = builtIn satisfies Config;
