import { failure } from '../failure';
import { keepInCache } from '../files/keepInCache';
import type { Pickers } from './types';

const choose = (accept: string) =>
  new Promise<File | undefined>((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, hidden: true });
    const finish = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.addEventListener('change', finish);
    input.addEventListener('cancel', finish);
    document.body.append(input);
    input.click();
  });

const pick = async (accept: string) => {
  const file = await choose(accept);
  if (!file) return null;
  const path = await keepInCache(file, file.name).catch((error: Error) => {
    throw failure(error.message, { isUnreadable: true });
  });
  return { path, name: file.name, type: file.type || null };
};

export const pickers = { pickPhoto: () => pick('image/*'), pickFile: () => pick('') } satisfies Pickers;
