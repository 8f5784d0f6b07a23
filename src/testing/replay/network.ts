import { delay, mapValues } from 'es-toolkit';
import { lostReply, type ServerCall, silence, startFakeServer } from '../fakeServer';
import type { Random } from './random';

type Exchange = (call: ServerCall) => unknown;

export type Traffic = {
  routes: { [route: string]: Exchange };
  /** The name of the mission that a request creates. */
  creates?: (call: ServerCall) => string | undefined;
  /** The record of which no other request may be open beside this one. */
  occupies?: (call: ServerCall) => string | undefined;
  onRequest?: (call: ServerCall) => void;
  onReply?: (call: ServerCall, reply: unknown) => void;
};

const TIMES = [5, 50, 2000];

/** The way to the server: a request or a reply may get lost, or wait while others go on. */
export const startNetwork = ({ chance, pick }: Random, traffic: Traffic, onCreated: () => void) => {
  const faults = new Set<string>();
  /** `isKnown` once the device has written the id down: until then the reply may be lost. */
  const creations: { call: ServerCall; name: string; id: unknown; isDelivered: boolean; isKnown: boolean }[] = [];
  const requests = new Set<() => unknown>();
  /** With the record that each occupies. */
  const open = new Map<ServerCall, string | undefined>();
  /** Those whose reply the app is still storing. */
  const answered: ServerCall[] = [];
  /** The results that were written last, a large file twice, and the creations whose ids stand in them. */
  let written = { text: '', creations };

  const carry = (exchange: Exchange) => async (call: ServerCall) => {
    const isLost = () => !open.has(call) || call.end || (!network.isCalm && (!network.isOnline || chance(0.1)));
    const name = traffic.creates?.(call);
    const record = name ?? traffic.occupies?.(call);
    const creation = { call, name: String(name), id: undefined as unknown, isDelivered: false, isKnown: false };
    const arrive = () => {
      const reply = exchange(call);
      if (name) creations.push(Object.assign(creation, { id: (reply as { id: unknown }).id }));
      traffic.onReply?.(call, reply);
      return reply;
    };
    if (/[0-9a-f]{8}-[0-9a-f]{4}/.test(call.name)) faults.add('text id sent');
    if (record && [...open.values()].includes(record)) faults.add('two requests for one mission at once');
    traffic.onRequest?.(call);
    open.set(call, record);
    requests.add(arrive);
    await delay(pick(TIMES));
    const reply = !requests.delete(arrive) || isLost() ? lostReply : arrive();
    await delay(pick(TIMES));
    const isDelivered = !isLost();
    open.delete(call);
    if (!isDelivered || reply === lostReply) return lostReply;
    if (!network.isCalm && chance(0.02)) return silence();
    answered.push(call);
    creation.isDelivered = true;
    if (name) onCreated();
    return reply;
  };

  const network = {
    server: startFakeServer(mapValues(traffic.routes, carry)),
    isOnline: true,
    /** Nothing gets lost any more. */
    isCalm: false,
    hasRepliesUnderWay: () => open.size > requests.size,
    isIdle: () => open.size === 0 && answered.length === 0,
    noteSettled: () => answered.splice(0),
    /**
     * A write of the results begins; what this gives is called when it is done. If it begins before the app has taken
     * a reply in, the id may stand in it from a refresh, which does not tell the device whose id it is.
     */
    beginResults: (text: string, isFromRefresh: (id: unknown) => boolean) => {
      const isKnown = ({ call, id, isDelivered }: (typeof creations)[number]) =>
        isDelivered && new RegExp(`:${id}[,}]`).test(text) && !(answered.includes(call) && isFromRefresh(id));
      if (text !== written.text) written = { text, creations: creations.filter(isKnown) };
      const held = written.creations;
      return () => {
        for (const one of held) one.isKnown = true;
      };
    },
    /** The app is gone: no reply finds it, and what it had sent may still arrive. */
    cut: () => {
      for (const arrive of requests) if (chance(0.5)) arrive();
      requests.clear();
      open.clear();
      for (const call of answered.splice(0)) call.end = 'lost';
      for (const creation of creations) creation.isDelivered = false;
    },
    judge: () => {
      const isRepeated = (name: string, from: number) => creations.slice(from).some((other) => other.name === name);
      if (creations.some(({ name, isKnown }, i) => isKnown && isRepeated(name, i + 1))) faults.add('created twice');
      return [...faults];
    },
  };
  return network;
};
