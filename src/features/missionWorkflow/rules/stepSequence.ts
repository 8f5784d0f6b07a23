import { MissionMainStep, MissionSubStep, type StepPageSettings, WorkflowStep } from '../types';

/** The documentation steps in their order, each with the texts that name it. */
export const STEP_SEQUENCE = [
  { step: WorkflowStep.WFS_PRE_SUBMIT, alias: ['pre-submit', 'preSubmit'], index: 0 },
  { step: WorkflowStep.WFS_PRE_DEPARTURE, alias: ['pre-departure', 'preDeparture'], index: 1 },
  { step: WorkflowStep.WFS_PRE_MISSION, alias: ['pre-mission', 'preMission'], index: 2 },
  { step: WorkflowStep.WFS_PRE_FLIGHT, alias: ['pre-flight', 'preFlight'], index: 3 },
  { step: WorkflowStep.WFS_FLYING, alias: ['flying', 'inFlight'], index: 4 },
  { step: WorkflowStep.WFS_POST_FLIGHT, alias: ['post-flight', 'postFlight'], index: 5 },
  { step: WorkflowStep.WFS_POST_MISSION, alias: ['post-mission', 'postMission'], index: 6 },
];

const page = (id: MissionMainStep, name: string, text = '', activeText = '', aux = ''): StepPageSettings => ({
  id,
  name,
  text,
  activeText,
  aux,
  isCompleted: false,
  content: null,
});
const slide = (id: MissionMainStep, name: string) => page(id, name, '', '', '>');

const { PRE_DEPARTURE, PRE_MISSION, PRE_FLIGHT, IN_FLIGHT, POST_FLIGHT, POST_MISSION } = MissionMainStep;

/** The initial settings of each sub-step's page. */
export const STEP_PROPERTIES_MAP: Record<
  Exclude<MissionSubStep, MissionSubStep.EDIT_SORTIE_DURATION>,
  StepPageSettings
> = {
  [MissionSubStep.ACTIVATE_PRE_DEPARTURE]: slide(PRE_DEPARTURE, 'Activate-PreDeparture'),
  [MissionSubStep.PRE_DEPARTURE]: page(PRE_DEPARTURE, 'Pre-Departure', 'Pre-Departure', 'Pre-Departure'),
  [MissionSubStep.LAUNCH_ON_SITE_WORKFLOW]: slide(PRE_DEPARTURE, 'Launch-Workflow'),
  [MissionSubStep.ACTIVATE_MISSION]: slide(PRE_MISSION, 'Activate-Mission'),
  [MissionSubStep.TAKEOVER_PRIMARY_ROLE]: slide(PRE_MISSION, 'Pre-Mission'),
  [MissionSubStep.PRE_MISSION]: page(PRE_MISSION, 'Pre-Mission', 'Pre-Mission', 'Pre-Mission'),
  [MissionSubStep.START_MISSION]: slide(PRE_MISSION, 'Pre-Flight'),
  [MissionSubStep.PRE_FLIGHT_CONFIGURATION]: page(
    PRE_FLIGHT,
    'Pre-Flight',
    'Pre-Flight Configuration',
    'Pre-Flight Configuration',
  ),
  [MissionSubStep.PRE_FLIGHT]: page(PRE_FLIGHT, 'Pre-Flight', 'Pre-Flight', 'Pre-Flight'),
  [MissionSubStep.START_FLIGHT]: slide(PRE_FLIGHT, 'Flight Operations'),
  [MissionSubStep.END_FLIGHT]: slide(IN_FLIGHT, 'Flight Operations'),
  [MissionSubStep.POST_FLIGHT]: page(POST_FLIGHT, 'Post-Flight', 'Post-Flight', 'Post Flight'),
  [MissionSubStep.FLIGHT_RECORDS]: page(POST_FLIGHT, 'Flight-Records', 'Flight-Records', 'Flight Records'),
  [MissionSubStep.POST_MISSION]: page(POST_MISSION, 'Post-Mission', 'Post Mission', 'Post Mission'),
  [MissionSubStep.MISSION_SUMMARY]: page(POST_MISSION, 'Post-Mission', 'Mission Finished'),
  [MissionSubStep.CANCELLED_MISSION_SUMMARY]: page(POST_MISSION, 'Post-Mission', 'Mission Cancelled'),
};
