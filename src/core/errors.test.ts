import { AxiosError, type InternalAxiosRequestConfig } from 'axios';
import {
  ApiError,
  convertFileTransferError,
  convertHttpError,
  getSaveErrorMessage,
  InvalidOperation,
  normalizeError,
} from './errors';

const config = {} as InternalAxiosRequestConfig;
const refusal = (status: number, data?: unknown) =>
  new AxiosError('Refused', undefined, config, {}, { status, statusText: 'No', data, headers: {}, config });

describe('a failed call', () => {
  it.each([
    ['a refused refresh', Object.assign(new Error('Gone'), { code: 'invalid_grant' }), 'response', 401, undefined],
    ['no reply', new AxiosError('Network Error', 'ERR_NETWORK', config, {}), 'request', undefined, undefined],
    ['never sent', new Error('Bad address'), 'other', undefined, undefined],
    ['a reply', refusal(403, { code: 'NO_ACCESS' }), 'response', 403, { code: 'NO_ACCESS' }],
    ['no field errors', refusal(422, { fields: {} }), 'response', 422, '{"fields":{}}'],
    ['no body', refusal(400), 'response', 400, '{"status":400,"statusText":"No"}'],
  ])('with %s becomes an ApiError', (_, failure, type, status, data) => {
    const error = convertHttpError(failure);
    expect(error).toBeInstanceOf(ApiError);
    expect(error).toMatchObject({ type, message: failure.message });
    expect([(error as ApiError).status, (error as ApiError).data]).toEqual([status, data]);
  });

  it('with refused fields becomes an InvalidOperation', async () => {
    const fields = { name: 'NotNull' };
    expect(convertHttpError(refusal(422, { code: 'INVALID', fields }))).toMatchObject({ code: 'INVALID', fields });
    expect(convertHttpError(refusal(400, { error: { fields } }))).toMatchObject({ code: '', fields });
    const reply = { url: '', status: 400, json: () => ({ fields }), text: () => '' };
    expect(await convertFileTransferError(reply)).toBeInstanceOf(InvalidOperation);
  });

  it('of a file transfer keeps what could be read of the reply', async () => {
    const unreadable = () => {
      throw new Error('cut off');
    };
    const reply = { url: '', status: 500, json: unreadable, text: () => 'Oops' };
    expect(await convertFileTransferError(reply)).toMatchObject({ message: 'HTTP 500', status: 500, data: 'Oops' });
    expect(await convertFileTransferError({ ...reply, text: unreadable })).toMatchObject({ data: undefined });
  });
});

describe('a save that failed says', () => {
  const support = 'Try again later. If it keeps happening, contact support.';
  it.each([
    [
      refusal(403, { code: 'NO_ACCESS' }),
      "You don't have permission to save this mission in this organisation. Ask your organisation admin for access. (Error 403 · NO_ACCESS)",
    ],
    [refusal(500), `The mission couldn't be saved because of a problem on our side. ${support} (Error 500)`],
    [
      refusal(422, { fields: { name: 'NotNull' } }),
      "The mission couldn't be saved because some details weren't accepted. Check the mission details and try again. If it keeps happening, contact support.",
    ],
    [refusal(418), "The mission couldn't be saved. Try again, and if it keeps happening contact support. (Error 418)"],
    [
      new Error('It timed out'),
      "The mission couldn't be saved because the server took too long to respond. Try again. (Timeout)",
    ],
    [
      new AxiosError('Network Error', 'ERR_NETWORK', config, {}),
      "The mission couldn't be saved. Check your connection and try again.",
    ],
  ])('what went wrong: %p', (failure, text) => {
    expect(getSaveErrorMessage(convertHttpError(failure))).toBe(text);
  });
});

it('sums up whatever was thrown', () => {
  expect(normalizeError(undefined)).toMatchObject({ message: 'Unknown error', status: null, reason: null });
  expect(normalizeError('late')).toMatchObject({ message: 'late', status: null, reason: null });
  expect(
    normalizeError(new ApiError('Refused', 'response', '{"error":{"message":"No","code":"X1"}}', 400)),
  ).toMatchObject({ message: 'No', status: 400, reason: 'X1' });
});
