import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { mapStyleRoot } from '@/features/map/sagas/root';
import { LocationFeatureType, NoticeLayerStatus } from '@/features/map/types';
import { map } from '@/platform/map';
import { buildNotice } from '@/testing/buildNotice';
import { startFakeServer } from '@/testing/fakeServer';
import { buildMapDataLayers, buildMapStyle, buildStyleLayer, DAM, drawWith, squareAround } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import type { Notice } from '../../types';
import { NoticeLayerStatusBanner } from './NoticeLayerStatusBanner';
import { NoticeMapLayerOrchestrator } from './NoticeMapLayerOrchestrator';

const geometry = squareAround(DAM);
const plain = buildNotice({ location: [{ name: 'Pier', type: LocationFeatureType.NO_FLY, geometry }] });
const styled = buildNotice({
  displayLocation: {
    type: 'Display',
    spriteList: [],
    featureCollection: {
      type: 'FeatureCollection',
      features: [
        { type: 'Feature', geometry: JSON.stringify(geometry), properties: '{"colour":"red"}' },
        { type: 'Feature', geometry, properties: 'torn' },
        { type: 'Feature', geometry: 'torn' },
      ],
    },
  },
});
const paint = { 'fill-color': 'red', 'fill-pattern': 'stripes' };
const NOTICE_LAYERS = { layers: { ungrouped: [buildStyleLayer('lotam_fill', { type: 'fill', paint, metadata: {} })] } };

const Host = ({ notices }: { notices: Notice[] }) => {
  const [status, setStatus] = useState(NoticeLayerStatus.EMPTY);
  return (
    <>
      <map.MapView label="Site" baseStyle="light-v10" start={{ center: DAM, zoom: 15 }}>
        <NoticeMapLayerOrchestrator id="n" notices={[...notices]} onStatusChange={setStatus} />
      </map.MapView>
      <NoticeLayerStatusBanner status={status} />
    </>
  );
};
const open = async (notices: Notice[], hasLayers: boolean) => {
  const MapStyleReducer = { orgId: 5, mapDataLayers: buildMapDataLayers(hasLayers ? NOTICE_LAYERS : {}) };
  const app = await startApp([mapStyleRoot], { ...signedIn, MapStyleReducer });
  return act(async () => drawWith(app, <Host notices={notices} />));
};
const sources = () => window.device.map('Site')?.sources();
const banner = () => screen.queryByRole('button', { name: 'Refresh Map Styles' });
const expectDrawn = (ids: string[], hasBanner: boolean) =>
  waitFor(() => expect([sources()?.map(({ id }) => id), Boolean(banner())]).toEqual([ids, hasBanner]));
afterEach(() => jest.restoreAllMocks());

test.each([
  ['without a place', [buildNotice()], false, [], false],
  ['without a display location', [plain], true, ['n-fallback'], false],
  ['of both kinds', [plain, styled], true, ['n'], false],
])('notices %s', async (_, notices, hasLayers, ids, hasBanner) => {
  await open(notices, hasLayers);
  await expectDrawn(ids, hasBanner);
});

test("the banner fetches the organisation's style, which then replaces the outlines", async () => {
  startFakeServer({ 'GET /mobileapi/user/organisations/5/mapStyle': buildMapStyle(NOTICE_LAYERS) });
  await open([styled], false);
  await expectDrawn(['n-fallback'], true);
  fireEvent.click(banner() as HTMLElement);
  await expectDrawn(['n'], false);
  expect(sources()?.[0]).toMatchObject({ shape: { features: [{ properties: { colour: 'red' } }, { geometry }] } });
  expect(sources()?.[0]?.layers).toEqual([{ id: 'n-lotam_fill', type: 'fill', style: { fillPattern: 'stripes' } }]);
});

test('if a layer throws, outlines are drawn until the notices change', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const images = jest.spyOn(map, 'Images').mockImplementation(() => {
    throw new Error('Unknown style');
  });
  const { rerender } = await open([styled], true);
  await expectDrawn(['n-error-fallback'], true);
  images.mockRestore();
  rerender(<Host notices={[styled, plain]} />);
  await expectDrawn(['n'], false);
});
