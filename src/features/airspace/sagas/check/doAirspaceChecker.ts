import { isEqual } from 'es-toolkit';
import { call, delay, put, select } from 'typed-redux-saga';
import { getRequestHeaders } from '@/api/headers';
import { CustomErrorName } from '@/core/constants/errorNames';
import { AerowyndError } from '@/core/errors';
import type { MapFeature } from '@/features/map/types';
import { updateDraftJurisdiction } from '@/features/planMission/actions/draft';
import { worker } from '@/store/sagas/worker';
import {
  updateAirspaceCheckParameters,
  updateAirspaceCheckResult,
  updateAirspaceCheckSettingMaxHeight,
  updateAirspaceCheckSettingRadius,
  updateAirspaceCheckSettingRuleset,
  updateAirspaceErrorMessage,
  updateAirspaceFeatures,
  updateCheckpointTimezone,
  updateCurrentJurisdiction,
} from '../../actions';
import { chooseRuleset, findCheckPlace, showsPlace } from '../../rules/check';
import { isJurisdictionOutOfScope } from '../../rules/failures';
import { AIRSPACE_CHECK_FAILED_LABEL } from '../../rules/labels';
import {
  getAirspaceCheckParameters,
  getAirspaceCheckParamRuleset,
  getAirspaceQueryFeatures,
  getCurrentJurisdictionRulesetIdentifiers,
  getLastLotamSearchGeometry,
  getPlannedCheck,
  getPlannedRadius,
} from '../../selectors';
import type { CachedJurisdiction, PlannedCheck } from '../../types';
import { doHandleFetchNoticesAirspace } from '../doHandleFetchNoticesAirspace';
import { buildAirspaceCheckCommand } from './buildAirspaceCheckCommand';
import { prepareRequestHeadersForAirspaceCheck } from './checkerAccess';
import { lookUpJurisdiction } from './jurisdiction';
import { queryAirspaceChecker } from './queryAirspaceChecker';

/** Milliseconds before the checker is asked, in which a second tap can replace the first. */
const SETTLING_TIME = 450;

/**
 * A run finds the verdict and the notices for the map, the verdict on the open plan or on a mission that is being
 * opened, or only the jurisdiction of that mission.
 */
export type Purpose = 'map' | 'plan' | 'mission' | 'jurisdiction';

export type Run = {
  purpose: Purpose;
  queryFeatures: MapFeature[];
  /** The plan whose verdict is asked for; null for any other purpose. */
  plan: PlannedCheck | null;
  requiresExternalUrl?: boolean;
  /** The current jurisdiction if the checkpoint lies in it. */
  cached?: CachedJurisdiction;
  setsDraftJurisdiction: boolean;
};

function* check(run: Run) {
  const { purpose, queryFeatures, cached } = run;
  const featuresBefore = yield* select(getAirspaceQueryFeatures);
  const before = (yield* select(getCurrentJurisdictionRulesetIdentifiers)) ?? [];
  if (purpose !== 'jurisdiction') yield* put(updateAirspaceErrorMessage(null));

  const { checkpoint, location } = findCheckPlace(queryFeatures);
  const headers = yield* call(getRequestHeaders);
  const entry = cached ?? (yield* lookUpJurisdiction(checkpoint, headers));
  if (run.setsDraftJurisdiction) yield* put(updateDraftJurisdiction(entry?.jurisdiction));
  if (purpose === 'jurisdiction') return;

  yield* delay(SETTLING_TIME);
  const ownUrl = entry?.airspaceCheckerUrl;
  const needsOwn = Boolean(entry ? ownUrl : run.requiresExternalUrl);
  const access = yield* prepareRequestHeadersForAirspaceCheck(ownUrl, headers, needsOwn);

  if (!location) throw new AerowyndError(CustomErrorName.INVALID_COORDINATES);
  const features = yield* select(getAirspaceQueryFeatures);
  if (!showsPlace(features, queryFeatures)) {
    if (features !== featuresBefore) return; // another place was chosen meanwhile
    yield* put(updateAirspaceFeatures(queryFeatures));
  }
  if (run.plan) {
    // The plan has changed meanwhile, and its form starts another check.
    if (!isEqual(run.plan, yield* select(getPlannedCheck))) return;
    yield* put(updateAirspaceCheckSettingRuleset(run.plan.ruleset));
    yield* put(updateAirspaceCheckSettingMaxHeight(run.plan.maximumHeight));
    yield* put(updateAirspaceCheckSettingRadius(yield* select(getPlannedRadius)));
  }
  const ruleset = chooseRuleset({
    offered: entry?.rulesetIdentifiers ?? [],
    before,
    foundOwnChecker: !cached && Boolean(ownUrl),
    stored: yield* select(getAirspaceCheckParamRuleset),
  });
  const command = yield* call(buildAirspaceCheckCommand, location, entry?.jurisdiction, ruleset, purpose !== 'map');
  const result = yield* call(queryAirspaceChecker, command, access.headers, access.url, run.plan);
  if (!result) yield* put(updateAirspaceErrorMessage(AIRSPACE_CHECK_FAILED_LABEL));

  const bounds = yield* select(getLastLotamSearchGeometry);
  if (purpose === 'map' && bounds) yield* call(doHandleFetchNoticesAirspace, bounds, location);
}

function* forgetCheck({ plan }: Run, failure: unknown) {
  const isOutOfScope = isJurisdictionOutOfScope(failure);
  if (isOutOfScope) yield* put(updateCurrentJurisdiction());
  yield* put(isOutOfScope ? updateAirspaceCheckResult(null, plan) : updateAirspaceCheckResult());
  const { startTime, endTime, duration } = (yield* select(getAirspaceCheckParameters)) ?? {};
  // Keep a time window that was picked by hand: the crew's next tap is about the same window.
  yield* put(updateAirspaceCheckParameters(duration === null ? { startTime, endTime, duration } : undefined));
  if (isOutOfScope) yield* put(updateCheckpointTimezone());
  else yield* put(updateAirspaceErrorMessage(AIRSPACE_CHECK_FAILED_LABEL));
}

export function* doAirspaceChecker(run: Run) {
  yield* call(worker({ doAirspaceChecker: check }, { failed: (failure) => forgetCheck(run, failure) }), run);
}
