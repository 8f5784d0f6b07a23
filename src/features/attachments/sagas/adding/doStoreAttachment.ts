import { call } from 'typed-redux-saga';
import { AerowyndError } from '@/core/errors';
import type { addAttachment } from '../../actions';
import { tell } from '../tell';
import { keepFile } from './keepFile';

export function* doStoreAttachment({ payload: { initialisedAttachment } }: ReturnType<typeof addAttachment>) {
  try {
    if (!initialisedAttachment.entityId && !initialisedAttachment.entityUnsavedId)
      throw new AerowyndError('entityId or entityUnsavedId must be set');
    yield* call(keepFile, initialisedAttachment);
  } catch (failure) {
    yield* call(tell, 'Unable to Save Photo', 'The photo was not saved. Check the free storage and take it again.');
    throw failure;
  }
}
