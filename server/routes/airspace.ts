import type { FastifyInstance, FastifyRequest } from 'fastify';
import { anything, flag, listOf, number, record, text, time } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { airspaceNotifications, datasets } from '../demo/airspace';
import { numberIn, textIn } from '../query';
import { type AirspaceQuestion, checkAirspace } from '../rules/airspaceCheck';
import { geometry } from '../rules/commands';
import type { Tokens } from '../signOn/tokens';
import type { AuthorisationValidity } from '../types';
import { missionFor } from '../world';

const command = record(
  {
    startTime: time,
    endTime: time,
    location: geometry,
    maximumHeight: number,
    jurisdiction: text,
    ruleset: text,
    rpaList: listOf(anything),
    nearestFeatureSearch: flag,
    nearestFeatureSearchRadiusMeters: number,
  },
  'startTime',
  'endTime',
  'location',
);

const commandIn = ({ body }: FastifyRequest): AirspaceQuestion => {
  const { startTime, endTime, location, maximumHeight, jurisdiction, ruleset } = command(body, '');
  return {
    startTime,
    endTime,
    location,
    maximumHeight: maximumHeight ?? 0,
    ...(jurisdiction && { jurisdiction }),
    ...(ruleset && { ruleset }),
  };
};

export const airspace =
  (tokens: Tokens) =>
  (app: FastifyInstance, context: Context): void => {
    /** Checks the token for a jurisdiction's own checker, which does not accept the platform's tokens. */
    const checkerOf = async ({ headers }: FastifyRequest) => {
      const caller = await tokens.caller(headers.authorization);
      if (caller && 'checker' in caller) return caller;
      throw new Refusal(401, 'This checker needs a token of its own.');
    };

    app.post('/mobileapi/airspace/check', async (request) => checkAirspace(commandIn(request)));
    app.post('/mobileapi/airspace/token', async (request) => {
      const userId = userOf(request);
      const missionId = numberIn(request.query, 'missionId');
      if (missionId !== undefined) missionFor(context.world, userId, missionId);
      return { accessToken: await tokens.issueChecker(userId, missionId) };
    });
    app.get('/mobileapi/airspace/validDatasets', async () => ({ datasets: { airspace: datasets } }));
    app.get('/mobileapi/airspace/notifications', async ({ query }) => {
      const jurisdictionCode = textIn(query, 'jurisdictionCode') ?? '';
      return {
        jurisdictionCode,
        searchTime: textIn(query, 'time') ?? new Date().toISOString(),
        notifications: airspaceNotifications[jurisdictionCode] ?? [],
      };
    });

    app.post('/checkers/nzl/checker', async (request) => {
      await checkerOf(request);
      const result = checkAirspace(commandIn(request), 'NZL');
      if (!result) throw new Refusal(422, 'This checker knows New Zealand only.', { code: 'OUTSIDE_JURISDICTION' });
      return result;
    });
    app.get('/checkers/nzl/authorisations/:kind/operation/summary', async (request) => {
      const { missionId } = await checkerOf(request);
      const mission = context.world.missions.find(({ id }) => id === missionId);
      if (!mission) throw new Refusal(403, 'This token is not for a mission.');
      const validities = mission.airspaceAuthorisationList.map(({ validity }) => validity);
      const first = (['INVALID', 'PENDING', 'VALID'] as const).find((one) => validities.includes(one));
      const validity: AuthorisationValidity = first ?? validities.at(-1) ?? 'NONE';
      return { validity };
    });
  };
