import { remembered } from '../browserMemory';
import { randomId } from '../randomId';
import { offerToTests } from '../testDevice';
import type { PushMessage, PushMessages } from './types';

const token = remembered('pushToken', '');
let receive: ((message: PushMessage) => Promise<void>) | undefined;

const forget = async () => token.set('');

/** Messages come from tests only. */
export const pushMessages = {
  register: async () => {
    if (!token.get()) token.set(`browser-${randomId()}`);
    return token.get();
  },
  unregister: forget,
  token: async () => token.get(),
  apnsToken: async () => '',
  deleteToken: forget,
  onMessage: (handler) => {
    receive = handler;
  },
} satisfies PushMessages;

offerToTests('push', { send: async (data) => (token.get() ? receive?.({ data }) : undefined) });
