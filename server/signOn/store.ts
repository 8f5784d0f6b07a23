import type { Adapter, AdapterPayload } from 'oidc-provider';

/**
 * Stores the codes that are still to be exchanged. Tokens need no store, because they contain all that they stand for.
 */
export const createStore = () => {
  const records = new Map<string, { payload: AdapterPayload; until: number }>();

  return (kind: string): Adapter => ({
    upsert: async (id, payload, seconds) => {
      for (const [key, { until }] of records) if (until < Date.now()) records.delete(key);
      records.set(`${kind}:${id}`, { payload, until: Date.now() + seconds * 1000 });
    },
    find: async (id) => records.get(`${kind}:${id}`)?.payload,
    consume: async (id) => {
      const record = records.get(`${kind}:${id}`);
      if (record) record.payload = { ...record.payload, consumed: Math.floor(Date.now() / 1000) };
    },
    destroy: async (id) => {
      records.delete(`${kind}:${id}`);
    },
    revokeByGrantId: async (grantId) => {
      for (const [key, { payload }] of records) if (payload.grantId === grantId) records.delete(key);
    },
    findByUid: async () => undefined,
    findByUserCode: async () => undefined,
  });
};
