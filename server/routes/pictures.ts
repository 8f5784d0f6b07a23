import type { FastifyInstance } from 'fastify';
import { type Context, Refusal, userOf } from '../context';
import { personOf } from '../demo/people';
import { logo } from '../demo/pictures/logos';
import { profilePhoto } from '../demo/pictures/portraits';
import { schematicPictures } from '../demo/pictures/schematics';
import { idOf, neededNumberIn } from '../query';
import { organisationFor } from '../world';
import type { WithId } from './missions';

export const pictures = (app: FastifyInstance, context: Context): void => {
  app.get<WithId>('/mobileapi/user/organisations/:id/logo', async (request, reply) => {
    const id = idOf(request.params.id);
    if (!context.world.organisations.some((one) => one.id === id)) {
      throw new Refusal(404, 'There is no such organisation.');
    }
    const { personalOrganisation } = organisationFor(context.world, userOf(request), id);
    return reply.type('image/png').send(personalOrganisation ? profilePhoto(userOf(request)) : logo(id));
  });

  app.get<WithId>('/mobileapi/profilePhotos/:id', async ({ params }, reply) => {
    const person = personOf(idOf(params.id));
    if (!person) throw new Refusal(404, 'There is no such person.');
    return reply.type('image/png').send(profilePhoto(person.id));
  });

  app.get<{ Params: { schematic: string; id: string } }>(
    '/mobileapi/schematics/:schematic/attachments/:id',
    async (request, reply) => {
      organisationFor(context.world, userOf(request), neededNumberIn(request.query, 'managingOrganisationId'));
      const picture = schematicPictures[`${request.params.schematic}/${request.params.id}`];
      if (!picture) throw new Refusal(404, 'There is no such picture.');
      return reply.type(picture.contentType).send(picture.content());
    },
  );
};
