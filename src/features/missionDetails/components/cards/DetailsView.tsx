import { View } from 'react-native';
import { ItemText } from '@/components/texts/ItemText';
import type { DisplayableMission } from '@/features/missions/types';
import { formatHeight } from '../../rules/approvals';
import { getPrimaryAuthority } from '../../rules/authoritySummaries';
import { shared } from '../approvals/styles';

type Props = { mission: DisplayableMission };

const NONE = 'N/A';

export const DetailsView = ({ mission }: Props) => {
  const workflow = mission.missionWorkflowVersion;
  const rows = {
    'Mission Name': mission.name,
    'Operation Type': mission.missionType?.name,
    Objectives: mission.missionObjective,
    Workflow: workflow?.workflowName,
    'Primary Authority': workflow?.delegatedAuthority && getPrimaryAuthority(workflow.delegatedAuthority),
    'Radio Frequencies': mission.radioFrequencies,
    'Emergency Contacts': mission.emergencyContacts,
    'Expected Max Height': formatHeight(mission.maximumHeight, NONE),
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
