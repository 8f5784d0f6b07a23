import { screen } from '@testing-library/react';
import { drawWith } from '@/testing/mapStyle';
import { startApp } from '@/testing/startApp';
import { AirspaceAuthorisation } from './AirspaceAuthorisation';

jest.mock('@/components/hooks/useWindow', () => ({
  useWindow: () => ({ width: 844, height: 390, isLandscape: true }),
}));

test('sideways and without an authorisation, there is still a way out', async () => {
  drawWith(await startApp([], {}), <AirspaceAuthorisation />);
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['Cancel']);
});
