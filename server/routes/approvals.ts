import type { FastifyInstance, FastifyRequest } from 'fastify';
import { number, record } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { personOf } from '../demo/people';
import { idOf } from '../query';
import { cancelApproval, requestApprovals, submitApproval } from '../rules/approvals';
import { responses } from '../rules/commands';
import { refuseClosed } from '../rules/status';
import { missionFor } from '../world';

const request = record({ missionId: number }, 'missionId');
const submission = record({ formResponses: responses });

type WithApproval = { Params: { approvalId: string } };

export const approvals = (app: FastifyInstance, context: Context): void => {
  const path = '/mobileapi/user/missionPlanning';

  const found = (call: FastifyRequest<WithApproval>) => {
    const approvalId = idOf(call.params.approvalId);
    const owner = context.world.missions.find((mission) => mission.approvals.some(({ id }) => id === approvalId));
    const mission = owner && missionFor(context.world, userOf(call), owner.id);
    const approval = mission?.approvals.find(({ id }) => id === approvalId);
    if (!mission || !approval) throw new Refusal(404, 'There is no such approval.');
    return { mission, approval };
  };

  app.post(`${path}/missionApprovals`, async (call) => {
    const mission = missionFor(context.world, userOf(call), request(call.body, '').missionId);
    refuseClosed(mission);
    requestApprovals(context.world, mission);
    return {};
  });
  app.put<WithApproval>(`${path}/missionApprovals/:approvalId/submit`, async (call) => {
    const { mission, approval } = found(call);
    const answers = submission(call.body ?? {}, '').formResponses ?? [];
    submitApproval(mission, approval, personOf(userOf(call)) ?? null, answers);
    return {};
  });
  app.put<WithApproval>(`${path}/:approvalId/cancel`, async (call) => {
    cancelApproval(found(call).approval);
    return {};
  });
};
