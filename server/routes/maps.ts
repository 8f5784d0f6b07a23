import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { type Context, Refusal, userOf } from '../context';
import { baseMapStyle } from '../demo/map/baseMaps';
import { gridTile } from '../demo/map/gridTiles';
import { mapData, mapStyle } from '../demo/map/mapStyle';
import { townMap } from '../demo/map/town';
import { sprite } from '../demo/pictures/sprites';
import { places } from '../demo/places';
import type { Place } from '../geometry';
import { idOf, numberIn, textIn } from '../query';
import { jurisdictionAt } from '../rules/jurisdictions';
import type { MapStyle } from '../types';
import { organisationFor } from '../world';
import type { WithId } from './missions';

const TOWNS = ['Burrow Lake', 'Weir', 'North Ridge', 'Ferry Point', 'Mill Creek'];
const TILE = 'application/x-protobuf';
/** Latin letters of Roboto Medium (SIL Open Font License), made with `build-glyphs` of the package fontnik. */
const GLYPHS = join(__dirname, '../demo/map/glyphs.pbf');

const withAddresses = (style: MapStyle, publicUrl: string): MapStyle => ({
  ...style,
  dataLayers: style.dataLayers.map((dataLayer) => ({
    ...dataLayer,
    sources: dataLayer.sources.map((source) => ({
      ...source,
      ...(source.url && { url: publicUrl + source.url }),
      ...(source.tiles && { tiles: source.tiles.map((tile) => publicUrl + tile) }),
    })),
  })),
});

const pairOf = (text: string): Place | undefined => {
  const [longitude, latitude, ...more] = text.split(',').map((part) => (part.trim() ? Number(part) : Number.NaN));
  if (longitude === undefined || latitude === undefined || more.length) return undefined;
  return Number.isFinite(longitude) && Number.isFinite(latitude) ? [longitude, latitude] : undefined;
};

const placesNamed = (text: string, [longitude, latitude]: Place, limit: number) =>
  TOWNS.slice(0, limit).map((town, i) => ({
    id: `place.${i + 1}`,
    center: [longitude + 0.004 * i, latitude - 0.003 * i],
    place_name: `${text}, ${town}`,
  }));

export const maps = (app: FastifyInstance, context: Context): void => {
  app.get<WithId>('/mobileapi/user/organisations/:id/mapStyle', async (request) => {
    organisationFor(context.world, userOf(request), idOf(request.params.id));
    return withAddresses(mapStyle, context.publicUrl);
  });

  app.get<{ Params: { name: string } }>('/sprites/:name.png', async ({ params }, reply) => {
    const picture = sprite(params.name);
    if (!picture) throw new Refusal(404, 'There is no such sprite.');
    return reply.type('image/png').send(picture);
  });
  app.get<{ Params: { name: string } }>('/mapdata/:name.geojson', async ({ params }, reply) => {
    const data = mapData[params.name];
    if (!data) throw new Refusal(404, 'There is no such map data.');
    return reply.type('application/geo+json').send(JSON.stringify(data));
  });
  app.get<{ Params: { z: string; x: string; y: string } }>(
    '/mapdata/grid/:z/:x/:y.pbf',
    async ({ params: { z, x, y } }, reply) => reply.type(TILE).send(gridTile(idOf(z), idOf(x), idOf(y))),
  );

  app.get<{ Params: { text: string } }>('/map/geocoding/v5/mapbox.places/:text.json', async ({ params, query }) => {
    const text = params.text.trim();
    const position = pairOf(text);
    if (position) {
      const found = jurisdictionAt(position) && [
        { place_type: ['address'], text: 'Dam Road' },
        { place_type: ['locality'], text: 'Burrow Lake' },
      ];
      return { features: found ?? [] };
    }
    if (!text || text.toLowerCase() === 'nowhere') return { features: [] };
    const near = pairOf(textIn(query, 'proximity') ?? '') ?? places.home;
    return { features: placesNamed(text, near, numberIn(query, 'limit') ?? TOWNS.length) };
  });
  app.get<{ Params: { name: string } }>('/map/styles/:name.json', async ({ params }) => {
    const style = baseMapStyle(params.name, context.publicUrl);
    if (!style) throw new Refusal(404, 'There is no such map.');
    return style;
  });
  app.get('/map/town.geojson', async (_request, reply) =>
    reply.type('application/geo+json').send(JSON.stringify(townMap())),
  );
  app.get<{ Params: { range: string } }>('/map/fonts/:font/:range.pbf', async ({ params }, reply) =>
    reply.type(TILE).send(params.range === '0-255' ? await readFile(GLYPHS) : Buffer.alloc(0)),
  );
};
