import { configureStore, createAction } from '@reduxjs/toolkit';
import { act, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { BASE_URL } from '@/core/config';
import { AVATAR_TYPE } from '@/core/constants/layout';
import { setAccessToken } from '@/core/tokens';
import { Avatar } from './Avatar';

const redrawMap = createAction<string>('redraw');
const selectOrg = createAction<number>('select');
const show = (orgSelected: number | string | null, avatar: React.ReactElement) => {
  const store = configureStore({
    reducer: (state = { MissionListReducer: { orgSelected }, MapStyleReducer: { mapRenderKey: 'first' } }, action) => {
      if (redrawMap.match(action)) return { ...state, MapStyleReducer: { mapRenderKey: action.payload } };
      return selectOrg.match(action) ? { ...state, MissionListReducer: { orgSelected: action.payload } } : state;
    },
  });
  render(<Provider store={store}>{avatar}</Provider>);
  return store;
};

const request = jest.spyOn(globalThis, 'fetch');
const picture = () => new Response(new Blob(['<svg/>'], { type: 'image/svg+xml' }));
const settle = () => act(async () => {});

beforeEach(() => request.mockReset().mockImplementation(async () => picture()));

test('a photo is requested with the headers, and again when the map is redrawn', async () => {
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

test('after a failure the logo stays until another picture is due, and the end of loading is reported', async () => {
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

  await setAccessToken('new');
  act(() => void store.dispatch(selectOrg(8)));
  await screen.findByRole('img', { name: 'Organisation logo' });
  expect(request).toHaveBeenLastCalledWith(
    `${BASE_URL}/mobileapi/user/organisations/8/logo`,
    expect.objectContaining({ headers: expect.objectContaining({ Authorization: 'Bearer new' }) }),
  );
});

test('a picture that never comes is given up', async () => {
  request.mockImplementation(() => new Promise(() => {}));
  jest.useFakeTimers({ doNotFake: ['setImmediate'] });
  const onLoadEnd = jest.fn();
  show(7, <Avatar size={40} type={AVATAR_TYPE.ORGANISATION} onLoadEnd={onLoadEnd} />);
  const pass = (milliseconds: number) => act(() => jest.advanceTimersByTimeAsync(milliseconds));
  await pass(100);
  expect(request).toHaveBeenCalledTimes(1);
  await pass(59000);
  expect(onLoadEnd).not.toHaveBeenCalled();
  await pass(1000);
  expect(onLoadEnd).toHaveBeenCalled();
  jest.useRealTimers();
});
