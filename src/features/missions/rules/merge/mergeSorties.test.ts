import { MissionMainStep, type MissionStep, MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';
import { DeviceLogType, SortieStatus } from '@/features/sortie/types';
import {
  buildDeviceEntry,
  buildFormResponse,
  buildMission,
  buildMissionResult,
  buildServerSortie,
  buildSortie,
  DEVICE_ID,
  minute,
} from '@/testing/builders';
import {
  type DisplayableMission,
  type MissionResult,
  MissionStatus,
  type ServerSortie,
  type Sortie,
} from '../../types';
import { noteEdits } from '../flights/flightEdits';
import { mergeServerMission } from './mergeMissionResult';

const { FLYING, COMPLETED, FINALISED } = MissionStatus;
const { NOT_STARTED, STARTED, COMPLETED: LANDED } = SortieStatus;
const answers = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync: false })] };
const unsentAnswers = { [WorkflowStep.WFS_PRE_MISSION]: [buildFormResponse({ needsSync: true })] };
const at = (missionMainStep: MissionMainStep, missionSubStep: MissionSubStep): MissionStep => ({
  missionMainStep,
  missionSubStep,
});
const preparing = at(MissionMainStep.PRE_FLIGHT, MissionSubStep.START_FLIGHT);
const records = at(MissionMainStep.POST_FLIGHT, MissionSubStep.FLIGHT_RECORDS);
const forms = at(MissionMainStep.POST_FLIGHT, MissionSubStep.POST_FLIGHT);
const takeover = at(MissionMainStep.PRE_MISSION, MissionSubStep.TAKEOVER_PRIMARY_ROLE);

const merge = (mission: Partial<DisplayableMission>, local: Partial<MissionResult>) =>
  mergeServerMission(
    buildMission({ status: FLYING, modificationTime: minute(9), ...mission }),
    buildMissionResult({ status: FLYING, ...local }),
    DEVICE_ID,
  );

describe('the list', () => {
  const numbers = (sorties: ServerSortie[], local: Partial<MissionResult>) =>
    merge({ sorties }, { dirty: true, ...local }).sorties.map(({ id, unsavedId, number, notes }) => [
      id ?? unsavedId,
      number,
      notes,
    ]);
  const [first, second] = [buildServerSortie({ id: 10 }), buildServerSortie({ id: 11, number: 2 })];

  test.each<[string, ServerSortie[], Sortie[], unknown[][]]>([
    [
      'the crew keeps its own, and those that only the device knows come last',
      [first, second],
      [
        buildSortie({ id: 10, notes: 'mine', dirty: true }),
        buildSortie({ unsavedId: 'u2', number: 2, notes: 'new' }),
        buildSortie({ unsavedId: 'u3', number: 3 }),
      ],
      [
        [10, 1, 'mine'],
        [11, 2, undefined],
        ['u2', 3, 'new'],
        ['u3', 4, undefined],
      ],
    ],
    [
      'one that the office has removed leaves its number to the next',
      [first],
      [buildSortie({ id: 10 }), buildSortie({ id: 11, number: 2 }), buildSortie({ unsavedId: 'u3', number: 3 })],
      [
        [10, 1, undefined],
        ['u3', 2, undefined],
      ],
    ],
    [
      'none gets the number of another',
      [first, { ...second, unsavedId: 'u1' }],
      [buildSortie({ unsavedId: 'u1', notes: 'mine' })],
      [
        [10, 1, undefined],
        [11, 2, 'mine'],
      ],
    ],
    [
      'one whose reply was lost is found by its text id',
      [{ ...first, unsavedId: 'u1' }],
      [buildSortie({ unsavedId: 'u1', notes: 'mine' })],
      [[10, 1, 'mine']],
    ],
    [
      'one whose reply was lost is found by its take-off where the server tells no text ids',
      [{ ...first, startTime: minute(1) }],
      [buildSortie({ unsavedId: 'u1', startTime: minute(1), notes: 'mine' })],
      [[10, 1, 'mine']],
    ],
  ])('%s', (_, server, sorties, expected) => {
    expect(numbers(server, { sorties })).toEqual(expected);
  });

  test.each<[string, Partial<ServerSortie>, object, number]>([
    ['stays away', { status: NOT_STARTED }, { unsavedId: 'u2' }, 0],
    ['comes back when another device has flown it', {}, { unsavedId: 'u2' }, 1],
    ['takes no other with it that has no text id either', { status: NOT_STARTED, unsavedId: undefined }, { id: 9 }, 1],
  ])('a skipped one %s', (_, served, skipped, count) => {
    const sorties = [buildServerSortie({ id: 11, unsavedId: 'u2', ...served })];
    expect(numbers(sorties, { skippedSorties: [skipped] })).toHaveLength(count);
  });

  test('fields that the office has not filled in are left out of the next post, which would clear them', () => {
    const served = buildServerSortie({ id: 10, craftId: null, unlistedRpa: { id: 'r1', name: 'Loan' } });
    const [sortie] = merge({ sorties: [served] }, {}).sorties;
    expect(sortie).toMatchObject({ craftId: null, unlistedRpaId: 'r1' });
    expect(sortie).not.toHaveProperty('unlistedPilotId');
  });
});

/** Merges one flight of the device with one on the server. Both this device and another have had the role. */
const meet = (
  held: Partial<Sortie>,
  served: Partial<ServerSortie>,
  local: Partial<MissionResult> = {},
  { other = 'other', ...mission }: Partial<DisplayableMission> & { other?: string } = {},
) =>
  merge(
    {
      sorties: [buildServerSortie({ id: 10, pilotId: 12, modificationTime: minute(8), ...served })],
      devices: [buildDeviceEntry({ deviceIdentifier: other, endTime: minute(7) }), buildDeviceEntry()],
      ...mission,
    },
    { sorties: [buildSortie({ id: 10, modificationTime: minute(6), ...held })], missionStep: records, ...local },
  );

const startTime = minute(1);
const landed = (end: number) => ({ status: LANDED, startTime, endTime: minute(end) });
const started = { status: STARTED, startTime };
const dirty = true;
const unsentLanding: Partial<Sortie> = { dirty, takeOff: 'sent', editedFields: ['status', 'endTime'] };
const alone = { other: DEVICE_ID };

describe('a flight that both have', () => {
  test.each<[string, Partial<Sortie>, Partial<ServerSortie>, Partial<Sortie>]>([
    ['has landed when the other says so', { ...started, dirty }, landed(5), { ...landed(5), pilotId: 11, dirty }],
    ['has landed, though nothing waits here', started, landed(5), { ...landed(5), pilotId: 12, dirty: false }],
    ['ends with the earlier landing of the other', { ...landed(9), dirty }, landed(5), landed(5)],
    ['ends with the earlier landing here', { ...landed(5), dirty }, landed(9), landed(5)],
    ['keeps its landing when the other has no time for it', { ...landed(5), dirty }, started, landed(5)],
    [
      'keeps its landing when the office has cleared it',
      { ...landed(5), dirty },
      { endTime: null, startTime },
      landed(5),
    ],
    [
      'does not end before its take-off',
      { ...landed(9), startTime: minute(7), dirty },
      landed(5),
      { ...landed(9), startTime: minute(7) },
    ],
    ['is set up as here', { status: NOT_STARTED, dirty }, { status: NOT_STARTED }, { pilotId: 11 }],
    ['is flown by the one that took off', { status: NOT_STARTED, dirty }, started, { ...started, pilotId: 12 }],
    [
      'sends no answers about its preparation over those of who took off',
      { status: NOT_STARTED, formResponses: unsentAnswers, dirty },
      started,
      { formResponses: answers },
    ],
    [
      'follows the other without unsent work',
      { notes: 'mine', formResponses: answers },
      { notes: 'office' },
      { notes: 'office', dirty: false, formResponses: answers },
    ],
    ['keeps unsent work', { pilotId: 11, dirty }, { pilotId: 12 }, { pilotId: 11, dirty }],
    [
      'brings the office’s corrections of all that the crew has not amended',
      { ...landed(5), manualDuration: 90, dirty, editedFields: ['manualDuration'] },
      { ...landed(7), manualDuration: 60 },
      { ...landed(7), pilotId: 12, manualDuration: 90, dirty },
    ],
    [
      'brings the office’s corrections before its landing is sent, and does not send its answers again',
      { ...landed(5), ...unsentLanding, formResponses: answers },
      { ...started, endTime: null },
      { ...landed(5), pilotId: 12, formResponses: answers, dirty },
    ],
    [
      'moves as a whole when the office corrects both times',
      landed(5),
      { startTime: minute(6), endTime: minute(8) },
      { startTime: minute(6), endTime: minute(8) },
    ],
    [
      'does not take off after its landing, whatever the office corrects',
      { ...landed(5), ...unsentLanding },
      { status: STARTED, startTime: minute(6), endTime: null },
      { ...landed(5), dirty },
    ],
    [
      'is sent again as a whole when a late post has undone the take-off too',
      { ...landed(5), ...unsentLanding, formResponses: answers },
      { status: NOT_STARTED, startTime: null, endTime: null },
      { ...landed(5), pilotId: 11, formResponses: unsentAnswers, editedFields: undefined },
    ],
    [
      'keeps the take-off that the office has corrected when a copy from before comes late',
      { ...landed(5), takeOff: 'sent', startTime: minute(2) },
      { ...landed(5), modificationTime: minute(5) },
      { ...landed(5), startTime: minute(2) },
    ],
    ['has been sent, also if it was added afterwards', { status: LANDED, takeOff: 'sent' }, {}, { takeOff: 'sent' }],
    ['keeps its answers', { formResponses: unsentAnswers }, { notes: 'office' }, { formResponses: unsentAnswers }],
    [
      'keeps what it has sent where the server has an empty list',
      { formResponses: answers },
      { formResponses: { [WorkflowStep.WFS_PRE_MISSION]: [] } },
      { formResponses: answers },
    ],
    [
      'brings the answers of the crew that has flown it',
      {},
      { formResponses: unsentAnswers },
      { formResponses: answers },
    ],
    [
      'keeps an unsent answer before those of the server',
      { formResponses: unsentAnswers },
      { formResponses: answers },
      {
        formResponses: {
          [WorkflowStep.WFS_PRE_MISSION]: [true, false].map((needsSync) => buildFormResponse({ needsSync })),
        },
      },
    ],
    [
      'keeps what only the device tells while the other has not changed it',
      { batterySetId: 0 },
      { batterySetId: null, modificationTime: minute(6) },
      { batterySetId: 0 },
    ],
  ])('%s', (_, held, served, expected) => {
    const { sorties } = meet(held, served, { dirty: held.dirty }, alone);
    expect(sorties).toMatchObject([{ id: 10, ...expected }]);
    expect(sorties[0]).not.toHaveProperty('movedFrom');
  });

  test.each<[string, boolean, number[], number[], number[], Partial<Sortie>?, Partial<ServerSortie>?]>([
    ['unsent work', true, [0], [0, 1, 2], [0, 1, 2]],
    ['a shorter copy', false, [0], [0, 1, 2], [0, 1, 2]],
    ['a longer copy', false, [0, 1, 2], [0], [0, 1, 2]],
    ['what another device has recorded too', false, [0, 1, 3, 4], [0, 2], [0, 1, 2, 3, 4]],
    ['nothing from after the landing by another crew', true, [1, 2, 9], [1], [1, 2], started, landed(5)],
  ])('has its whole track with %s', (_, dirty, here, there, whole, held = {}, served = {}) => {
    const place = { latitude: 0, longitude: 0, accuracy: 5, altitude: null, altitudeAccuracy: null, heading: null };
    const track = (minutes: number[]) => [
      {
        ...{ deviceIdentifier: DEVICE_ID, deviceLogType: DeviceLogType.ORVANE },
        sortieUserTimePlaces: minutes.map((one) => ({ ...place, speed: null, time: minute(one) })),
      },
    ];
    const { sorties } = meet({ dirty, ...held, metaData: track(here) }, { ...served, metaData: track(there) });
    expect(sorties).toMatchObject([{ metaData: track(whole) }]);
  });

  // `written` are the texts of the crew here, one after the other, before its phone hears of `theirs`.
  test.each<[string, string | undefined, string[], string | null, string]>([
    ['both texts when two crews have written', undefined, ['gust'], 'leg bent', 'leg bent\ngust'],
    ['both new texts in place of the one that both crews have seen', 'calm', ['gust'], 'leg bent', 'leg bent\ngust'],
    ['what others add to it', 'calm', ['calm\ngust'], 'calm\nleg bent', 'calm\nleg bent\ngust'],
    ['no text that was taken out here', 'calm', [''], 'calm\nleg bent', 'leg bent'],
    ['no text that was taken out elsewhere', 'calm', ['calm\ngust'], null, 'gust'],
    ['the last of the crew’s texts, though an earlier one has arrived', undefined, ['gust', 'gale'], 'gust', 'gale'],
    [
      'the last of the crew’s texts, even if others have added to an earlier one',
      undefined,
      ['gust', ''],
      'gust\nleg bent',
      'leg bent',
    ],
    ['only one text if both crews have written the same', undefined, ['gust'], 'gust', 'gust'],
  ])('has as its notes %s', (_, before, written, theirs, expected) => {
    const flown = buildSortie({ ...landed(5), id: 10, takeOff: 'sent', notes: before, modificationTime: minute(6) });
    let edited = flown;
    for (const notes of written) edited = noteEdits(edited, { ...edited, notes, dirty });
    // The result is the same if the server has never confirmed the take-off.
    for (const held of [edited, { ...edited, takeOff: 'unsent' as const, editedFields: undefined }]) {
      const merged = meet(held, { ...landed(5), notes: theirs }, { dirty });
      expect(merged.sorties).toMatchObject([{ notes: expected, dirty }]);
      // The next post arrives but its reply is lost, or the post does not arrive at all.
      for (const notes of [expected, theirs]) {
        const later = { ...landed(5), notes, modificationTime: minute(9) };
        expect(meet(merged.sorties[0] ?? {}, later, { dirty }).sorties).toMatchObject([{ notes: expected }]);
      }
    }
  });

  test('leads the crew back to the flight that it prepares, once another device has landed this one', () => {
    const sorties = [
      buildSortie({ ...started, id: 11 }),
      buildSortie({ unsavedId: 'a', number: 2, status: NOT_STARTED }),
    ];
    const missionStep = at(MissionMainStep.IN_FLIGHT, MissionSubStep.END_FLIGHT);
    const served = [buildServerSortie({ ...landed(5), id: 11 })];
    const merged = meet({}, {}, { dirty, sorties, missionStep }, { sorties: served });
    expect([merged.sorties.at(-1)?.unsavedId, merged.missionStep]).toEqual(['a', undefined]);
  });

  test('is not prepared any more once another device has flown it', () => {
    const step = (served: Partial<ServerSortie>) =>
      meet({ status: NOT_STARTED, dirty }, served, { missionStep: preparing }).missionStep;
    expect([step({ status: NOT_STARTED }), step(landed(5))]).toEqual([preparing, undefined]);
  });
});

describe('guesses about a flight:', () => {
  const later = { startTime: minute(3) };
  const otherRpa = { ...later, craftId: 22 };
  const sent = { takeOff: 'sent' } as const;
  const over = { status: COMPLETED, actualEndTime: minute(8) };

  test.each<[string, Partial<Sortie>, Partial<ServerSortie>, boolean, Parameters<typeof meet>[2], object?]>([
    ['two, when both took off with it', {}, { pilotId: 11, ...later }, true, {}],
    ['two, when two pilots took off in one minute', {}, { startTime: '2026-12-01T00:01:20Z' }, true, {}],
    [
      'two, when the other had landed before the take-off here',
      {},
      { pilotId: 11, startTime: '2026-12-01T00:00:30Z', endTime: '2026-12-01T00:00:50Z' },
      true,
      {},
    ],
    [
      'two, when the one here had landed before the other took off',
      { endTime: '2026-12-01T00:01:12Z' },
      { pilotId: 11, startTime: '2026-12-01T00:01:20Z' },
      true,
      {},
    ],
    ['one, when the server rounds the time', {}, { pilotId: 11, startTime: '2026-12-01T00:00:30Z' }, false, {}],
    ['one, when the office has named another pilot', {}, {}, false, {}],
    [
      'one, when the server knows of no take-off yet',
      {},
      { status: NOT_STARTED, startTime: null, endTime: null },
      false,
      {},
    ],
    ['two, when the posts of both take-offs crossed', sent, otherRpa, true, {}],
    [
      'two, when one pilot flew with two phones and the posts crossed',
      { ...sent, endTime: minute(2) },
      { pilotId: 11, ...later },
      true,
      {},
    ],
    ['one, when the office soon corrects its time', sent, { pilotId: 11, ...later }, false, {}],
    ['one, when the office corrects all of it later', sent, { ...otherRpa, modificationTime: minute(50) }, false, {}],
    ['one, when the office corrects all of it and no other device has flown', sent, otherRpa, false, {}, alone],
    [
      'one, when it was added to the records and the office enters a time',
      { ...sent, startTime: null, endTime: null },
      later,
      false,
      {},
    ],
  ])('one flight, or two with one plan? %s', (_, held, served, isTwo, local, mission = {}) => {
    const own = { ...landed(5), unsavedId: 'a', takeOff: 'unsent' as const, dirty, ...held };
    const { sorties } = meet(own, { ...landed(9), ...served }, { dirty, ...local }, mission);
    expect(sorties.map(({ id = 'new' }) => id)).toEqual(isTwo ? [10, 'new'] : [10]);
    if (isTwo)
      expect(sorties[1]).toMatchObject({ pilotId: 11, startTime, dirty, takeOff: 'unsent', movedFrom: { id: 10 } });
    expect(sorties[1]?.unsavedId).not.toBe('a');
  });

  test('two flights with one plan each keep the answers of their own crew', () => {
    const answer = (value: string, needsSync: boolean) => ({
      formResponses: {
        [WorkflowStep.WFS_PRE_MISSION]: [
          buildFormResponse({ values: { 1: [value] }, submittedTime: minute(6), needsSync }),
        ],
      },
    });
    const [mine, theirs] = [answer('mine', true), answer('theirs', false)];
    const { sorties } = meet(
      { ...landed(5), ...mine, takeOff: 'unsent', dirty },
      { ...landed(9), ...later, ...theirs },
      { dirty },
    );
    expect(sorties).toMatchObject([theirs, mine]);
  });

  test('if two timers were started for one flight, the first counts', () => {
    const starts = ['2026-12-01T00:00:40Z', minute(1)] as const;
    const meetAt = (here: string, there: string) =>
      meet(
        { ...started, startTime: here, takeOff: 'unsent', dirty },
        { ...started, pilotId: 11, startTime: there },
        { dirty },
      );
    for (const [here, there] of [starts, [starts[1], starts[0]] as const])
      expect(meetAt(here, there).sorties).toMatchObject([{ id: 10, startTime: starts[0] }]);
  });

  const entered = { status: LANDED, manualDuration: 90, notes: 'added afterwards' };
  const prepared = { status: NOT_STARTED };
  test.each<[string, Partial<Sortie>, Partial<ServerSortie>, boolean]>([
    ['yes, with the same take-off', { ...landed(5), notes: 'amended here' }, landed(5), true],
    ['yes, before a reply has told its time', { ...landed(5), modificationTime: undefined, dirty }, landed(5), true],
    ['yes, without one, but with all else that was entered', entered, entered, true],
    ['no, with another duration', entered, { ...entered, manualDuration: 60 }, false],
    ['no, with another take-off', landed(5), { ...landed(5), ...later }, false],
    [
      'no, when the server has never had it',
      { ...landed(5), id: undefined, modificationTime: undefined },
      { ...landed(5), unsavedId: 'b' },
      false,
    ],
    ['no, when nobody has taken off with it', prepared, prepared, false],
  ])('is it the one that a post by an outdated id has brought back? %s', (_, held, served, isSame) => {
    const own = { ...sent, unsavedId: 'a', formResponses: answers, ...held };
    const { sorties } = meet(own, { ...served, id: 12 }, { missionStep: preparing });
    expect(sorties).toHaveLength(isSame ? 1 : 2);
    // The flight is back on the server, but without its answers, and its files still have the old id.
    const again = { id: 12, unsavedId: 'a', movedFrom: { id: 10 }, dirty, formResponses: unsentAnswers };
    if (isSame) expect(sorties).toMatchObject([again]);
  });

  test('two flights that were added alike stay two', () => {
    const [one, other] = [10, 11].map((id) => ({ ...entered, id }));
    const sorties = [buildServerSortie(other), buildServerSortie({ ...one, number: 2 })];
    expect(meet({ ...one, dirty }, {}, { dirty }, { sorties }).sorties).toMatchObject([
      { id: 11, dirty: false },
      { id: 10, dirty },
    ]);
  });

  const flown = { ...landed(5), ...sent };
  const open = { ...over, dirty };
  test.each<[string, Partial<Sortie>, Partial<MissionResult>, Parameters<typeof meet>[3], boolean]>([
    ['yes, when it was flown here', flown, {}, {}, true],
    ['yes, when it was flown here, however long ago', flown, {}, { modificationTime: minute(50) }, true],
    ['yes, while the end is still to be sent', flown, open, { modificationTime: minute(50) }, true],
    ['yes, after the end, when another post can have crossed it', flown, over, over, true],
    [
      'no, after the end, when no other post can have crossed it',
      flown,
      over,
      { ...over, modificationTime: minute(50) },
      false,
    ],
    [
      'no, after the end, though its forms were never filled',
      flown,
      { ...over, missionStep: forms },
      { ...over, modificationTime: minute(50) },
      false,
    ],
    [
      'yes, after the end, when another device has ended the mission since',
      flown,
      over,
      { ...over, actualEndTime: minute(6), modificationTime: minute(50) },
      true,
    ],
    ['no, after the end, when no other device has flown', flown, over, { ...over, ...alone }, false],
    [
      'no, when the office has corrected the end as well',
      flown,
      over,
      { ...over, ...alone, actualEndTime: minute(7) },
      false,
    ],
    [
      'no, when the office has finalised the mission too',
      flown,
      over,
      { ...over, status: FINALISED, modificationTime: minute(50) },
      false,
    ],
    ['no, when it was flown elsewhere', landed(5), {}, {}, false],
    ['yes, when it was flown elsewhere and amended here', { ...landed(5), dirty }, {}, {}, true],
    ['yes, when its answers wait here', { ...landed(5), formResponses: unsentAnswers }, {}, {}, true],
    ['yes, when the crew is preparing it', prepared, { missionStep: preparing }, {}, true],
    [
      'no, when the crew was preparing it before a takeover',
      { ...prepared, dirty },
      { missionStep: takeover },
      {},
      false,
    ],
    [
      'no, when another crew has just taken the mission over',
      prepared,
      { missionStep: preparing },
      { devices: [buildDeviceEntry({ deviceIdentifier: 'other' })] },
      false,
    ],
    ['no, when it is in the air elsewhere', started, {}, {}, false],
  ])('the server lacks it: is it sent again? %s', (_, held, local, mission, isSent) => {
    const { sorties, ...merged } = meet({ unsavedId: 'a', ...held }, { id: 11, ...later }, local, mission);
    const again = { id: undefined, unsavedId: 'a', movedFrom: { id: 10 }, dirty };
    expect(sorties).toMatchObject([{ id: 11 }, ...(isSent ? [again] : [])]);
    if (isSent) expect(sorties[1]?.takeOff).toBe(held.takeOff && 'unsent');
    expect(merged.dirty).toBe(isSent);
    // The forms of the removed flight do not go to another one.
    if (!isSent) expect(merged.missionStep).not.toEqual(forms);
  });

  test('only the last flight is the one that the crew prepares', () => {
    const sorties = [buildSortie({ id: 10, ...landed(5) }), buildSortie({ unsavedId: 'b', ...prepared })];
    const merged = meet({}, { id: 11 }, { sorties, missionStep: preparing });
    expect(merged.sorties).toMatchObject([{ id: 11 }, { unsavedId: 'b' }]);
    // A flight that the server has never had can't have been removed by others.
    expect(meet({}, { id: 11 }, { sorties, missionStep: takeover }).sorties).toMatchObject(merged.sorties);
  });

  test.each<[string, Partial<MissionResult>, Partial<DisplayableMission>]>([
    ['that the office has finalised', {}, { status: FINALISED }],
    ['that has ended here, and that the office has finalised', over, { ...over, status: FINALISED }],
    ['that waits for its backup', { forBackup: true, refusedVersion: minute(9) }, {}],
  ])('nothing is sent again to a mission %s', (_, local, mission) => {
    const lost = meet({ ...flown, formResponses: answers }, { id: 11, ...later }, local, mission);
    expect(lost).toMatchObject({ dirty: false, sorties: [{ id: 11 }, { id: 10, dirty: false }] });
    const broughtBack = meet({ ...flown, formResponses: answers }, { id: 11, ...landed(5) }, local, mission);
    expect(broughtBack).toMatchObject({ dirty: false, sorties: [{ id: 11, dirty: false }] });
  });

  test.each([
    ['has landed', landed(9), 2],
    ['is in the air', started, 1],
    ['is being prepared', { status: NOT_STARTED }, 1],
  ])("a copy that waits for its backup takes another crew's flight only once it %s", (_, served, count) => {
    const sorties = [buildSortie({ id: 10, takeOff: 'sent', ...landed(5) })];
    const marked = { forBackup: true, refusedVersion: minute(9), sorties };
    const theirs = { id: 11, ...served, ...later };
    const taken = { devices: [buildDeviceEntry({ deviceIdentifier: 'other' })] };
    expect(meet({}, theirs, marked, taken).sorties).toHaveLength(count);
    // The copy does not keep the other crew's flight either if it has known it from the start.
    const known = [...sorties, buildSortie({ id: 11, status: NOT_STARTED })];
    expect(meet({}, theirs, { ...marked, sorties: known }, taken).sorties).toHaveLength(count);
  });

  test.each([
    ['has in the air itself', { ...started, takeOff: 'sent' as const }, started, 'other'],
    ['has changed', { ...prepared, dirty }, prepared, 'other'],
    ['was to fly, if no other crew has the mission', prepared, prepared, DEVICE_ID],
  ])('a copy that waits for its backup keeps a flight that its crew %s', (_, held, served, deviceIdentifier) => {
    const marked = { forBackup: true, refusedVersion: minute(9) };
    expect(meet(held, served, marked, { devices: [buildDeviceEntry({ deviceIdentifier })] }).sorties).toHaveLength(1);
  });
});
