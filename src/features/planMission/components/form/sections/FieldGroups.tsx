import { type ComponentType, Fragment } from 'react';
import { useSelector } from 'react-redux';
import { FeatureFlag } from '@/core/constants/featureFlags';
import { getEnhancedHelpMissionEdit } from '@/features/enhancedHelp/selectors';
import { getSelectedOrgIsPersonalOrg, selectedOrgHasFeature } from '@/features/missions/selectors/list';
import { getOrgObjectiveTypeList, getOrgProjectList, getOrgWorkgroups } from '@/features/organisations/selectors';
import type { RootState } from '@/store/rootState';
import { LocationField } from '../../fields/location/LocationField';
import {
  MissionNameField,
  ObjectiveDescriptionField,
  ObjectiveTypeField,
  ProjectField,
  WorkgroupField,
} from '../../fields/objectives';
import {
  EmergencyContactsField,
  EstimatedDurationField,
  MaximumHeightField,
  PlannedTimeField,
  RadioFrequenciesField,
  TimeOfDayField,
  TimeZoneField,
  VisualLineOfSightField,
} from '../../fields/planning';
import { AdditionalCrewField, CrewNotesField, EquipmentField, RpaField, RpicField } from '../../fields/resources';
import { OperationTypeField, WorkflowField } from '../../fields/workflow';
import { HintText } from '../../hints/HintText';
import { TextWithLine } from '../../pickers/TextWithLine';

type Condition = (state: RootState) => boolean;
/** `hint` is the title of its help text. */
type Entry = { Field: ComponentType; hint: string; isShown?: Condition };

const offered =
  (flag: FeatureFlag, getList: (state: RootState) => readonly unknown[]): Condition =>
  (state) =>
    selectedOrgHasFeature(flag)(state) && getList(state).length > 0;
const hasOthers: Condition = (state) => !getSelectedOrgIsPersonalOrg(state);
const always: Condition = () => true;

const GROUPS: Record<string, Entry[]> = {
  OBJECTIVES: [
    { Field: MissionNameField, hint: 'Mission Name' },
    { Field: ProjectField, hint: 'Project', isShown: offered(FeatureFlag.PROJECT_LIST, getOrgProjectList) },
    { Field: WorkgroupField, hint: 'Workgroup', isShown: offered(FeatureFlag.WORKGROUPS, getOrgWorkgroups) },
    {
      Field: ObjectiveTypeField,
      hint: 'Mission Objective',
      isShown: offered(FeatureFlag.MISSION_OBJECTIVES, getOrgObjectiveTypeList),
    },
    { Field: ObjectiveDescriptionField, hint: 'Mission Objective Description' },
    { Field: LocationField, hint: 'Mission Location' },
  ],
  RESOURCES: [
    { Field: OperationTypeField, hint: 'Mission Type' },
    { Field: WorkflowField, hint: 'Mission Workflow' },
    { Field: RpaField, hint: 'RPA' },
    { Field: EquipmentField, hint: 'Equipment' },
    { Field: RpicField, hint: 'Remote Pilot in Command' },
    { Field: AdditionalCrewField, hint: 'Crew', isShown: hasOthers },
    { Field: CrewNotesField, hint: 'Crew Notes', isShown: hasOthers },
  ],
  PLANNING: [
    { Field: TimeZoneField, hint: 'Time Zone' },
    { Field: PlannedTimeField, hint: 'Planned Time / UTC' },
    { Field: EstimatedDurationField, hint: 'Estimated Duration' },
    { Field: TimeOfDayField, hint: 'Time of Day' },
    { Field: VisualLineOfSightField, hint: 'Visual Line of Sight' },
    { Field: MaximumHeightField, hint: 'Expected Maximum Height' },
    { Field: EmergencyContactsField, hint: 'Emergency Contacts' },
    { Field: RadioFrequenciesField, hint: 'Radio Frequencies' },
  ],
};

const Row = ({ Field, hint, isShown = always, isShowingHints }: Entry & { isShowingHints: boolean }) => {
  const help = useSelector(getEnhancedHelpMissionEdit);
  if (!useSelector(isShown)) return null;
  return (
    <>
      <Field />
      {isShowingHints && <HintText content={help.find(({ helpTitle }) => helpTitle === hint)?.helpText} />}
    </>
  );
};

export const FieldGroups = ({ isShowingHints }: { isShowingHints: boolean }) =>
  Object.entries(GROUPS).map(([label, entries]) => (
    <Fragment key={label}>
      <TextWithLine label={label} />
      {entries.map((entry) => (
        <Row key={entry.hint} {...entry} isShowingHints={isShowingHints} />
      ))}
    </Fragment>
  ));
