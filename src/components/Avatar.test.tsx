import { configureStore, createAction } from '@reduxjs/toolkit';
import { act, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { BASE_URL } from '../core/config';
import { AVATAR_TYPE } from '../core/constants/layout';
import { Avatar } from './Avatar';

const redrawMap = createAction<string>('redraw');
const show = (orgSelected: number | string | null, avatar: React.ReactElement) => {
  const store = configureStore({
    reducer: (state = { MissionListReducer: { orgSelected }, MapStyleReducer: { mapRenderKey: 'first' } }, action) =>
      redrawMap.match(action) ? { ...state, MapStyleReducer: { mapRenderKey: action.payload } } : state,
  });
  render(<Provider store={store}>{avatar}</Provider>);
  return store;
};

const request = jest.spyOn(globalThis, 'fetch');
const picture = () => new Response(new Blob(['<svg/>'], { type: 'image/svg+xml' }));
const settle = () => act(async () => {});

beforeEach(() => request.mockReset().mockImplementation(async () => picture()));

test('a photo is asked for with the headers, and again when the map is drawn afresh', async () => {
  const store = show(7, <Avatar size={40} type={AVATAR_TYPE.PROFILE} userId={42} />);
  await screen.findByRole('img', { name: 'Profile photo' });
  const [url, options] = request.mock.calls[0] ?? [];
  expect(url).toBe(`${BASE_URL}/mobileapi/profilePhotos/42?managingOrganisationId=7`);
  expect(options?.headers).toHaveProperty('Authorization');

  act(() => void store.dispatch(redrawMap('second')));
  await waitFor(() => expect(request).toHaveBeenCalledTimes(2));
});

test('the given organisation counts before the selected one; without a number nothing is asked for', async () => {
  show(7, <Avatar size={40} type={AVATAR_TYPE.ORGANISATION} specificOrgId={9} />);
  await waitFor(() => expect(request).toHaveBeenCalledTimes(1));
  expect(request.mock.calls[0]?.[0]).toBe(`${BASE_URL}/mobileapi/user/organisations/9/logo`);

  show('INVALID', <Avatar size={40} type={AVATAR_TYPE.ORGANISATION} />);
  show(null, <Avatar size={40} type={AVATAR_TYPE.ORGANISATION} />);
  await settle();
  expect(request).toHaveBeenCalledTimes(1);
});

test('after a failure the logo stays and the end of loading is reported', async () => {
  request.mockResolvedValue(new Response('no', { status: 403 }));
  const onLoadStart = jest.fn();
  const onLoadEnd = jest.fn();
  const store = show(7, <Avatar size={40} type={AVATAR_TYPE.ORGANISATION} {...{ onLoadStart, onLoadEnd }} />);
  await waitFor(() => expect(onLoadEnd).toHaveBeenCalled());
  expect(onLoadStart).toHaveBeenCalledTimes(1);

  request.mockResolvedValue(picture());
  act(() => void store.dispatch(redrawMap('second')));
  await settle();
  expect(request).toHaveBeenCalledTimes(1);
});
