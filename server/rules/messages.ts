import type { Message, Person } from '../types';
import type { MissionRecord } from '../world';
import { nowAfter } from './time';

/** Adds a message with a time of its own, because devices tell the messages of a mission apart by their times. */
export const addMessage = (mission: MissionRecord, sender: Person, body: string): Message => {
  const issuedAt = nowAfter(mission.discussions.at(-1)?.issuedAt);
  const message = { missionId: mission.id, body, issuedAt, updatedAt: issuedAt, sender };
  mission.discussions.push(message);
  return message;
};
