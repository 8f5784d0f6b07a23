import type { FastifyInstance } from 'fastify';
import { anything, flag, listOf, number, oneOf, record, text, time } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { rpaTypeMaintenance } from '../demo/resources';
import { storeFile, uploadIn } from '../files';
import { idOf } from '../query';
import { addMaintenance } from '../rules/progress';
import type { MaintenanceLog } from '../types';
import { newId } from '../world';
import { missionOf, type WithId } from './missions';

const maintenanceCommand = record(
  {
    reasonForRequest: text,
    requestTime: time,
    resourceCategory: oneOf('CRAFT'),
    resourceId: number,
    safeToUse: flag,
    tasks: listOf(record({ componentId: number, notes: text, taskTypeId: number })),
  },
  'requestTime',
  'resourceId',
  'safeToUse',
);

const incidentCommand = record({
  impacts: text,
  incidentTime: time,
  pilotId: number,
  rpaId: number,
  missionId: number,
  report: text,
  photos: listOf(anything),
});

export const maintenance = (app: FastifyInstance, context: Context): void => {
  app.post<WithId>('/mobileapi/user/missions/:id/maintenance', async (request): Promise<MaintenanceLog> => {
    const mission = missionOf(context, request);
    const { requestTime, resourceId, safeToUse, tasks } = maintenanceCommand(request.body, '');
    const craft = context.world.crafts.find(({ id }) => id === resourceId);
    if (!craft) throw new Refusal(422, 'There is no such RPA.', { fields: { resourceId: { code: 'NotFound' } } });
    const known = rpaTypeMaintenance[craft.rpaTypeId];
    const log: MaintenanceLog = {
      id: newId(context.world),
      resourceCategory: 'CRAFT',
      resourceId,
      safeToUse,
      requestTime,
      activities: [
        {
          tasks: (tasks ?? []).map(({ componentId, notes, taskTypeId }) => {
            const component = known?.schematic.components.find(({ id }) => id === componentId);
            const taskType = known?.taskTypes.find(({ id }) => id === taskTypeId);
            return {
              notes: notes ?? '',
              taskType: taskType ? { id: taskType.id, name: taskType.name } : null,
              component: {
                id: componentId ?? 0,
                designation: component?.designation ?? '',
                componentType: { name: component?.componentType.name ?? '' },
              },
            };
          }),
        },
      ],
    };
    addMaintenance(context.world, mission, log);
    return log;
  });

  app.post('/mobileapi/user/incidentReports/new', async (request) => {
    const id = newId(context.world);
    const report = incidentCommand(request.body, '');
    context.world.incidentReports.push({ id, userId: userOf(request), report, attachmentIds: [] });
    return { id };
  });
  app.post<WithId>('/mobileapi/user/incidentReports/:id/attachments', async (request) => {
    const reportId = idOf(request.params.id);
    const userId = userOf(request);
    const report = context.world.incidentReports.find((one) => one.id === reportId && one.userId === userId);
    if (!report) throw new Refusal(404, 'There is no such report.');
    const id = newId(context.world);
    storeFile(context.world, id, uploadIn(request));
    report.attachmentIds.push(id);
    return { id };
  });
};
