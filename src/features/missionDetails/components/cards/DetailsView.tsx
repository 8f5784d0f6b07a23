import { View } from 'react-native';
import { useSelector } from 'react-redux';
import { ItemText } from '@/components/texts/ItemText';
import { getHeightUnitLabel } from '@/core/orgUnits';
import { getSelectedOrgUnitsPreferences } from '@/features/missions/selectors/list';
import { type DisplayableMission, MissionType } from '@/features/missions/types';
import { formatHeight } from '../../rules/approvals';
import { getPrimaryAuthority } from '../../rules/authoritySummaries';
import { shared } from '../approvals/styles';

type Props = { mission: DisplayableMission };

const NONE = 'N/A';

export const DetailsView = ({ mission }: Props) => {
  const workflow = mission.missionWorkflowVersion;
  const orgUnit = useSelector(getSelectedOrgUnitsPreferences)?.heightUnit;
  // The height of a planned mission is in the organisation's unit, that of an instant mission in feet.
  const isInstant = [mission.type, mission.originalMissionType].includes(MissionType.INSTANT_MISSION);
  const unit = getHeightUnitLabel(isInstant ? undefined : orgUnit);
  const rows = {
    'Mission Name': mission.name,
    'Operation Type': mission.missionType?.name,
    Objectives: mission.missionObjective,
    Workflow: workflow?.workflowName,
    'Primary Authority': workflow?.delegatedAuthority && getPrimaryAuthority(workflow.delegatedAuthority),
    'Radio Frequencies': mission.radioFrequencies,
    'Emergency Contacts': mission.emergencyContacts,
    'Expected Max Height': typeof mission.maximumHeight === 'number' && `${mission.maximumHeight} ${unit}`,
    'Max Permitted Height': formatHeight(mission.latestApproval?.maximumHeight),
  };
  return (
    <View style={shared.stack}>
      {Object.entries(rows).map(([label, content]) => (
        <ItemText key={label} label={label} content={content || NONE} />
      ))}
    </View>
  );
};

export const CrewNotesView = ({ mission }: Props) => (
  <ItemText label="Crew Notes" content={mission.crewNotes || NONE} />
);
