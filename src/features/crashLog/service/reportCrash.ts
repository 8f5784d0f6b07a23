import type { Dispatch } from '@reduxjs/toolkit';
import { ReadableVersionWithPlatform } from '@/core/config';
import { serializeError } from '@/core/logging';
import { nowToTheSecond } from '@/features/missions/rules/instants';
import type { SelectedOrganisation } from '@/features/organisations/types';
import { crashReporter } from '@/platform/crashReporter';
import { recordCrash } from '../actions';
import type { CrashReport } from '../types';

const CONTEXTS = { app: 'CustomErrorBoundary', card: 'CardErrorBoundary', screen: 'ScreenErrorBoundary' } as const;

type Crash = Pick<CrashReport, 'boundary' | 'componentStack' | 'route' | 'missionId'> & {
  error: unknown;
  organisationId?: SelectedOrganisation;
};

const attempt = (step: () => void) => {
  try {
    step();
  } catch {}
};

const send = (error: Error, { boundary, componentStack, route, organisationId, missionId }: CrashReport) =>
  crashReporter.captureException(error, {
    tags: {
      OV_context: CONTEXTS[boundary],
      error_boundary: boundary,
      ...(route && { route }),
      ...(organisationId && { organisation_id: String(organisationId) }),
      ...(missionId && { mission_id: String(missionId) }),
    },
    contexts: { react: { componentStack: componentStack ?? null } },
    extra: serializeError(error),
    level: boundary === 'app' ? 'fatal' : 'error',
  });

/** Records a crash that an error boundary has caught, on the device and with the crash reporter. Never throws. */
export const reportCrash = ({ error, organisationId, ...crash }: Crash, dispatch?: Dispatch): CrashReport => {
  const { message, stack } = error instanceof Error ? error : { message: '', stack: undefined };
  const record = {
    ...crash,
    organisationId: typeof organisationId === 'number' ? organisationId : undefined,
    message: message || String(error),
    stack,
    occurredAt: nowToTheSecond(),
    client: ReadableVersionWithPlatform,
  };
  attempt(() => dispatch?.(recordCrash(record)));
  attempt(() => send(error instanceof Error ? error : new Error(record.message), record));
  return record;
};
