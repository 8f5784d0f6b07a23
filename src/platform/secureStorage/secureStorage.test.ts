import { secureStorage } from '.';

const options = { service: 'orvane' };

test('keeps a value until it is removed; only reading never fails', async () => {
  await secureStorage.set('refreshToken', 'abc', options);
  expect(await secureStorage.get('refreshToken', options)).toBe('abc');
  expect(await secureStorage.get('refreshToken', { service: 'other' })).toBeNull();

  const broken = jest.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(() => {
    throw new Error('the disk is full');
  });
  expect(await secureStorage.get('refreshToken', options)).toBeNull();
  await expect(secureStorage.set('refreshToken', 'def', options)).rejects.toThrow('the disk is full');
  await expect(secureStorage.remove('refreshToken', options)).rejects.toThrow('the disk is full');
  broken.mockRestore();

  expect(await secureStorage.get('refreshToken', options)).toBe('abc');
  await secureStorage.remove('refreshToken', options);
  expect(await secureStorage.get('refreshToken', options)).toBeNull();
});
