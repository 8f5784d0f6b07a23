import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ArrowButton } from '@/components/buttons/ArrowButton';
import { IconButton } from '@/components/buttons/IconButton';
import { commonOptionSubLabelRequired } from '@/components/styles/fonts';
import { SectionHeaderAdvanced } from '@/components/texts/SectionHeader';
import { fullNameOf } from '@/core/general';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { CoreRole } from '@/features/organisations/types';
import { isCompleteCrewRow, isPilotRole } from '../../rules/crew';
import { getCurrentDraftLockStatus, getCurrentPlanningMissionRoles } from '../../selectors';
import { type MissionCrewEntry, type Person, PlanMissionTitles } from '../../types';
import { GAP, styles } from '../styles';
import { CrewRegisterStatus } from './CrewRegisterStatus';
import { InputList } from './InputList';

type Props = {
  row: MissionCrewEntry;
  /** Absent also for someone who has left the organisation. */
  person?: Person;
  onPickPerson: () => void;
  onUpdateRole: (missionRoleId: number) => void;
  /** Without its handler a button is not drawn. */
  onAdd?: () => void;
  onClose?: () => void;
};

const { DEFAULT_SUBTITLE, TITLE_CREW } = PlanMissionTitles;
const accent = appColors.missionPlanning;

export const CrewCard = ({ row, person, onPickPerson, onUpdateRole, onAdd, onClose }: Props) => {
  const roles = useSelector(getCurrentPlanningMissionRoles);
  const isLocked = useSelector(getCurrentDraftLockStatus);
  const [isListOpen, setListOpen] = useState(false);
  const role = roles.find(({ id }) => id === row.missionRoleId);
  const shownRole = isListOpen ? undefined : role;
  const isLeftOut = !isLocked && Boolean(row.personId) && !isCompleteCrewRow(row);

  return (
    <View style={styles.section}>
      <View style={styles.sectionTitle}>
        <SectionHeaderAdvanced name={TITLE_CREW} style={styles.sectionBand} paddingLeft={GAP * 2} />
      </View>
      <View style={own.buttons}>
        {onAdd && (
          <IconButton name="plus-circle" accessibilityLabel="Add crew member" disabled={isLocked} onPress={onAdd} />
        )}
        {onClose && (
          <IconButton
            name="x"
            type="Feather"
            accessibilityLabel={`Remove ${fullNameOf(person) || 'crew member'}`}
            iconSize={moderateScale(16)}
            backgroundColor={appColors.gray4}
            disabled={isLocked}
            onPress={onClose}
          />
        )}
      </View>
      <View style={styles.sectionBody}>
        <ArrowButton
          label={person ? fullNameOf(person) : 'Crew Member'}
          subLabel={person ? 'Crew Member' : DEFAULT_SUBTITLE}
          required
          isFulfilled={Boolean(person)}
          name="user-friends"
          type="FontAwesome5"
          iconSize={moderateScale(16)}
          iconColor={accent.defaultIconColor}
          borderStyle="dashed"
          fulfilledBackgroundColor={accent.activeIconBGColor}
          disabled={isLocked}
          onPress={onPickPerson}
        />
        <InputList
          convertedList={roles
            .filter(({ coreRole }) => coreRole !== CoreRole.PILOT_IN_COMMAND)
            .map(({ id, name }) => ({ id, label: name }))}
          title={shownRole?.name ?? 'Role'}
          subtitle={shownRole ? 'Role' : DEFAULT_SUBTITLE}
          isFulfilled={Boolean(shownRole)}
          isCollapsed={isListOpen}
          isDisabled={isLocked || !row.personId}
          onToggle={() => setListOpen(!isListOpen)}
          onSelect={onUpdateRole}
          customStyle={isLeftOut ? { item: own.missing } : undefined}
        />
        {isLeftOut && (
          <Text style={commonOptionSubLabelRequired}>Without a role, this person is not added to the crew.</Text>
        )}
        {row.personId !== null && isPilotRole(role) && <CrewRegisterStatus personId={row.personId} />}
      </View>
    </View>
  );
};

const own = StyleSheet.create({
  missing: { borderWidth: 2, borderColor: appColors.requiredTextColor },
  buttons: {
    position: 'absolute',
    zIndex: 2,
    top: moderateScale(4),
    right: GAP * 2,
    flexDirection: 'row',
    alignItems: 'center',
    gap: GAP * 1.5,
  },
});
