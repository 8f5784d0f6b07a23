import { keyValue } from '@/platform/keyValue';
import { secureStorage } from '@/platform/secureStorage';
import { CLIENT_ID, deleteSecureItem, getSecureItem, setSecureItem } from './secureItems';

const hidden = () => secureStorage.get('accessToken', { service: CLIENT_ID });
const plain = () => keyValue.get('accessToken');

beforeEach(() => window.device.info.set({ manufacturer: 'DJI' }));
afterEach(async () => {
  jest.restoreAllMocks();
  await deleteSecureItem('accessToken');
});

it('moves a token that an earlier version left in the clear', async () => {
  await keyValue.set('accessToken', 'left');
  expect(await getSecureItem('accessToken')).toBe('left');
  expect([await hidden(), await plain()]).toEqual(['left', null]);
});

it('falls back to the key-value store only where the secure storage forgets', async () => {
  await setSecureItem('accessToken', 'kept');
  expect([await hidden(), await plain()]).toEqual(['kept', null]);

  jest.spyOn(secureStorage, 'get').mockResolvedValue(null);
  await setSecureItem('accessToken', 'forgotten');
  expect(await plain()).toBe('forgotten');
  expect(await getSecureItem('accessToken')).toBe('forgotten');
  await deleteSecureItem('accessToken');
  expect(await getSecureItem('accessToken')).toBeNull();
});

it('does not bring an old token back that is replaced while it is read', async () => {
  await keyValue.set('accessToken', 'old');
  await Promise.all([getSecureItem('accessToken'), setSecureItem('accessToken', 'new')]);
  expect(await getSecureItem('accessToken')).toBe('new');
});

it('keeps the tokens of all other devices out of the key-value store', async () => {
  window.device.info.set({ manufacturer: 'dji' });
  jest.spyOn(secureStorage, 'get').mockResolvedValue(null);
  await setSecureItem('accessToken', 'secret');
  expect(await plain()).toBeNull();
});
