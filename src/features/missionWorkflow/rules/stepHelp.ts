import { MissionSubStep } from '../types';

export type StepHelp = { modalText: string; modalList?: { item: string }[] };

const FLIGHT_HELP: StepHelp = {
  modalText:
    'During the Flight phase, the remote pilot will be focused on operating the drone. There are lots of variations and possibilities for flight operations, some may include In-flight control responsiveness checks.',
  modalList: [{ item: 'In-Flight Tests (Conditions Apply)' }],
};

export const MISSION_STEP_HELPER_MAP: { [step in MissionSubStep]?: StepHelp } = {
  [MissionSubStep.PRE_MISSION]: {
    modalText:
      'In this phase you will be deciding if the mission should proceed. Once you are at the location, you can assess the conditions yourself. Your jurisdiction, authorities and craft category classification will determine what needs to be completed in order for risk to be downgraded to as low as reasonably practicable (ALARP).\n',
    modalList: [{ item: 'Job Safety Assessment' }, { item: 'Risk Controls' }, { item: 'Safety/Site Inductions' }],
  },
  [MissionSubStep.START_MISSION]: { modalText: 'Slide to start the mission.' },
  [MissionSubStep.PRE_FLIGHT_CONFIGURATION]: {
    modalText:
      'This is where you decide your flight setup options, which is important for logging the flight hours to the correct remote pilot, as well as recording configurations that impact maintenance.',
    modalList: [
      { item: 'Remote Pilot' },
      { item: 'RPA(Craft)' },
      { item: 'Payload' },
      { item: 'Batteries' },
      { item: 'Flight Logging Method' },
    ],
  },
  [MissionSubStep.PRE_FLIGHT]: {
    modalText:
      'One of the most important steps are your Pre-Flight checks. Different RPA (Craft) and authorities will mean different pre-flight checks, but generally these checks are to make sure your craft is serviceable and ready to fly without issue.',
    modalList: [{ item: 'RPA (Craft) Checklists' }],
  },
  [MissionSubStep.START_FLIGHT]: FLIGHT_HELP,
  [MissionSubStep.END_FLIGHT]: FLIGHT_HELP,
  [MissionSubStep.POST_FLIGHT]: {
    modalText:
      'Depending on your authorities, RPA (craft) or Payload, you may have to perform some tasks after your flight to maintain air-worthiness, just as they do for manned aircraft. Some mission types may include tasks such as checking the payload deliverable quality or replacing components such as recording devices like SD Cards.',
    modalList: [{ item: 'RPA (Craft) Checklists' }, { item: 'Payload Checklists' }],
  },
  [MissionSubStep.POST_MISSION]: {
    modalText:
      'After you have finished all flight operations, and whilst still at the mission location, some workflows my require you to follow a bump-out/clear-out procedure or to attach some additional documentation before the mission can be complete.',
    modalList: [{ item: 'Procedure Checklists' }, { item: 'Other Mission Attachments' }],
  },
};

export const getCurrentStepHelperDetail = (subStep: MissionSubStep): StepHelp =>
  MISSION_STEP_HELPER_MAP[subStep] ?? { modalText: 'Aerowynd Mission' };

const HELP_ICONS: { [step in MissionSubStep]?: string } = {
  [MissionSubStep.PRE_MISSION]: 'check',
  [MissionSubStep.START_MISSION]: 'check',
  [MissionSubStep.PRE_FLIGHT_CONFIGURATION]: 'zap',
  [MissionSubStep.PRE_FLIGHT]: 'zap',
  [MissionSubStep.START_FLIGHT]: 'zap',
  [MissionSubStep.END_FLIGHT]: 'arrow-up',
  [MissionSubStep.POST_FLIGHT]: 'arrow-down',
  [MissionSubStep.POST_MISSION]: 'activity',
};

export const helpIconOf = (subStep: MissionSubStep) => HELP_ICONS[subStep] ?? 'help-circle';
