import { screen } from '@testing-library/react';
import { buildMapDataLayers, buildStyleLayer, DAM, drawWith } from '@/testing/mapStyle';
import { signedIn, startApp } from '@/testing/startApp';
import { renderMapLayerFeatures } from './featureInfo';

const show = async (records?: object[], mapDataLayers = buildMapDataLayers()) => {
  const properties = records?.map((record) => ({ sourceId: 'airspace', layerId: 'Masts', ...record }));
  const mapLayerFeatures = properties && { properties, coordinates: DAM };
  const panel = renderMapLayerFeatures({ mapDataLayers, mapLayerFeatures, isLandscape: false });
  return drawWith(await startApp([], signedIn), panel).container;
};

test('a feature is shown only with a template and a value for its heading; other values may be missing', async () => {
  const shown = await show([
    { NAME: 'Tower', NOTE: 0 },
    { NOTE: 'no heading' },
    { NAME: 'Unknown', layerId: 'other' },
    { NAME: 'Zone', layerId: 'shade' },
  ]);
  expect(shown.textContent).toBe('Tower0Zone');
});

test('without a tap the panel says what to do', async () => {
  await show();
  screen.getByText('Tap on the map to get the airspace layer information');
});

test('values are shown as text, and scripts in a template do not run', async () => {
  const template = '<h5 onclick="steal()">{{NAME}}</h5><script>steal()</script>';
  const layer = buildStyleLayer('Masts', { metadata: { 'aerowynd:template': template } });
  const NAME = '<b>A & B</b><img src=x onerror="steal()">';
  const shown = await show([{ NAME }], buildMapDataLayers({ layers: { ungrouped: [layer] } }));
  expect(shown.textContent).toBe(NAME);
  expect(shown.querySelector('script, img, [onclick]')).toBeNull();
});
