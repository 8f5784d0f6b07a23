import { buildMessage, buildPerson, minute } from '@/testing/builders';
import { type MissionDiscussion, MissionMessageType } from '../../types';
import { markUploadedMessage, mergeDiscussions, messagesToSendAgain } from './messages';

const { UPLOADING, REQUIRES_UPLOADING, UPLOADED } = MissionMessageType;
const server = (at: number, body = 'OK') => buildMessage({ issuedAt: minute(at), body });
const local = (at: number, status: MissionMessageType, body = 'OK') =>
  buildMessage({ issuedAt: minute(at), body, status });

test.each<
  [string, MissionDiscussion[], MissionDiscussion[], (list: MissionDiscussion[], held: MissionDiscussion[]) => unknown]
>([
  [
    'unsent messages stay',
    [server(1, 'Hi')],
    [local(2, UPLOADING), local(3, REQUIRES_UPLOADING, 'Wait')],
    (list, held) => [...list, ...held],
  ],
  [
    'one that arrived without its reply is settled once',
    [server(1), server(2)],
    [server(1), local(3, REQUIRES_UPLOADING), local(4, REQUIRES_UPLOADING)],
    (list, held) => [...list, held[2]],
  ],
  [
    'another person’s does not settle it',
    [{ ...server(2), sender: buildPerson({ id: 12 }) }],
    [local(3, REQUIRES_UPLOADING)],
    (list, held) => [...list, ...held],
  ],
  [
    'while one alike is on its way a new one is left out',
    [server(1), server(2)],
    [server(1), local(3, UPLOADING), local(4, REQUIRES_UPLOADING)],
    (_, held) => held,
  ],
  ['a list older than the last answer does not take it back', [server(1)], [server(1), server(5)], (_, held) => held],
  ['an uploaded one gives way to the server’s copy', [server(1)], [local(3, UPLOADED)], (list) => list],
])('%s', (_, list, held, expected) => {
  expect(mergeDiscussions(list, held, 'serverFirst')).toEqual(expected(list, held));
});

test('an upload marks its own message, and the answer makes it the server’s', () => {
  const twice = [local(1, UPLOADING), local(2, UPLOADING)];
  const refused = markUploadedMessage(twice, {
    discussionsStatus: REQUIRES_UPLOADING,
    responseMessage: 'OK',
    issuedAt: minute(1),
  });
  expect(refused.map(({ status }) => status)).toEqual([REQUIRES_UPLOADING, UPLOADING]);
  expect(messagesToSendAgain(refused)).toEqual([]);

  const answered = markUploadedMessage(refused, {
    discussionsStatus: UPLOADED,
    responseMessage: 'OK',
    issuedAt: minute(2),
    answer: server(7),
  });
  expect(messagesToSendAgain(answered)).toEqual([answered[0]]);
  // The message in the list is the one that the server has accepted, so the refused one stays.
  expect(mergeDiscussions([server(7)], answered, 'localFirst')).toEqual([answered[0], server(7)]);

  const byText = markUploadedMessage(twice, { discussionsStatus: UPLOADED, responseMessage: 'OK' });
  expect(byText.map(({ status }) => status)).toEqual([UPLOADED, UPLOADED]);
});
