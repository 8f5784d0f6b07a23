import type { FastifyInstance, FastifyRequest } from 'fastify';
import { type Context, userOf } from '../context';
import { neededNumberIn, numbersIn } from '../query';
import type { RegisterEntry } from '../types';
import { organisationFor } from '../world';

const PASSES: RegisterEntry = { registerStatus: 'ACTIVE', enforcementOutcome: 'PASS' };
const BASE = '/mobileapi/organisationAuthorities';

/** The endpoints for what the authorities' registers say about people and RPAs. */
export const registers = (app: FastifyInstance, context: Context): void => {
  const registersFor = (request: FastifyRequest) => {
    organisationFor(context.world, userOf(request), neededNumberIn(request.query, 'managingOrganisationId'));
    return context.world.registers;
  };

  app.get(`${BASE}/rpaRegisterStatuses`, async (request) => {
    const { rpas } = registersFor(request);
    return numbersIn(request.query, 'rpaId').map((entityId) => ({ entityId, ...(rpas[entityId] ?? PASSES) }));
  });
  app.get(`${BASE}/personnelRegisterStatuses`, async (request) => {
    const { persons } = registersFor(request);
    return numbersIn(request.query, 'personId').map((entityId) => ({ entityId, ...(persons[entityId] ?? PASSES) }));
  });
  app.get(`${BASE}/personnelMissionRegisterStatuses`, async (request) => {
    const { persons } = registersFor(request);
    const rpaIdList = numbersIn(request.query, 'rpaId');
    return numbersIn(request.query, 'personId').map((entityId) => ({
      entityId,
      registerStatusGroupList: [{ ...(persons[entityId] ?? PASSES), rpaIdList }],
    }));
  });
};
