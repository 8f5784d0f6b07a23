import { createQueue } from '@/platform/createQueue';
import { deviceInfo } from '@/platform/deviceInfo';
import { keyValue } from '@/platform/keyValue';
import { secureStorage } from '@/platform/secureStorage';

export const CLIENT_ID = 'aerowynd-orvane';
const options = { service: CLIENT_ID };

/** Whether secure storage may lose the tokens, as on this maker's devices. The key-value store then holds them. */
const mayForget = () => deviceInfo.manufacturer === 'DJI';

/**
 * Where secure storage may forget, reads and writes run one after the other. A read may move a text between the two
 * stores, which must not undo a change made in the meantime.
 */
const moving = createQueue();

const remembers = async (key: string, text: string): Promise<boolean> => {
  try {
    await secureStorage.set(key, text, options);
    return (await secureStorage.get(key, options)) === text;
  } catch {
    return false;
  }
};

export const setSecureItem = async (key: string, text: string): Promise<void> => {
  if (!mayForget()) return secureStorage.set(key, text, options);
  return moving(async () => {
    if (await remembers(key, text)) await keyValue.remove(key);
    else await keyValue.set(key, text);
  });
};

export const getSecureItem = async (key: string): Promise<string | null> => {
  if (!mayForget()) return secureStorage.get(key, options);
  return moving(async () => {
    // A text in the key-value store is the newer one: it is there only if the secure storage has lost it.
    const plain = await keyValue.get(key);
    if (plain === null) return secureStorage.get(key, options);
    if (await remembers(key, plain)) await keyValue.remove(key);
    return plain;
  });
};

export const deleteSecureItem = async (key: string): Promise<void> => {
  if (!mayForget()) return secureStorage.remove(key, options);
  return moving(async () => {
    await secureStorage.remove(key, options);
    await keyValue.remove(key);
  });
};
