import { uniqBy } from 'es-toolkit';
import type { Authority, WorkflowVersion } from '../types';

/** The authorities of the workflow, then the mission's own. */
export const authoritiesOf = (version: WorkflowVersion | null, additional: Authority[] = []): Authority[] =>
  uniqBy([version?.delegatedAuthority ?? [], version?.additionalAuthorities ?? [], additional].flat(), ({ id }) => id);
