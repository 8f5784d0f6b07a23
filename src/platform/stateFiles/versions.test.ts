import { createFolder } from '@/testing/stateFolder';
import { createStateFiles } from './versions';

const cutOff = () => Promise.reject(new Error('switched off'));

test('the newest text is there after a restart, and old files do not pile up', async () => {
  const { folder, texts } = createFolder();
  const files = createStateFiles(folder);
  expect(await files.read('root', JSON.parse)).toBeNull();
  await Promise.all([1, 2, 3, 4].map((n) => files.write('root', String(n))));
  await files.write('root.7', '"other"');

  const restarted = createStateFiles(folder);
  expect(await restarted.read('root', JSON.parse)).toBe(4);
  expect(await restarted.read('root.7', JSON.parse)).toBe('other');
  await restarted.write('root', '5');
  expect([...texts.values()].sort()).toEqual(['"other"', '4', '5']);

  await restarted.remove('root');
  expect(await createStateFiles(folder).read('root', JSON.parse)).toBeNull();
});

test.each(['write', 'remove'] as const)('a write cut off in its step "%s" loses nothing', async (step) => {
  const { folder } = createFolder();
  const files = createStateFiles(folder);
  await files.write('root', '1');
  await files.write('root', '2');
  await createStateFiles({ ...folder, [step]: cutOff })
    .write('root', '3')
    .catch(() => {});

  const restarted = createStateFiles(folder);
  expect(await restarted.read('root', JSON.parse)).toBe(step === 'write' ? 2 : 3);
});

test('a damaged file is set aside and the one before it is used', async () => {
  const { folder, texts } = createFolder();
  const files = createStateFiles(folder);
  await files.write('root', '1');
  await files.write('root', '{"cut');

  const restarted = createStateFiles(folder);
  expect(await restarted.read('root', JSON.parse)).toBe(1);
  await restarted.write('root', '2');
  await restarted.write('root', '3');
  expect(await createStateFiles(folder).read('root', JSON.parse)).toBe(3);
  expect([...texts.values()]).toContain('{"cut');
});

test('a file that the device refuses to open is not treated as damaged', async () => {
  const { folder } = createFolder();
  const files = createStateFiles(folder);
  await files.write('root', '1');
  await files.write('root', '2');

  const read = jest.fn(folder.read).mockRejectedValueOnce(new Error('locked'));
  const restarted = createStateFiles({ ...folder, read });
  await expect(restarted.read('root', JSON.parse)).rejects.toThrow('locked');
  expect(await restarted.read('root', JSON.parse)).toBe(2);
});

test('removing the older files of a key also removes those set aside or half written, and none of another key', async () => {
  const { folder, texts } = createFolder();
  for (const name of ['root.1.kept', 'root.2.part', 'root.3', 'root-changes.1.kept', 'root.7.1.kept'])
    texts.set(name, name);
  const files = createStateFiles(folder);
  await files.write('root', 'older');
  await files.write('root', 'newest');
  await files.removeOlder('root');
  expect([...texts.values()]).toEqual(['root-changes.1.kept', 'root.7.1.kept', 'newest']);
});

test('a file that was not read, could not be read or was not used is never replaced', async () => {
  const { folder, texts } = createFolder();
  await createStateFiles(folder).write('root', '"a year of flights"');

  await createStateFiles(folder).write('root', '"empty"');
  expect([...texts.values()]).toContain('"a year of flights"');

  const unreadable = createStateFiles({ ...folder, read: cutOff });
  await expect(unreadable.read('root', JSON.parse)).rejects.toThrow('switched off');
  await unreadable.write('root', '"after a failure"');
  await unreadable.write('root', '"and once more"');
  expect([...texts.values()]).toContain('"empty"');

  const late = createStateFiles(folder);
  await late.read('root', JSON.parse);
  late.keep('root');
  await late.write('root', '"fresh"');
  await late.write('root', '"fresher"');
  expect([...texts.values()]).toContain('"and once more"');
});
