import { uniqBy } from 'es-toolkit';
import type { FastifyInstance } from 'fastify';
import { record } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { numbersIn } from '../query';
import { mergeAnswers } from '../rules/answers';
import { responsesByStep } from '../rules/commands';
import { missionDocumentation, workflowDocumentation } from '../rules/documentation';
import { missionFor, organisationsOf } from '../world';
import { missionOf, type WithId } from './missions';

const MOST_MISSIONS = 5;
const answers = record({ formResponses: responsesByStep }, 'formResponses');

export const documentation = (app: FastifyInstance, context: Context): void => {
  app.get('/mobileapi/user/missions/documentation', async (request) => {
    const ids = numbersIn(request.query, 'missionId');
    if (ids.length > MOST_MISSIONS)
      throw new Refusal(400, `Ask for ${MOST_MISSIONS} missions at most.`, { fields: { missionId: { code: 'Size' } } });
    return ids.map((id) => missionDocumentation(missionFor(context.world, userOf(request), id)));
  });
  app.get<WithId>('/mobileapi/user/missions/:id/documentation', async (request) =>
    missionDocumentation(missionOf(context, request)),
  );
  app.put<WithId>('/mobileapi/user/missionPlanning/:id/documentation', async (request) => {
    const { kept } = missionOf(context, request);
    kept.answers = mergeAnswers(kept.answers, answers(request.body, '').formResponses);
    return {};
  });
  app.get('/mobileapi/user/missionPlanning/workflows', async (request) => {
    const wanted = numbersIn(request.query, 'workflowId');
    const versions = organisationsOf(context.world, userOf(request)).flatMap(({ workflows }) => workflows);
    return uniqBy(versions, ({ workflowId }) => workflowId)
      .filter(({ workflowId }) => wanted.includes(workflowId))
      .map(workflowDocumentation);
  });
};
