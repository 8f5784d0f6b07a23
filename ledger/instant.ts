import { omit } from 'es-toolkit';
import { getAttachmentList } from '@/features/attachments/selectors';
import type { ServerDocumentation } from '@/features/documentation/types';
import { getShownTimes } from '@/features/instantMission/rules/screen/times';
import { toPlanId } from '@/features/missions/rules/moves';
import { getInstantMissionResult, getLocalNoticeAcknowledgementList } from '@/features/missions/selectors/results';
import type { DisplayableMission } from '@/features/missions/types';
import { getPlannedLocationRadius } from '@/features/planMission/rules/flightArea';
import { answersIn, getServerAnswers } from './answers';
import type { Field, World } from './explore';
import { officeFields } from './office';
import * as phone from './phone';

const { press, sees, type } = phone;
const RIDGE_SURVEY = 13;

type Sent = { mission: DisplayableMission; documentation: ServerDocumentation };
type InstantField = Field<Sent>;

/** Whether the mission has ended. The screen then starts with the next one. */
let isOver = false;
const unlessOver =
  <T>(read: () => T) =>
  () =>
    isOver ? undefined : read();
const whileOpen = (act: (variant: number) => Promise<boolean>) => async (variant: number) => !isOver && act(variant);

const result = () => getInstantMissionResult(phone.state());
const setUp = () => phone.state().InstantMissionReducer;
const option = (options: readonly string[], variant: number) => options[variant % options.length] as string;

const choice = (row: RegExp, options: readonly string[], rest: Omit<InstantField, 'set'>): InstantField => ({
  set: whileOpen((variant) => press(row, option(options, variant), 'OK')),
  ...rest,
});
const form = (row: string, step: string, id: number): InstantField => ({
  set: whileOpen(async (variant) => (await press(row)) && phone.fillForm(String(variant))),
  held: unlessOver(() => answersIn(result()?.formResponses, step, id, getServerAnswers(result()?.id))),
  sent: ({ documentation }) => answersIn(documentation.missionDocumentation.formResponses, step, id),
});

/** The length of a mission in seconds. */
const lengthOf = ({ actualStartTime, actualEndTime }: DisplayableMission) =>
  Math.round((Date.parse(`${actualEndTime}`) - Date.parse(`${actualStartTime}`)) / 1000);

const STEPS = ['Start Mission', 'Start Flying', 'Finish Flying', 'Complete Mission'];

export const world: World<Sent> = {
  fields: {
    ...omit(
      officeFields(() => (isOver ? undefined : result()?.id)),
      ["the office's place"], // it would also change the radius
    ),
    name: {
      set: whileOpen(
        async (variant) =>
          (await press('Edit name')) && (await type('Mission Name', `Spill ${variant}`)) && phone.enter('Mission Name'),
      ),
      held: unlessOver(() => result()?.draftDetails?.name ?? setUp().instantMissionName),
      sent: ({ mission }) => mission.name,
    },
    height: choice(/^Height/, ['250 ft', '400 ft'], {
      held: unlessOver(() => setUp().airspaceCheckParameters?.maximumHeight),
      sent: ({ mission }) => mission.maximumHeight,
    }),
    radius: choice(/^Radius/, ['30m', '200m', '500m'], {
      held: unlessOver(() => setUp().airspaceCheckParameters?.radius),
      sent: ({ mission }) => getPlannedLocationRadius({ features: mission.location?.features } as never),
    }),
    'site check': form('Site check', 'pre-mission', 901),
    debrief: form('Debrief', 'post-mission', 906),
    photos: {
      set: whileOpen(async () => (await press('Site photo')) && phone.takePhoto()),
      held: unlessOver(() => getAttachmentList(phone.state()).filter(({ name }) => /IMG/.test(name)).length),
      sent: ({ mission }) => mission.attachments?.length,
    },
    notice: {
      set: whileOpen(async () => {
        if (!(await press(/^New operations manual/))) return false;
        const isNew = await press('Acknowledge');
        if (!isNew) await press('Back');
        return isNew;
      }),
      held: unlessOver(() => {
        const id = result()?.id ?? toPlanId(phone.state().PlanMissionReducer.newMissionDetails);
        return getLocalNoticeAcknowledgementList(phone.state(), id).length;
      }),
      sent: ({ mission }) => mission.noticeAcknowledgementList?.length,
    },
    duration: {
      set: whileOpen((variant) => press('Edit duration', String(1 + (variant % 9)), '0', '0', 'Save')),
      held: unlessOver(() => {
        const running = result();
        return running && getShownTimes(running, undefined).seconds;
      }),
      sent: ({ mission }) => lengthOf(mission),
    },
  },
  actions: {
    'open a form and leave it': whileOpen(
      async (variant) => (await press(variant % 2 ? 'Site check' : 'Debrief')) && press('Back'),
    ),
    'open a picker and leave it': whileOpen((variant) => press(variant % 2 ? /^Height/ : /^Radius/, 'Cancel')),
    'refresh the airspace': whileOpen(() => press('Refresh Airspace')),
    'switch the organisation and back': whileOpen(
      async () =>
        result() !== undefined &&
        (await phone.switchOrganisation('Harbour Works')) &&
        phone.switchOrganisation('Ridge Survey'),
    ),
    'lend the phone': whileOpen(async () => result() !== undefined && phone.lendToBen(RIDGE_SURVEY)),
    restart: phone.restart,
    offline: () => phone.connect(false),
    online: () => phone.connect(true),
    refresh: phone.refresh,
    wait: () => phone.pass(20_000),
  },
  goOn: whileOpen(async () => {
    const step = STEPS.find(sees);
    if (!step || !(await press(step))) return false;
    await phone.pass(1000);
    isOver = step === 'Complete Mission' && !sees(step);
    return true;
  }),
  begin: async () => {
    isOver = false;
    await phone.begin(RIDGE_SURVEY);
    await press('Plan a mission', 'Instant Mission');
    await phone.pass(3000);
    await press('Edit name');
    await type('Mission Name', 'Spill 0');
    await phone.enter('Mission Name');
  },
  finish: async () => {
    await phone.connect(true);
    if (sees('Start Mission')) await press('Start Mission');
    await phone.refresh();
    await phone.pass(20_000);
    const all: { id: number; name?: string }[] = await phone.control('GET', 'missions');
    const own = all.filter(({ name }) => name?.startsWith('Spill'));
    return own.length === 1 ? phone.control('GET', `missions/${own[0]?.id}`) : undefined;
  },
};
