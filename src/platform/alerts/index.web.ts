import { showDialog } from './dialog';
import { oneByOne } from './oneByOne';
import type { Alerts } from './types';

export const alerts = { show: oneByOne(showDialog) } satisfies Alerts;
