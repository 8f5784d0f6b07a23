import { delay, mapValues } from 'es-toolkit';
import { lostReply, type ServerCall, silence, startFakeServer } from '../fakeServer';
import type { Random } from './random';

type Exchange = (call: ServerCall) => unknown;

export type Traffic = {
  routes: { [route: string]: Exchange };
  /** The name of the mission that a request creates. */
  creates?: (call: ServerCall) => string | undefined;
  /** The record that the request changes. No other request for it may be open at the same time. */
  occupies?: (call: ServerCall) => string | undefined;
  onRequest?: (call: ServerCall) => void;
  onReply?: (call: ServerCall, reply: unknown) => void;
};

const TIMES = [5, 50, 2000];

/** Plays the connection to the server. Requests and replies may get lost, or wait while others go on. */
export const startNetwork = ({ chance, pick }: Random, traffic: Traffic, onCreated: () => void) => {
  const faults = new Set<string>();
  /** `isKnown` is true once the device has stored the id. Until then the reply may still get lost. */
  const creations: { call: ServerCall; name: string; id: unknown; isDelivered: boolean; isKnown: boolean }[] = [];
  const requests = new Set<() => unknown>();
  /** The open requests, with the record that each one occupies. */
  const open = new Map<ServerCall, string | undefined>();
  /** The requests whose reply the app is still storing. */
  const answered: ServerCall[] = [];
  /** The results that were written last, and the creations whose ids are in them. A large file is written twice. */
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
    /** Whether the connection is reliable, so that nothing gets lost any more. */
    isCalm: false,
    hasRepliesUnderWay: () => open.size > requests.size,
    isIdle: () => open.size === 0 && answered.length === 0,
    noteSettled: () => answered.splice(0),
    /**
     * Called when the app begins to write the results; returns a function to call when that is done. If the app is
     * still storing the reply to a creation, the new id may be in the results because of a refresh. Then the device
     * does not know yet which of its missions has that id.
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
    /** Called when the app has ended. It gets no more replies, but what it had sent may still arrive. */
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
