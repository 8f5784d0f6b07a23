import { createHash } from 'node:crypto';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { listOf, number, record, text } from '../body';
import { type Context, Refusal, userOf } from '../context';
import { authorityDocuments } from '../demo/authorities';
import { fileOf, storeFile, uploadIn } from '../files';
import { idOf, neededNumberIn, numberIn, textIn } from '../query';
import { authoritiesOf } from '../rules/authorities';
import { now } from '../rules/time';
import type { Attachment, ServerSortie } from '../types';
import { canSee, missionFor, newId, organisationFor } from '../world';
import { missionOf, type WithId } from './missions';

type WithFlight = { Params: { id: string; flightId: string } };
type WithAttachment = { Params: { attachmentId: string } };

const details = record({ name: text, description: text });
const preSyncCheck = record({
  organisationId: number,
  files: listOf(record({ checksum: text, fileName: text }, 'checksum')),
});

export const files = (app: FastifyInstance, context: Context): void => {
  const missions = '/mobileapi/user/missions';

  const store = (request: FastifyRequest): Attachment => {
    const id = newId(context.world);
    const file = uploadIn(request);
    storeFile(context.world, id, file);
    return {
      id,
      attachmentVersionId: newId(context.world),
      name: textIn(request.query, 'name') ?? `Attachment ${id}`,
      description: null,
      purpose: textIn(request.query, 'purpose') ?? null,
      contentType: file.contentType,
      requirementId: numberIn(request.query, 'requirementId') ?? null,
      uploadTime: now(),
    };
  };
  const receipt = ({ id, attachmentVersionId, requirementId, uploadTime }: Attachment) => ({
    id,
    attachmentVersionId,
    requirementId,
    uploadTime,
  });

  /** Sends the file if it is among those that the caller may see at this address. */
  const send = (reply: FastifyReply, attachmentId: string, among: Attachment[]) => {
    const attachment = among.find(({ id }) => id === idOf(attachmentId));
    const file = attachment && fileOf(context.world, attachment.id);
    if (!file) throw new Refusal(404, 'There is no such file.');
    return reply.type(file.contentType).send(file.bytes);
  };

  const flightIn = (sorties: ServerSortie[], flightId: string): number => {
    const flight = sorties.find(({ id }) => id === idOf(flightId));
    if (!flight) throw new Refusal(404, 'There is no such flight.');
    return flight.id;
  };

  app.post<WithId>(`${missions}/:id/attachments`, async (request) => {
    const mission = missionOf(context, request);
    const attachment = store(request);
    mission.attachments.push(attachment);
    return receipt(attachment);
  });
  app.post<WithFlight>(`${missions}/:id/flights/:flightId/attachments`, async (request) => {
    const mission = missionOf(context, request);
    const flightId = flightIn(mission.sorties, request.params.flightId);
    const attachment = store(request);
    mission.flightAttachments[flightId] = [...(mission.flightAttachments[flightId] ?? []), attachment];
    return receipt(attachment);
  });
  app.put<WithId & WithAttachment>(`${missions}/:id/attachments/:attachmentId/details`, async (request) => {
    const mission = missionOf(context, request);
    const id = idOf(request.params.attachmentId);
    const attachment = [...mission.attachments, ...Object.values(mission.flightAttachments).flat()].find(
      (one) => one.id === id,
    );
    if (!attachment) throw new Refusal(404, 'There is no such attachment.');
    const { name, description } = details(request.body, '');
    if (name) attachment.name = name;
    if (description !== undefined) attachment.description = description;
    return { name: attachment.name, description: attachment.description, uploadTime: attachment.uploadTime };
  });

  app.get<WithId & WithAttachment>(`${missions}/:id/attachments/:attachmentId`, async (request, reply) =>
    send(reply, request.params.attachmentId, missionOf(context, request).attachments),
  );
  app.get<WithFlight & WithAttachment>(
    `${missions}/:id/flights/:flightId/attachments/:attachmentId`,
    async (request, reply) => {
      const { flightAttachments } = missionOf(context, request);
      return send(reply, request.params.attachmentId, flightAttachments[request.params.flightId] ?? []);
    },
  );

  const authorities = '/mobileapi/organisationAuthorities/:authorityId/attachments';
  const documentsOf = (request: FastifyRequest<{ Params: { authorityId: string } }>) => {
    const organisationId = neededNumberIn(request.query, 'managingOrganisationId');
    const { workflows } = organisationFor(context.world, userOf(request), organisationId);
    const authorityId = idOf(request.params.authorityId);
    if (!workflows.flatMap((version) => authoritiesOf(version)).some(({ id }) => id === authorityId))
      throw new Refusal(403, 'This authority belongs to another organisation.');
    return authorityDocuments[authorityId] ?? [];
  };
  app.get<{ Params: { authorityId: string } }>(authorities, async (request) => documentsOf(request));
  app.get<{ Params: { authorityId: string; attachmentId: string } }>(
    `${authorities}/:attachmentId`,
    async (request, reply) => send(reply, request.params.attachmentId, documentsOf(request)),
  );
  app.get<{ Params: { authorityId: string; attachmentId: string } }>(
    '/mobileapi/user/authorities/:authorityId/attachments/:attachmentId',
    async (request, reply) => {
      const own = (context.world.licences[userOf(request)] ?? []).flatMap((licence) => licence.authorities);
      const authority = own.find(({ id }) => id === idOf(request.params.authorityId));
      return send(reply, request.params.attachmentId, authority?.attachments ?? []);
    },
  );

  /** Refuses a log that names a mission or flight which the server does not know. */
  const refuseUnknownOwner = (request: FastifyRequest): void => {
    const { world } = context;
    const [missionId, flightId] = [textIn(request.query, 'missionId'), textIn(request.query, 'flightId')];
    const owners =
      missionId === undefined
        ? world.missions.filter((mission) => canSee(mission, userOf(request)))
        : [missionFor(world, userOf(request), idOf(missionId))];
    if (flightId !== undefined)
      flightIn(
        owners.flatMap(({ sorties }) => sorties),
        flightId,
      );
  };

  app.post('/mobileapi/flightLogs/preSyncCheck', async (request) => {
    const { organisationId, files: asked } = preSyncCheck(request.body ?? {}, '');
    if (!organisationId || !asked) return [];
    organisationFor(context.world, userOf(request), organisationId);
    const known = context.world.flightLogs.filter((log) => log.organisationId === organisationId);
    return asked.map(({ fileName, checksum }) => ({
      fileName,
      exists: known.some((log) => log.checksum === checksum.toLowerCase()),
    }));
  });
  app.post('/mobileapi/flightLogs', async (request, reply) => {
    const organisationId = neededNumberIn(request.query, 'organisationId');
    organisationFor(context.world, userOf(request), organisationId);
    refuseUnknownOwner(request);
    const checksum = createHash('sha512').update(uploadIn(request).bytes).digest('hex');
    context.world.flightLogs.push({ organisationId, fileName: textIn(request.query, 'fileName') ?? '', checksum });
    return reply.code(204).send();
  });
};
